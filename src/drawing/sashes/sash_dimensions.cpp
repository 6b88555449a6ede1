#include "drawing/sashes/sash_dimensions.h"

#include "drawing/dimensions/dimension_spans.h"
#include "drawing/sashes/handle_heights.h"
#include "drawing/sashes/window_handle.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

constexpr qsizetype mostChains = 100; // more find no room around any drawing

// Sashes of one height in a row need their dimensions once.
void addOnce(QList<DimensionChain>& chains, const DimensionChain& chain)
{
    const auto isSamePart = [](const DimensionSpan& one, const DimensionSpan& other) {
        return std::abs(one.from - other.from) < 0.5 && std::abs(one.to - other.to) < 0.5;
    };
    const auto isSame = [&](const DimensionChain& other) {
        return chain.kind == other.kind && std::ranges::equal(chain.spans, other.spans, isSamePart);
    };
    if (chains.size() < mostChains && std::ranges::none_of(chains, isSame))
        chains.append(chain);
}

const QString& dimensionModeOf(const SectionNode& leaf, int sash)
{
    if (leaf.openingType != OpeningType::shtulp)
        return leaf.innerDimMode;
    return sash == 0 ? leaf.shtulpLeftInnerDimMode : leaf.shtulpRightInnerDimMode;
}

// From the edges of the construction, or of the sash when the leaf says so.
void addDivisions(
    QList<DimensionChain>& chains, const DrawingLayout& drawn, const LeafArea& leaf, SplitDirection direction)
{
    const bool isColumns = direction == SplitDirection::vertical;
    for (int i = 0; i < leaf.sashes.size(); ++i) {
        const SashArea& sash = leaf.sashes[i];
        const auto cuts = cutsOf(sash.imposts, direction, leaf.node.paneId, i);
        if (cuts.isEmpty())
            continue;
        const bool isFromFrame = dimensionModeOf(leaf.node, i) == "frame"_L1;
        const QRectF& whole = isFromFrame ? drawn.panes.frame.outer : sash.outer;
        const double start = isColumns ? whole.left() : whole.top();
        const double end = isColumns ? whole.right() : whole.bottom();
        addOnce(chains,
            {
                .kind = isColumns ? DimensionKind::innerColumns : DimensionKind::innerRows,
                .side = isColumns ? DimensionSide::top : DimensionSide::right,
                .spans = spansOf(cuts, start, end, drawn.scale(), roundedMm((end - start) / drawn.scale())),
                .lineDistance = isColumns ? 18.0 : 14.0,
                .textDistance = isColumns ? 10.0 : 12.0,
                .leastLength = 6,
            });
    }
}

} // namespace

QList<DimensionChain> innerDimensionChains(const DrawingLayout& drawn)
{
    QList<DimensionChain> chains;
    for (const LeafArea& leaf : drawn.panes.leaves) {
        addDivisions(chains, drawn, leaf, SplitDirection::vertical);
        addDivisions(chains, drawn, leaf, SplitDirection::horizontal);
        if (leaf.sashes.size() < 2)
            continue;
        const bool isBelow = !leaf.onFrame.top && leaf.onFrame.bottom;
        DimensionChain widths{.kind = DimensionKind::sashWidth,
            .side = isBelow ? DimensionSide::bottom : DimensionSide::top,
            .lineDistance = 18,
            .textDistance = 9,
            .leastLength = 8};
        for (const SashArea& sash : leaf.sashes)
            widths.spans.append({.from = sash.outer.left(),
                .to = sash.outer.right(),
                .valueMm = roundedMm(sash.outer.width() / drawn.scale())});
        addOnce(chains, widths);
    }
    return chains;
}

QList<DimensionChain> handleHeightChains(const ConstructionDrawing& drawing, const DrawingLayout& drawn)
{
    QList<DimensionChain> chains;
    const auto heights = handleHeightByLeaf(drawing, drawn);
    for (const LeafArea& leaf : drawn.panes.leaves) {
        if (isOfficeDoorLeaf(leaf.node))
            continue; // its handle has a height of its own
        const auto height = heights.constFind(leaf.node.paneId);
        for (const SashArea& sash : leaf.sashes) {
            if (height == heights.constEnd() || sash.isPassive || sash.openingType == OpeningType::tilt)
                continue;
            const double y = handlePlace(sash, *height, drawing.centerHandles, drawn.scale()).center.y();
            const bool isFromFrame = drawing.handleDimensionBase == HandleDimensionBase::frameBottom;
            const double base = isFromFrame ? drawn.panes.frame.outer.bottom() : sash.outer.bottom();
            if (base - y < 6)
                continue;
            addOnce(chains,
                {
                    .kind = DimensionKind::handleHeight,
                    .side = DimensionSide::left,
                    .spans = {{.from = y, .to = base, .valueMm = roundedMm((base - y) / drawn.scale())}},
                    .lineDistance = 18,
                    .textSize = 11,
                    .unit = u" мм"_s,
                });
        }
    }
    return chains;
}
