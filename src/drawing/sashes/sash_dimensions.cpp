#include "drawing/sashes/sash_dimensions.h"

#include "drawing/dimensions/dimension_spans.h"
#include "drawing/sashes/handle_heights.h"
#include "drawing/sashes/window_handle.h"

#include <QSet>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

constexpr qsizetype mostChains = 100; // more find no room around any drawing

struct SashChain {
    DimensionChain chain;
    QStringList sashes; // that it measures, by their numbers
    QPointF center; // of the first one
};

std::pair<double, double> extentOf(const DimensionChain& chain)
{
    return {chain.spans.first().from, chain.spans.last().to};
}

// Two sashes side by side, or one above the other.
bool meet(const SashChain& one, const SashChain& other)
{
    const auto [from, to] = extentOf(one.chain);
    const auto [otherFrom, otherTo] = extentOf(other.chain);
    return &one != &other && one.chain.kind == other.chain.kind && from < otherTo - 0.5 && otherFrom < to - 0.5;
}

DimensionSide nearerSide(const SashChain& chain, QPointF middle)
{
    const bool isUpright = chain.chain.side == DimensionSide::left || chain.chain.side == DimensionSide::right;
    if (isUpright)
        return chain.center.x() < middle.x() - 1 ? DimensionSide::left : DimensionSide::right;
    return chain.center.y() > middle.y() + 1 ? DimensionSide::bottom : DimensionSide::top;
}

// Each chain has to say whose it is: it stands on the side of the drawing that is nearer to its sash. Where two of them
// meet there, or one measures several sashes, they carry the numbers.
QList<DimensionChain> toldApart(const QList<SashChain>& wanted, const DrawingLayout& drawn)
{
    const auto meetsOther = [](const QList<SashChain>& chains, const SashChain& chain, bool isOnOneSide) {
        return std::ranges::any_of(chains, [&](const SashChain& other) {
            return meet(chain, other) && (!isOnOneSide || chain.chain.side == other.chain.side);
        });
    };
    QList<SashChain> placed = wanted;
    for (qsizetype i = 0; i < wanted.size(); ++i)
        if (meetsOther(wanted, wanted[i], false))
            placed[i].chain.side = nearerSide(wanted[i], drawn.panes.frame.outer.center());

    QSet<DimensionKind> numbered;
    for (const SashChain& chain : std::as_const(placed))
        if (meetsOther(placed, chain, chain.sashes.size() == 1))
            numbered.insert(chain.chain.kind);
    QList<DimensionChain> chains;
    for (SashChain& chain : placed) {
        if (numbered.contains(chain.chain.kind))
            chain.chain.prefix = u"№ "_s + chain.sashes.join(u", "_s) + u": "_s;
        chains.append(chain.chain);
    }
    return chains;
}

const QString& dimensionModeOf(const SectionNode& leaf, int sash)
{
    if (leaf.openingType != OpeningType::shtulp)
        return leaf.innerDimMode;
    return sash == 0 ? leaf.shtulpLeftInnerDimMode : leaf.shtulpRightInnerDimMode;
}

// From the edges of the construction, or of the sash when the leaf says so.
void addDivisions(QList<SashChain>& chains, const DrawingLayout& drawn, const LeafArea& leaf, SplitDirection direction)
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
        chains.append({{
                           .kind = isColumns ? DimensionKind::innerColumns : DimensionKind::innerRows,
                           .side = isColumns ? DimensionSide::top : DimensionSide::right,
                           .spans = spansOf(cuts, start, end, drawn.scale(), roundedMm((end - start) / drawn.scale())),
                           .lineDistance = isColumns ? 18.0 : 14.0,
                           .textDistance = isColumns ? 10.0 : 12.0,
                           .leastLength = 6,
                       },
            {sash.number}, sash.outer.center()});
    }
}

} // namespace

QList<DimensionChain> innerDimensionChains(const DrawingLayout& drawn)
{
    QList<SashChain> chains;
    for (const LeafArea& leaf : drawn.panes.leaves) {
        if (chains.size() >= mostChains)
            break;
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
        for (int i = 0; i < leaf.sashes.size(); ++i) {
            const QRectF& sash = leaf.sashes[i].outer;
            widths.spans.append({.from = sash.left(),
                .to = sash.right(),
                .valueMm = roundedMm(sash.width() / drawn.scale()),
                .cut = DimensionCut{leaf.node.paneId, i}});
        }
        chains.append({widths, {leaf.number}, leaf.rect.center()});
    }
    return toldApart(chains, drawn);
}

static void addHandleHeight(QList<SashChain>& chains, const SashChain& added)
{
    // Handles of one height in a row are measured once.
    for (SashChain& chain : chains) {
        const auto [from, to] = extentOf(chain.chain);
        const auto [addedFrom, addedTo] = extentOf(added.chain);
        if (std::abs(from - addedFrom) < 0.5 && std::abs(to - addedTo) < 0.5) {
            chain.sashes += added.sashes;
            return;
        }
    }
    if (chains.size() < mostChains)
        chains.append(added);
}

QList<DimensionChain> handleHeightChains(const ConstructionDrawing& drawing, const DrawingLayout& drawn)
{
    QList<SashChain> chains;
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
            addHandleHeight(chains,
                {{
                     .kind = DimensionKind::handleHeight,
                     .side = DimensionSide::left,
                     .spans = {{.from = y, .to = base, .valueMm = roundedMm((base - y) / drawn.scale())}},
                     .lineDistance = 18,
                     .textSize = 11,
                     .unit = u" мм"_s,
                 },
                    {sash.number}, sash.outer.center()});
        }
    }
    return toldApart(chains, drawn);
}
