#include "drawing/dimension_layout.h"

#include "drawing/dimension_rows.h"

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

namespace {

const QString millimetres = u" мм"_s;

// Sizes that no window has are bounded, as in the geometry.
int wholeMm(double mm)
{
    return std::isfinite(mm) ? int(std::clamp(mm, 0.0, 1e6)) : 0;
}

// Half a millimetre counts as a whole one, whatever the drawing's scale made of it.
int roundedMm(double mm)
{
    return wholeMm(mm + 0.5 + 1e-6);
}

struct Cut {
    double position = 0;
    DimensionCut moved;
};

QList<Cut> cutsOf(
    const QList<MullionBand>& mullions, SplitDirection direction, const QString& leafId = {}, int sash = 0)
{
    QList<Cut> cuts;
    for (const MullionBand& mullion : mullions)
        if (mullion.direction == direction)
            cuts.append({mullion.position, {leafId, sash, mullion.nodeId, mullion.index}});
    std::sort(cuts.begin(), cuts.end(), [](const Cut& one, const Cut& other) { return one.position < other.position; });
    // Mullions in line with each other are one cut.
    const auto repeated = std::unique(
        cuts.begin(), cuts.end(), [](const Cut& kept, const Cut& next) { return next.position - kept.position < 0.5; });
    cuts.erase(repeated, cuts.end());
    return cuts;
}

// The parts between the cuts. Their values are differences of whole positions, so that they add up to the whole.
QList<DimensionSpan> spansOf(const QList<Cut>& cuts, double start, double end, double scale, int totalMm)
{
    QList<DimensionSpan> spans;
    double from = start;
    int fromMm = 0;
    for (const Cut& cut : cuts) {
        const int toMm = std::clamp(roundedMm((cut.position - start) / scale), fromMm, std::max(totalMm, fromMm));
        spans.append({from, cut.position, toMm - fromMm, cut.moved});
        from = cut.position;
        fromMm = toMm;
    }
    spans.append(
        {from, end, std::max(totalMm - fromMm, 0), cuts.isEmpty() ? std::nullopt : std::optional(cuts.last().moved)});
    return spans;
}

class Measuring {
public:
    Measuring(const ConstructionDrawing& drawing, const PaneLayout& panes, const FrameOutline& outline)
        : drawing_(drawing), construction_(drawing.construction), panes_(panes), frame_(panes.frame.outer),
          scale_(panes.frame.scale), anchors_(dimensionAnchors(construction_.outerShape, frame_)),
          isTrapezoid_(outline.kind == OuterShapeKind::trapezoid),
          bounds_(boundsWithExtenders(construction_, frame_, scale_)), area_(bounds_.united(drawing.occupied)),
          rows_(bounds_, area_, drawing.labelFactor.value_or(labelScaleFactor(scale_)))
    {
        if (!outline.isRectangular())
            silhouette_ = outline.outer.toFillPolygon();
        leftHeightMm_ = trapezoidLeftHeight(construction_.outerShape, construction_.height);
        rightHeightMm_ = trapezoidRightHeight(construction_.outerShape, construction_.height);
    }

    DimensionLayout layout();

private:
    bool isTallerOnLeft() const { return isTrapezoid_ && leftHeightMm_ >= rightHeightMm_; }
    DimensionSide sideOfRows(bool isLeftWanted) const;

    double depthAt(DimensionSide side, double along) const;
    void add(DimensionChain chain);
    void addSashes();
    void addInner(const LeafArea& leaf, SplitDirection direction, QList<DimensionChain>& chains) const;
    void addRowsOf(QList<DimensionChain> chains);
    void addColumns();
    void addRows();
    void addSizes();
    void addOverallSizes();

    const ConstructionDrawing& drawing_;
    const Construction& construction_;
    const PaneLayout& panes_;
    QRectF frame_;
    double scale_;
    DimensionAnchors anchors_;
    bool isTrapezoid_;
    double leftHeightMm_ = 0;
    double rightHeightMm_ = 0;
    QPolygonF silhouette_; // of a frame that is not rectangular
    QRectF bounds_;
    QRectF area_;
    DimensionRows rows_;
};

DimensionLayout Measuring::layout()
{
    if (drawing_.showDimensions && !drawing_.compact)
        addSashes();
    if (drawing_.showDimensions) {
        addColumns();
        addRows();
    }
    if (drawing_.showDimensions && drawing_.showOverallSize) {
        addSizes();
        addOverallSizes();
    }
    return rows_.take();
}

// From the edges of the construction, or of the sash when the leaf says so.
void Measuring::addInner(const LeafArea& leaf, SplitDirection direction, QList<DimensionChain>& chains) const
{
    const bool isColumns = direction == SplitDirection::vertical;
    const SectionNode& node = leaf.node;
    const bool isShtulp = node.openingType == OpeningType::shtulp;
    for (int i = 0; i < leaf.sashes.size(); ++i) {
        const SashArea& sash = leaf.sashes[i];
        const QList<Cut> cuts = cutsOf(sash.imposts, direction, node.paneId, i);
        if (cuts.isEmpty())
            continue;
        const QString& mode = !isShtulp ? node.innerDimMode
            : i == 0                    ? node.shtulpLeftInnerDimMode
                                        : node.shtulpRightInnerDimMode;
        const QRectF& whole = mode == "frame"_L1 ? frame_ : sash.outer;
        const double start = isColumns ? whole.left() : whole.top();
        const double end = isColumns ? whole.right() : whole.bottom();
        const DimensionChain chain{
            .kind = isColumns ? DimensionKind::innerColumns : DimensionKind::innerRows,
            .side = isColumns ? DimensionSide::top : sideOfRows(false),
            .spans = spansOf(cuts, start, end, scale_, roundedMm((end - start) / scale_)),
            .lineDistance = isColumns ? 18.0 : 14.0,
            .textDistance = isColumns ? 10.0 : 12.0,
            .leastLength = 6,
        };
        const auto isSame = [&](const DimensionChain& other) {
            return std::equal(chain.spans.begin(), chain.spans.end(), other.spans.begin(), other.spans.end(),
                [](const DimensionSpan& one, const DimensionSpan& two) {
                    return std::abs(one.from - two.from) < 0.5 && std::abs(one.to - two.to) < 0.5;
                });
        };
        if (std::none_of(chains.begin(), chains.end(), isSame))
            chains.append(chain);
    }
}

// A neighbouring module sends the rows to the other side when that one is free.
DimensionSide Measuring::sideOfRows(bool isLeftWanted) const
{
    const bool isLeftFree = area_.left() >= bounds_.left() - 1;
    const bool isRightFree = area_.right() <= bounds_.right() + 1;
    if (isLeftFree == isRightFree)
        return isLeftWanted ? DimensionSide::left : DimensionSide::right;
    return isLeftFree ? DimensionSide::left : DimensionSide::right;
}

// Extension lines start at the outline.
void Measuring::add(DimensionChain chain)
{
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
    double depth = silhouette_.isEmpty() ? 0 : INFINITY;
    for (qsizetype i = 1; i < silhouette_.size(); ++i) {
        const QPointF from = silhouette_[i - 1];
        const QPointF to = silhouette_[i];
        const double start = isLevel ? from.x() : from.y();
        const double end = isLevel ? to.x() : to.y();
        if (along < std::min(start, end) - 0.5 || along > std::max(start, end) + 0.5)
            continue;
        const bool isAlong = std::abs(end - start) < 1e-6;
        const QPointF crossing =
            from + (to - from) * (isAlong ? 0 : std::clamp((along - start) / (end - start), 0.0, 1.0));
        const double distance = side == DimensionSide::top ? crossing.y() - frame_.top()
            : side == DimensionSide::bottom                ? frame_.bottom() - crossing.y()
            : side == DimensionSide::left                  ? crossing.x() - frame_.left()
                                                           : frame_.right() - crossing.x();
        depth = std::min(depth, distance);
    }
    return std::isfinite(depth) ? depth : 0;
}

void Measuring::addSashes()
{
    QList<DimensionChain> above;
    QList<DimensionChain> below;
    QList<DimensionChain> beside;
    for (const LeafArea& leaf : panes_.leaves) {
        if (leaf.sashes.isEmpty())
            continue;
        addInner(leaf, SplitDirection::vertical, above);
        addInner(leaf, SplitDirection::horizontal, beside);
        if (leaf.sashes.size() < 2)
            continue;
        DimensionChain widths{
            .kind = DimensionKind::sashWidth, .lineDistance = 18, .textDistance = 9, .leastLength = 8};
        for (const SashArea& sash : leaf.sashes)
            widths.spans.append({sash.outer.left(), sash.outer.right(), roundedMm(sash.outer.width() / scale_), {}});
        const bool isBelow = !leaf.onFrame.top && leaf.onFrame.bottom;
        widths.side = isBelow ? DimensionSide::bottom : DimensionSide::top;
        (isBelow ? below : above).append(widths);
    }
    addRowsOf(above);
    addRowsOf(below);
    addRowsOf(beside);
}

// As many on each line as fit beside each other.
void Measuring::addRowsOf(QList<DimensionChain> chains)
{
    while (!chains.isEmpty()) {
        QList<DimensionChain> row;
        QList<DimensionChain> rest;
        QList<std::pair<double, double>> taken;
        for (const DimensionChain& chain : std::as_const(chains)) {
            const auto extent = rows_.extentOf(chain);
            const bool isFree = std::none_of(taken.begin(), taken.end(),
                [&](const auto& other) { return extent.first < other.second && other.first < extent.second; });
            (isFree ? row : rest).append(chain);
            if (isFree)
                taken.append(extent);
        }
        rows_.add(row);
        chains = rest;
    }
}

void Measuring::addColumns()
{
    const QList<Cut> cuts = cutsOf(panes_.mullions, SplitDirection::vertical);
    if (cuts.isEmpty())
        return;
    add({
        .kind = DimensionKind::columns,
        .spans = spansOf(cuts, frame_.left(), frame_.right(), scale_, wholeMm(construction_.width)),
        .textSize = 11,
        .unit = millimetres,
        .leastLength = 8,
    });
}

// On the taller side of a trapezoid, else on the right. A new height moves the mullion above it, so that the parts
// below stay; the topmost part has only the one below.
void Measuring::addRows()
{
    const QList<Cut> cuts = cutsOf(panes_.mullions, SplitDirection::horizontal);
    if (cuts.isEmpty())
        return;
    QList<DimensionSpan> spans = spansOf(cuts, frame_.top(), frame_.bottom(), scale_, wholeMm(construction_.height));
    for (qsizetype i = 0; i < spans.size(); ++i)
        spans[i].cut = cuts[std::max<qsizetype>(i - 1, 0)].moved;
    add({
        .kind = DimensionKind::rows,
        .side = sideOfRows(isTallerOnLeft()),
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
        .spans = {{frame_.left(), frame_.right(), wholeMm(construction_.width), {}}},
        .unit = millimetres,
    });
    const auto addHeight = [this](DimensionKind kind, DimensionSide side, double top, int valueMm, bool isOuter) {
        add({
            .kind = kind,
            .side = side,
            .spans = {{top, frame_.bottom(), valueMm, {}}},
            .lineDistance = isOuter ? 54.0 : 40.0,
            .textDistance = 14,
            .unit = millimetres,
        });
    };
    if (isTrapezoid_) {
        const bool isLeftTaller = isTallerOnLeft();
        addHeight(DimensionKind::leftHeight, DimensionSide::left, frame_.bottom() - leftHeightMm_ * scale_,
            roundedMm(leftHeightMm_), isLeftTaller);
        addHeight(DimensionKind::rightHeight, DimensionSide::right, frame_.bottom() - rightHeightMm_ * scale_,
            roundedMm(rightHeightMm_), !isLeftTaller);
        return;
    }
    add({
        .kind = DimensionKind::height,
        .side = DimensionSide::left,
        .spans = {{anchors_.top.y(), anchors_.bottom.y(), wholeMm(construction_.height), {}}},
        .lineDistance = 40,
        .textDistance = 14,
        .unit = millimetres,
    });
}

void Measuring::addOverallSizes()
{
    const QString prefix = u"Габарит "_s;
    if (bounds_.height() > frame_.height())
        rows_.add(DimensionChain{
            .kind = DimensionKind::overallHeight,
            .side = DimensionSide::left,
            .spans = {{bounds_.top(), bounds_.bottom(), roundedMm(overallHeightMm(construction_)), {}}},
            .lineDistance = isTallerOnLeft() ? 78.0 : 64.0,
            .textDistance = 14,
            .prefix = prefix,
            .unit = millimetres,
        });
    if (bounds_.width() > frame_.width())
        rows_.add(DimensionChain{
            .kind = DimensionKind::overallWidth,
            .side = DimensionSide::bottom,
            .spans = {{bounds_.left(), bounds_.right(), roundedMm(overallWidthMm(construction_)), {}}},
            .lineDistance = 52,
            .prefix = prefix,
            .unit = millimetres,
        });
}

} // namespace

DimensionLayout layoutDimensions(
    const ConstructionDrawing& drawing, const PaneLayout& panes, const FrameOutline& outline)
{
    return Measuring(drawing, panes, outline).layout();
}

QRectF boundsWithExtenders(const Construction& construction, const QRectF& frame, double scale)
{
    const auto extent = [&](AdditionalProfileSide side) {
        return additionalProfilesWidthOnSide(construction.additionalProfiles, side) * scale;
    };
    return frame.adjusted(-extent(AdditionalProfileSide::left), -extent(AdditionalProfileSide::top),
        extent(AdditionalProfileSide::right), extent(AdditionalProfileSide::bottom));
}
