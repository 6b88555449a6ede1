/*
 * Gathers the dimension chains of a drawing at one scale and hands back their finished layout. The
 * steps share one set of rows and add to it in a fixed order: inner chains, the columns and rows
 * between mullions, handle heights, the sizes of the frame, and last the overall sizes with
 * extenders. Values in mm come from the plan or the construction, while the places of the frame's
 * sizes are in painted units. Chains along the frame also get the distance to its real outline, so
 * that their extension lines reach a slant or an arch.
 */
#include "drawing/dimension_layout.h"

#include "drawing/dimensions/dimension_spans.h"
#include "drawing/sashes/sash_dimensions.h"

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

namespace {

const QString millimetres = u" мм"_s;

// Lives for a single layout. It refers to the drawing and the painted layout without copying them,
// so both must outlast it, and its rows are handed over at the end.
class Measuring {
public:
    Measuring(const ConstructionDrawing& drawing, const DrawingLayout& drawn)
        : drawing_(drawing), construction_(drawing.construction), drawn_(drawn), frame_(drawn.panes.frame.outer),
          scale_(drawn.scale()), anchors_(dimensionAnchors(construction_.outerShape, frame_)),
          isTrapezoid_(drawn.outline.kind == OuterShapeKind::trapezoid),
          bounds_(boundsWithExtenders(construction_, frame_, scale_)),
          rows_(bounds_, bounds_.united(drawing.occupied), drawing.labelFactor.value_or(labelScaleFactor(scale_)))
    {
        if (!drawn.outline.isRectangular())
            silhouette_ = drawn.outline.outer.toFillPolygon();
        leftHeightMm_ = trapezoidLeftHeight(construction_.outerShape, construction_.height);
        rightHeightMm_ = trapezoidRightHeight(construction_.outerShape, construction_.height);
    }

    DimensionLayout layout();

private:
    // Equal heights count as taller on the left. For a shape that is not a trapezoid this is
    // false, which puts the rows on the right.
    bool isTallerOnLeft() const { return isTrapezoid_ && leftHeightMm_ >= rightHeightMm_; }

    double depthAt(DimensionSide side, double along) const;
    void add(DimensionChain chain);
    void addColumns();
    void addRows();
    void addSizes();
    void addOverallSizes();

    // The order of these fields matters: the frame and scale are set before the anchors, bounds
    // and rows, whose initial values are computed from them.
    const ConstructionDrawing& drawing_;
    const Construction& construction_;
    const DrawingLayout& drawn_;
    QRectF frame_;
    double scale_;
    DimensionAnchors anchors_;
    bool isTrapezoid_;
    double leftHeightMm_ = 0;
    double rightHeightMm_ = 0;
    QPolygonF silhouette_; // of a frame that is not rectangular
    QRectF bounds_;
    DimensionRows rows_;
};

DimensionLayout Measuring::layout()
{
    // Inner chains are left out of thumbnails, even of those that show their other dimensions.
    if (drawing_.showDimensions && !drawing_.compact)
        rows_.addPacked(innerDimensionChains(drawn_, rows_));
    if (drawing_.showDimensions) {
        addColumns();
        addRows();
    }
    // Does not depend on `showDimensions`, so a handle can be measured in a drawing without other
    // dimensions.
    if (drawing_.showHandleDimension)
        rows_.addPacked(handleHeightChains(drawing_, drawn_, rows_));
    if (drawing_.showDimensions && drawing_.showOverallSize) {
        addSizes();
        addOverallSizes();
    }
    return rows_.take();
}

// Extension lines start at the outline.
void Measuring::add(DimensionChain chain)
{
    // The side may change here, so it has to be settled before the depths, which are measured from
    // it.
    chain.side = rows_.freeSide(chain.side);
    for (DimensionSpan& span : chain.spans) {
        span.fromDepth = depthAt(chain.side, span.from);
        span.toDepth = depthAt(chain.side, span.to);
    }
    rows_.add(chain);
}

// How far a slanted or arched outline stays away from an edge of its frame.
double Measuring::depthAt(DimensionSide side, double along) const
{
    const bool isLevel = side == DimensionSide::top || side == DimensionSide::bottom;
    // A rectangular frame has no silhouette and thus a depth of 0. Otherwise the search starts at
    // infinity, so that the first segment found replaces it.
    double depth = silhouette_.isEmpty() ? 0 : INFINITY;
    for (qsizetype i = 1; i < silhouette_.size(); ++i) {
        const QPointF from = silhouette_[i - 1];
        const QPointF to = silhouette_[i];
        const double start = isLevel ? from.x() : from.y();
        const double end = isLevel ? to.x() : to.y();
        // Half a unit of tolerance still finds a segment when rounding puts the place just past
        // its end.
        if (along < std::min(start, end) - 0.5 || along > std::max(start, end) + 0.5)
            continue;
        // A segment that runs straight away from the side has one place for its whole length. Its
        // first point is taken, as the division would be by zero.
        const bool isAlong = std::abs(end - start) < 1e-6;
        const QPointF crossing =
            from + (to - from) * (isAlong ? 0 : std::clamp((along - start) / (end - start), 0.0, 1.0));
        // Seen from the top of a frame at 0, a slant from (0, 40) to (100, 0) is crossed at 25 in
        // the point (25, 30), so the depth is 30.
        const double distance = side == DimensionSide::top ? crossing.y() - frame_.top()
            : side == DimensionSide::bottom                ? frame_.bottom() - crossing.y()
            : side == DimensionSide::left                  ? crossing.x() - frame_.left()
                                                           : frame_.right() - crossing.x();
        // The outline is usually crossed on its far side too; the smallest distance belongs to the
        // near one.
        depth = std::min(depth, distance);
    }
    // A place that no segment covers falls back to the edge of the frame.
    return std::isfinite(depth) ? depth : 0;
}

void Measuring::addColumns()
{
    // Read from the plan and not from the painted panes. With dimensions shown, the plan is the
    // exact one, so bands widened for a thumbnail do not change the numbers.
    const auto cuts = cutsOf(drawn_.plan.mullions, SplitDirection::vertical);
    if (cuts.isEmpty())
        return;
    add({
        .kind = DimensionKind::columns,
        .spans = spansOf(cuts, 0, drawn_.plan.frame.outer.width(), wholeMm(construction_.width), scale_),
        .textSize = 11,
        .unit = millimetres,
        .leastLength = 8,
    });
}

// On the taller side of a trapezoid, else on the right. A new height moves the mullion above it, so that the parts
// below stay; the topmost part has only the one below.
void Measuring::addRows()
{
    const auto cuts = cutsOf(drawn_.plan.mullions, SplitDirection::horizontal);
    if (cuts.isEmpty())
        return;
    QList<DimensionSpan> spans =
        spansOf(cuts, 0, drawn_.plan.frame.outer.height(), wholeMm(construction_.height), scale_);
    // The topmost part grows or shrinks by its lower mullion, measured from the top edge at 0.
    spans.first().moved = {cuts.first().divisions, 0};
    for (qsizetype i = 1; i < spans.size(); ++i) {
        // Starts out with the bottom of the frame as the end that stays. The indexes rely on the
        // spans running from top to bottom, with one more of them than there are cuts.
        spans[i].moved = {cuts[i - 1].divisions, double(wholeMm(construction_.height)), -1};
        // A part with another mullion below it ends there instead. With cuts at 400 and 900 in a
        // height of 1400, the middle part moves the cut at 400 and holds 900, while the lowest
        // moves the cut at 900 and holds 1400.
        if (i < cuts.size()) {
            spans[i].moved.fixedEndMm = cuts[i].positionMm;
            spans[i].moved.fixedEnd = cuts[i].divisions.first();
        }
    }
    add({
        .kind = DimensionKind::rows,
        .side = isTallerOnLeft() ? DimensionSide::left : DimensionSide::right,
        .spans = spans,
        .lineDistance = isTallerOnLeft() ? 18.0 : 14.0,
        .textSize = 11,
        .unit = millimetres,
        .leastLength = 8,
    });
}

void Measuring::addSizes()
{
    add({
        .kind = DimensionKind::width,
        .side = DimensionSide::bottom,
        .spans = {{frame_.left(), frame_.right(), wholeMm(construction_.width)}},
        .unit = millimetres,
    });
    // Both heights of a trapezoid stand on the bottom of the frame and differ in their top. The
    // taller side is also where the rows go by default, so its height is set further out, at 54
    // instead of 40.
    const auto addHeight = [this](DimensionKind kind, DimensionSide side, double top, int valueMm, bool isOuter) {
        add({
            .kind = kind,
            .side = side,
            .spans = {{top, frame_.bottom(), valueMm}},
            .lineDistance = isOuter ? 54.0 : 40.0,
            .textDistance = 14,
            .unit = millimetres,
        });
    };
    if (isTrapezoid_) {
        const bool isLeftTaller = isTallerOnLeft();
        // With the bottom at 700, a left height of 1200 mm at a scale of 0.5 starts at 100.
        addHeight(DimensionKind::leftHeight, DimensionSide::left, frame_.bottom() - leftHeightMm_ * scale_,
            roundedMm(leftHeightMm_), isLeftTaller);
        addHeight(DimensionKind::rightHeight, DimensionSide::right, frame_.bottom() - rightHeightMm_ * scale_,
            roundedMm(rightHeightMm_), !isLeftTaller);
        // The two side heights take the place of the single height below.
        return;
    }
    add({
        .kind = DimensionKind::height,
        .side = DimensionSide::left,
        .spans = {{anchors_.top.y(), anchors_.bottom.y(), wholeMm(construction_.height)}},
        .lineDistance = 40,
        .textDistance = 14,
        .unit = millimetres,
    });
}

void Measuring::addOverallSizes()
{
    const QString prefix = u"Габарит "_s;
    // Added to the rows directly, since the ends lie on the extenders and not on the outline that
    // add() measures to. The line is 24 further out than the height on the left: 78 against 54 on
    // a trapezoid taller there, else 64 against 40.
    if (bounds_.height() > frame_.height())
        rows_.add(DimensionChain{
            .kind = DimensionKind::overallHeight,
            .side = DimensionSide::left,
            .spans = {{bounds_.top(), bounds_.bottom(), roundedMm(overallHeightMm(construction_))}},
            .lineDistance = isTallerOnLeft() ? 78.0 : 64.0,
            .textDistance = 14,
            .prefix = prefix,
            .unit = millimetres,
        });
    // Wider bounds mean that there are extenders at the left or right; without them this would
    // repeat the width of the frame.
    if (bounds_.width() > frame_.width())
        rows_.add(DimensionChain{
            .kind = DimensionKind::overallWidth,
            .side = DimensionSide::bottom,
            .spans = {{bounds_.left(), bounds_.right(), roundedMm(overallWidthMm(construction_))}},
            .lineDistance = 52,
            .prefix = prefix,
            .unit = millimetres,
        });
}

} // namespace

DimensionLayout layoutDimensions(const ConstructionDrawing& drawing, const DrawingLayout& drawn)
{
    return Measuring(drawing, drawn).layout();
}

// The frame must be in scaled units already, as just the profile widths are multiplied here. Each
// side moves out by its own: 30 mm on the left at a scale of 0.5 shift the left edge by 15, which
// makes it negative for a frame that starts at 0.
QRectF boundsWithExtenders(const Construction& construction, const QRectF& frame, double scale)
{
    const auto extent = [&](AdditionalProfileSide side) {
        return additionalProfilesWidthOnSide(construction.additionalProfiles, side) * scale;
    };
    return frame.adjusted(-extent(AdditionalProfileSide::left), -extent(AdditionalProfileSide::top),
        extent(AdditionalProfileSide::right), extent(AdditionalProfileSide::bottom));
}
