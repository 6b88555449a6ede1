/*
 * Judges by the outline of a frame where a mullion may stand. `checkCutGeometry` chooses the test:
 * a trapezoid needs an angle that is not too sharp and two parts of usable size, an arch needs a
 * ratio within `archSpringCutRange`. The same range serves `clampCutToGeometry` and
 * `keepArchLegsDivision`, so moving, checking and resizing an arch agree on its limits.
 * `canSplitAtHalf` is stricter for rectangles, whose parts it measures although the check lets any
 * ratio pass.
 */
#include "construction/edits/cut_geometry.h"

#include <QtMath>

#include <algorithm>

namespace {

constexpr double leastPartMm = 70; // that a mullion leaves on each side

// Measures the bounds of what remains of the part inside the outline, not the part itself, so a
// corner cut off by a slope does not count. The limit is 70 mm, or the visible width of the frame
// where that is larger.
bool partFitsOpening(const FrameGeometry& frame, const QRectF& part)
{
    if (!(part.width() > 0 && part.height() > 0))
        return false;
    const double least = std::max(frame.metrics.frameVisibleMm, leastPartMm);
    const QRectF visible = boundsOf(clipPolygonToRect(frame.contour, part));
    return visible.width() >= least && visible.height() >= least;
}

bool arePartsUsable(const Construction& construction, const SectionCut& cut)
{
    const FrameGeometry frame = frameGeometry(construction, drawingMetricsOf(construction));
    const QList<QRectF> parts = cutRect(cut.area, cut.direction, {cut.ratio}, 2, frame.frameBand() / 2).children;
    return std::ranges::all_of(parts, [&](const QRectF& part) { return partFitsOpening(frame, part); });
}

// The slanted upper edge of a trapezoid, as far inside of the frame as the glazing beads begin.
class SlopedTop {
public:
    // `left_` and `right_` are depths below the top of the construction, as y grows downwards: a
    // height of 1500 with a left side of 1000 gives 500.
    explicit SlopedTop(const Construction& construction)
        : width_(construction.width),
          left_(construction.height - trapezoidLeftHeight(construction.outerShape, construction.height)),
          right_(construction.height - trapezoidRightHeight(construction.outerShape, construction.height))
    {
        const ProfileDrawingMetrics metrics = drawingMetricsOf(construction);
        inset_ = metrics.frameVisibleMm - metrics.frameGlazingBeadMm;
    }

    // The angle between the slope and an upright mullion: 90 for a level top, 45 where the edge
    // falls by as much as the width.
    double angleDeg() const { return 90 - qRadiansToDegrees(std::atan2(std::abs(left_ - right_), width_)); }
    // x is held between the insets of both sides. The inset is perpendicular to the slope, so its
    // upright share is longer: with a slope of 0.75, 40 mm become 50.
    double yAt(double x) const
    {
        const double slope = (right_ - left_) / width_;
        const double inside = std::max(inset_, std::min(x, width_ - inset_));
        return left_ + slope * inside + inset_ * std::sqrt(1 + slope * slope);
    }

private:
    double width_, left_, right_, inset_;
};

// A mullion that meets the slope at an angle too sharp to be welded.
bool isSharpSlopeCut(const Construction& construction, const SectionCut& cut, const NonstandardProductionRules& rules)
{
    // Protects the divisions by the width in `SlopedTop`.
    if (!(construction.width > 0))
        return false;
    const SlopedTop top(construction);
    const bool isStacked = cut.direction == SplitDirection::horizontal;
    // A level mullion between fixed panes has to keep only the angle of the system. Others must
    // also keep that of the mullion when the rules block, and then the larger of the two counts.
    const bool isFixedAndStacked = isStacked && cut.section && !hasOpeningLeaf(*cut.section);
    double leastAngle = rules.systemMinAcuteAngleDeg;
    if (!isFixedAndStacked && rules.validationMode == NonstandardValidationMode::block)
        leastAngle = std::max(leastAngle, rules.mullionMinAcuteAngleDeg);
    if (top.angleDeg() >= leastAngle)
        return false;
    // Where the slope runs above the area, its top edge takes over. If that happens on both sides
    // the heights are equal and no mullion of this section reaches the slope.
    const double left = std::max(top.yAt(cut.area.left()), cut.area.top());
    const double right = std::max(top.yAt(cut.area.right()), cut.area.top());
    if (std::abs(left - right) < 0.5)
        return false; // the section lies below the slope
    const double y = cut.area.top() + cut.ratio * cut.area.height();
    // An upright mullion meets the slope wherever it stands, a level one only between its two
    // ends: with 500 on the left and 100 on the right, y = 300 meets it and y = 600 passes below.
    return !isStacked || (std::min(left, right) <= y && y < std::max(left, right));
}

} // namespace

// The half circle is half the width high, and the mullion has to fit below it with half its own
// thickness. With an area of 1000 by 1600 and a `half` of 40, the axis may lie from 540.5 to
// 1489.5 mm, or about 0.338 to 0.931.
std::optional<RatioRange> archSpringCutRange(const Construction& construction, const QRectF& area)
{
    if (!isArchWithLegs(construction.outerShape) || !(area.width() > 0 && area.height() > 0))
        return std::nullopt;
    constexpr double tolerance = 0.5;
    const ProfileDrawingMetrics metrics = drawingMetricsOf(construction);
    const double half = metrics.mullionHalfMm + metrics.mullionGlazingBeadMm;
    const double least = area.width() / 2 + half + tolerance;
    const double most = area.height() - half - leastPartMm - tolerance;
    if (!(least <= most))
        return std::nullopt;
    return RatioRange{clampUnit(least / area.height()), clampUnit(most / area.height())};
}

// Needs a root that already has a split ratio. `chosen` keeps the wanted ratio and `settled` the
// one written here last. If 0.4 is wanted and the range begins at 0.45, the mullion goes to 0.45,
// and returns to 0.4 once the range allows it.
bool keepArchLegsDivision(Construction& arch)
{
    const auto range = archSpringCutRange(arch, layoutPanes(arch).frame.opening);
    if (!range)
        return false;
    double& ratio = arch.rootSection.splitRatios.first();
    auto& [chosen, settled] = arch.setAside.archDivision;
    // A ratio that differs from the last one written here was set elsewhere, so it becomes the new
    // wish. Exact comparison works because both received the same value.
    if (ratio != settled)
        chosen = ratio;
    ratio = settled = std::clamp(chosen, range->least, range->most);
    return true;
}

// Of all cuts in an arch, only a level one that divides the root section qualifies.
bool isArchSpringCut(const Construction& construction, const SectionCut& cut)
{
    return archLowerSash(construction) && cut.direction == SplitDirection::horizontal && cut.section
        && cut.section->paneId == construction.rootSection.paneId;
}

double clampCutToGeometry(const Construction& construction, const SectionCut& cut)
{
    const auto range = isArchSpringCut(construction, cut) ? archSpringCutRange(construction, cut.area) : std::nullopt;
    return range ? std::clamp(cut.ratio, range->least, range->most) : cut.ratio;
}

bool checkCutGeometry(const Construction& construction, const SectionCut& cut, const NonstandardProductionRules& rules)
{
    switch (construction.outerShape.kind) {
    case OuterShapeKind::rect:
        return true;
    case OuterShapeKind::triangle:
    case OuterShapeKind::circle:
        return false;
    case OuterShapeKind::arch: {
        // The margin of 1e-9 lets a ratio pass that was clamped to an end of the range and then
        // rounded.
        const auto range = archSpringCutRange(construction, cut.area);
        return range && isArchSpringCut(construction, cut) && cut.ratio >= range->least - 1e-9
            && cut.ratio <= range->most + 1e-9;
    }
    case OuterShapeKind::trapezoid:
        return !isSharpSlopeCut(construction, cut, rules) && arePartsUsable(construction, cut);
    }
    return false;
}

// The ratio in `cut` is ignored. Arches, triangles and circles get a no; the first mullion of an
// arch is placed through its range instead.
bool canSplitAtHalf(const Construction& construction, const SectionCut& cut, const NonstandardProductionRules& rules)
{
    SectionCut half = cut;
    half.ratio = 0.5;
    if (construction.outerShape.kind == OuterShapeKind::rect)
        return arePartsUsable(construction, half);
    return construction.outerShape.kind == OuterShapeKind::trapezoid && checkCutGeometry(construction, half, rules);
}
