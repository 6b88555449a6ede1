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
    QPointF center; // of the first one, in mm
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

// Of the drawing. In its middle both are as near.
DimensionSide nearerSide(const SashChain& chain, const QRectF& frame)
{
    const DimensionSide usual = chain.chain.side;
    const double right = (chain.center.x() - frame.center().x()) / frame.width();
    const double down = (chain.center.y() - frame.center().y()) / frame.height();
    constexpr double middle = 0.05;
    if (usual == DimensionSide::left || usual == DimensionSide::right)
        return right < -middle ? DimensionSide::left : right > middle ? DimensionSide::right : usual;
    return down < -middle ? DimensionSide::top : down > middle ? DimensionSide::bottom : usual;
}

// Each chain has to say whose it is: it stands on the side that is nearer to its sash. Where two of them meet there, or
// one measures several sashes, they name the sashes.
QList<DimensionChain> toldApart(QList<SashChain> chains, const DrawingLayout& drawn, const DimensionRows& rows)
{
    for (SashChain& chain : chains)
        chain.chain.side = rows.freeSide(nearerSide(chain, drawn.plan.frame.outer));

    QSet<DimensionKind> named;
    for (const SashChain& chain : std::as_const(chains))
        for (const SashChain& other : std::as_const(chains))
            if (meet(chain, other) && (chain.sashes.size() > 1 || chain.chain.side == other.chain.side))
                named.insert(chain.chain.kind);
    QList<DimensionChain> told;
    for (SashChain& chain : chains) {
        if (named.contains(chain.chain.kind))
            chain.chain.prefix = u"ств. "_s + chain.sashes.join(u", "_s) + u": "_s;
        told.append(chain.chain);
    }
    return told;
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
        const QRectF& whole = isFromFrame ? drawn.plan.frame.outer : sash.outer;
        const double start = isColumns ? whole.left() : whole.top();
        const double end = isColumns ? whole.right() : whole.bottom();
        chains.append({{
                           .kind = isColumns ? DimensionKind::innerColumns : DimensionKind::innerRows,
                           .side = isColumns ? DimensionSide::top : DimensionSide::right,
                           .spans = spansOf(cuts, start, end, roundedMm(end - start), drawn.scale()),
                           .lineDistance = isColumns ? 18.0 : 14.0,
                           .textDistance = isColumns ? 10.0 : 12.0,
                           .leastLength = 6,
                       },
            {sash.number}, sash.outer.center()});
    }
}

} // namespace

QList<DimensionChain> innerDimensionChains(const DrawingLayout& drawn, const DimensionRows& rows)
{
    QList<SashChain> chains;
    for (const LeafArea& leaf : drawn.plan.leaves) {
        if (chains.size() >= mostChains)
            break;
        addDivisions(chains, drawn, leaf, SplitDirection::vertical);
        addDivisions(chains, drawn, leaf, SplitDirection::horizontal);
        if (leaf.sashes.size() < 2)
            continue;
        DimensionChain widths{.kind = DimensionKind::sashWidth,
            .side = DimensionSide::top,
            .lineDistance = 18,
            .textDistance = 9,
            .leastLength = 8};
        const DivisionKey meetingLine{.kind = DivisionKind::meetingLine, .leafId = leaf.node.paneId};
        const double meetingMm = (leaf.sashes[0].outer.right() + leaf.sashes[1].outer.left()) / 2;
        for (int i = 0; i < leaf.sashes.size(); ++i) {
            const QRectF& sash = leaf.sashes[i].outer;
            widths.spans.append({.from = sash.left() * drawn.scale(),
                .to = sash.right() * drawn.scale(),
                .valueMm = roundedMm(sash.width()),
                .moved = {{meetingLine}, meetingMm - (i == 0 ? sash.width() : -sash.width()), i == 0 ? 1 : -1}});
        }
        chains.append({widths, {leaf.number}, leaf.rect.center()});
    }
    return toldApart(chains, drawn, rows);
}

static void addHandleHeight(QList<SashChain>& chains, const SashChain& added, double scale)
{
    // Handles of one height in a row are measured once.
    for (SashChain& chain : chains) {
        const auto [from, to] = extentOf(chain.chain);
        const auto [addedFrom, addedTo] = extentOf(added.chain);
        if (std::abs(from - addedFrom) < 0.5 * scale && std::abs(to - addedTo) < 0.5 * scale) {
            chain.sashes += added.sashes;
            return;
        }
    }
    if (chains.size() < mostChains)
        chains.append(added);
}

QList<DimensionChain> handleHeightChains(
    const ConstructionDrawing& drawing, const DrawingLayout& drawn, const DimensionRows& rows)
{
    QList<SashChain> chains;
    const auto heights = handleHeightByLeaf(drawing, drawn);
    for (const LeafArea& leaf : drawn.plan.leaves) {
        if (isOfficeDoorLeaf(leaf.node))
            continue; // its handle has a height of its own
        const auto height = heights.constFind(leaf.node.paneId);
        for (const SashArea& sash : leaf.sashes) {
            if (height == heights.constEnd() || sash.isPassive || traitsOf(sash.openingType).hasHandleOnTop())
                continue;
            const QPointF handle = handlePlace(sash, *height, drawing.centerHandles, 1).center;
            const bool isFromFrame = drawing.handleDimensionBase == HandleDimensionBase::frameBottom;
            const double base = isFromFrame ? drawn.plan.frame.outer.bottom() : sash.outer.bottom();
            if ((base - handle.y()) * drawn.scale() < 6)
                continue;
            // Beyond the rows it would be hard to tell what is measured.
            const bool isOnRight = handle.x() > sash.outer.center().x() && !rows.hasRows(DimensionSide::right);
            addHandleHeight(chains,
                {{
                     .kind = DimensionKind::handleHeight,
                     .side = isOnRight ? DimensionSide::right : DimensionSide::left,
                     .spans = {{.from = handle.y() * drawn.scale(),
                         .to = base * drawn.scale(),
                         .valueMm = roundedMm(base - handle.y())}},
                     .lineDistance = 18,
                     .textSize = 11,
                     .unit = u" мм"_s,
                 },
                    {sash.number}, sash.outer.center()},
                drawn.scale());
        }
    }
    return toldApart(chains, drawn, rows);
}
