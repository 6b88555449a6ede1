/*
 * Turns the opening of one leaf into the geometry of its sashes: outlines, glass, the bars that
 * divide it and the cells between them. sashAreas first picks how far the sash reaches over each
 * side, then builds either one sash or the two halves of a shtulp leaf. sashOver lays down the
 * outlines, and the glass rectangle it leaves is what the dividing functions cut into cells and
 * imposts. measureCells has to run last, because it reads the finished contour, imposts and cells
 * of a sash.
 */
#include "construction/geometry/sash_area.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

bool hasRoom(const QRectF& rect)
{
    return rect.width() > 0 && rect.height() > 0;
}

void addImposts(SashArea& sash, const QString& nodeId, SplitDirection direction, const QRectF& area,
    const QList<double>& cuts, const FrameGeometry& frame)
{
    const bool isUpright = direction == SplitDirection::vertical;
    const double half = frame.metrics.mullionHalfMm;
    const double start = isUpright ? area.top() : area.left();
    const double end = isUpright ? area.bottom() : area.right();
    // The loop variable must stay a reference: the index of an impost is the distance of its
    // address from the start of the list, which a copy would break.
    for (const double& cut : cuts) {
        const QRectF rect = isUpright ? QRectF(cut - half, area.top(), 2 * half, area.height())
                                      : QRectF(area.left(), cut - half, area.width(), 2 * half);
        // `rect` ends at the edges of the area, while `start` and `end` go one bead further at
        // both ends. An upright cut at 500 with a half width of 40 gives a rect from 460 to 540.
        sash.imposts.append({.nodeId = nodeId,
            .index = int(&cut - cuts.data()),
            .direction = direction,
            .area = area,
            .rect = rect,
            .position = cut,
            .start = start - frame.bead(),
            .end = end + frame.bead()});
    }
}

// Cuts the glass level by level and adds a cell wherever the division ends. The path counts from 1
// on each level, so the first part of the second part is "2.1"; glass that is not divided at all
// is "0".
void divideGlass(
    SashArea& sash, const InnerLayoutNode& node, const QRectF& rect, const QString& path, const FrameGeometry& frame)
{
    if (node.children.empty() || !node.splitDirection || node.splitRatios.isEmpty()) {
        // A part without room gets no cell, but its siblings keep their numbers, since these come
        // from the position in the tree.
        if (hasRoom(rect))
            sash.cells.append({path.isEmpty() ? u"0"_s : path, node.paneId, rect});
        return;
    }
    const SectionSplitLayout parts =
        cutRect(rect, node.splitDirection, node.splitRatios, qsizetype(node.children.size()), frame.impostHalf());
    addImposts(sash, node.paneId, *node.splitDirection, rect, parts.cuts, frame);
    // cutRect returns as many parts as it was asked for, so `at` fits both lists of children.
    for (qsizetype at = 0; at < parts.children.size(); ++at) {
        const QString number = QString::number(at + 1);
        divideGlass(
            sash, node.children[size_t(at)], parts.children[at], path.isEmpty() ? number : path + u'.' + number, frame);
    }
}

QRectF inset(const QRectF& rect, double by)
{
    return rect.adjusted(by, by, -by, -by);
}

// With a contour the three rectangles are only the bounds of its polygons; without one they are
// the sash itself. A positive overlap makes the sash larger than its opening, a negative one
// smaller.
SashArea sashOver(const QRectF& rect, const EdgeDistances& overlap, const FrameGeometry& frame)
{
    SashArea sash;
    sash.contour = sashContour(frame, rect, overlap);
    if (sash.contour) {
        sash.outer = boundsOf(sash.contour->outer);
        sash.profile = boundsOf(sash.contour->profile);
        sash.glass = boundsOf(sash.contour->glass);
    } else {
        sash.outer = rect.adjusted(-overlap.left, -overlap.top, overlap.right, overlap.bottom);
        sash.profile = inset(sash.outer, frame.sashBandWithoutBead());
        sash.glass = inset(sash.outer, frame.sashBand());
    }
    sash.visibleGlass = sash.glass;
    return sash;
}

// Unlike the tree in divideGlass this is a single level: n ratios make n + 1 cells, numbered from
// "1". Any direction other than "horizontal" cuts upright.
void divideHalf(SashArea& half, const QList<double>& ratios, const QString& direction, const FrameGeometry& frame)
{
    if (ratios.isEmpty() || direction.isEmpty()) {
        half.cells.append({u"0"_s, QString(), half.glass});
        return;
    }
    const SplitDirection cut = direction == "horizontal"_L1 ? SplitDirection::horizontal : SplitDirection::vertical;
    const SectionSplitLayout parts = cutRect(half.glass, cut, ratios, ratios.size() + 1, frame.impostHalf());
    addImposts(half, QString(), cut, half.glass, parts.cuts, frame);
    for (const QRectF& rect : parts.children)
        half.cells.append({QString::number(half.cells.size() + 1), QString(), rect});
}

QList<SashArea> shtulpHalves(
    const SectionNode& leaf, const QRectF& rect, const EdgeDistances& overlap, const FrameGeometry& frame)
{
    constexpr double halfGapMm = 5; // between the two sashes
    const double ratio = leaf.shtulpRatio > 0.1 ? std::min(leaf.shtulpRatio, 0.9) : 0.1;
    const double meeting = rect.left() + ratio * rect.width();

    EdgeDistances leftOverlap = overlap;
    EdgeDistances rightOverlap = overlap;
    // The negative overlap pulls each sash back from the meeting line: with the line at 500, the
    // left one ends at 495 and the right one starts at 505.
    leftOverlap.right = rightOverlap.left = -halfGapMm;
    SashArea left = sashOver({rect.topLeft(), QPointF(meeting, rect.bottom())}, leftOverlap, frame);
    SashArea right = sashOver({QPointF(meeting, rect.top()), rect.bottomRight()}, rightOverlap, frame);

    // Both have their handles, or bolts, where they meet.
    left.isHandleLeft = false;
    right.isHandleLeft = true;
    // Only the exact text "left" makes the left half lead; with anything else, an empty text
    // included, the right half leads. The leading half turns and tilts, the passive one only
    // turns.
    left.isPassive = leaf.shtulpLeadingSide != "left"_L1;
    right.isPassive = !left.isPassive;
    for (SashArea* half : {&left, &right})
        half->openingType = half->isPassive ? OpeningType::turn : OpeningType::turnTilt;
    divideHalf(left, leaf.shtulpLeftInnerRatios, leaf.shtulpLeftInnerDirection, frame);
    divideHalf(right, leaf.shtulpRightInnerRatios, leaf.shtulpRightInnerDirection, frame);
    return {left, right};
}

SashArea singleSash(
    const SectionNode& leaf, const QRectF& rect, const EdgeDistances& overlap, const FrameGeometry& frame)
{
    SashArea sash = sashOver(rect, overlap, frame);
    sash.openingType = leaf.openingType;
    sash.isHandleLeft = leaf.handleSide == "left"_L1;
    // For an outward office door only the visible glass changes. `glass` stays as sashOver set it,
    // and the cells are still cut from that.
    if (frame.hasOutwardDoor && isOfficeDoorLeaf(leaf)) {
        sash.hasBead = false;
        if (frame.outwardDoorSashMm > 0 && !sash.contour)
            sash.visibleGlass = inset(sash.outer, std::max(frame.outwardDoorSashMm, frame.leastBandMm));
    }
    if (!hasRoom(sash.glass))
        return sash;
    if (const InnerLayoutNode* division = effectiveInnerLayout(leaf))
        divideGlass(sash, *division, sash.glass, QString(), frame);
    // Reached without a division, or when none of its parts had room: the whole glass is then one
    // cell.
    if (sash.cells.isEmpty())
        sash.cells.append({u"0"_s, QString(), sash.glass});
    return sash;
}

// The visible pieces of glass, and the glass units behind them.
void measureCells(SashArea& sash, const ProfileDrawingMetrics& metrics)
{
    const double hidden = std::max(metrics.frameGlazingBeadMm - metrics.glazingGapMm, 0.0);
    for (GlassCell& cell : sash.cells) {
        // Without imposts the cell takes the whole glass polygon; otherwise the polygon is cut to
        // the rectangle of the cell.
        if (sash.contour)
            cell.contour = sash.imposts.isEmpty() ? sash.contour->glass : cutByOutline(sash.contour->glass, cell.rect);
        const QRectF& glass = sash.glass;
        // An edge within 1 mm of the glass edge counts as lying on the sash, so small rounding
        // differences do not make it look like an edge at an impost.
        const EdgeFlags onSash{.left = cell.rect.left() <= glass.left() + 1,
            .top = cell.rect.top() <= glass.top() + 1,
            .right = cell.rect.right() >= glass.right() - 1,
            .bottom = cell.rect.bottom() >= glass.bottom() - 1};
        cell.unitMm = glassUnitBehind(cell.rect, cell.contour, {hidden, hidden, hidden, hidden}, onSash);
    }
}

} // namespace

QList<SashArea> sashAreas(const SectionNode& leaf, const QString& number, const QRectF& rect, const EdgeFlags& onFrame,
    const FrameGeometry& frame)
{
    if (!isOpeningLeaf(leaf))
        return {};
    const double onFrameBy = frame.metrics.sashOverlapFrameMm;
    const double onMullionBy = frame.metrics.sashOverlapMullionMm;
    // The bottom has its own overlap on the frame; on a mullion it is treated like the other
    // sides.
    const EdgeDistances overlap{.left = onFrame.left ? onFrameBy : onMullionBy,
        .top = onFrame.top ? onFrameBy : onMullionBy,
        .right = onFrame.right ? onFrameBy : onMullionBy,
        .bottom = onFrame.bottom ? frame.bottomSashOverlapMm : onMullionBy};
    if (leaf.openingType != OpeningType::shtulp) {
        SashArea sash = singleSash(leaf, rect, overlap, frame);
        sash.number = number;
        measureCells(sash, frame.metrics);
        return {sash};
    }
    QList<SashArea> halves = shtulpHalves(leaf, rect, overlap, frame);
    // shtulpHalves returns exactly two sashes, the left one first, so leaf "3" gives "3.1" on the
    // left and "3.2" on the right.
    halves[0].number = number + u".1"_s;
    halves[1].number = number + u".2"_s;
    for (SashArea& half : halves)
        measureCells(half, frame.metrics);
    return halves;
}
