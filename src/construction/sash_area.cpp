#include "construction/sash_area.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

bool hasRoom(const QRectF& rect)
{
    return rect.width() > 0 && rect.height() > 0;
}

// An impost and its glazing beads take this much from the glass on each side of the centre line.
double impostHalf(const FrameGeometry& frame)
{
    return frame.metrics.mullionHalfMm * frame.scale + frame.bead();
}

void addImposts(SashArea& sash, const QString& nodeId, SplitDirection direction, const QRectF& area,
    const QList<double>& cuts, const FrameGeometry& frame)
{
    const bool isUpright = direction == SplitDirection::vertical;
    const double half = frame.metrics.mullionHalfMm * frame.scale;
    const double start = isUpright ? area.top() : area.left();
    const double end = isUpright ? area.bottom() : area.right();
    for (double cut : cuts) {
        const QRectF rect = isUpright ? QRectF(cut - half, area.top(), 2 * half, area.height())
                                      : QRectF(area.left(), cut - half, area.width(), 2 * half);
        const QList<MullionSide> glass{{false, start, end}};
        sash.imposts.append({.nodeId = nodeId,
            .index = int(&cut - cuts.data()),
            .direction = direction,
            .area = area,
            .rect = rect,
            .position = cut,
            .start = start - frame.bead(),
            .end = end + frame.bead(),
            .before = glass,
            .after = glass});
    }
}

void divideGlass(
    SashArea& sash, const InnerLayoutNode& node, const QRectF& rect, const QString& path, const FrameGeometry& frame)
{
    if (node.children.empty() || !node.splitDirection || node.splitRatios.isEmpty()) {
        if (hasRoom(rect))
            sash.cells.append({path.isEmpty() ? u"0"_s : path, node.paneId, rect});
        return;
    }
    const SectionSplitLayout parts =
        cutRect(rect, node.splitDirection, node.splitRatios, qsizetype(node.children.size()), impostHalf(frame));
    addImposts(sash, node.paneId, *node.splitDirection, rect, parts.cuts, frame);
    for (qsizetype at = 0; at < parts.children.size(); ++at) {
        const QString number = QString::number(at + 1);
        divideGlass(
            sash, node.children[size_t(at)], parts.children[at], path.isEmpty() ? number : path + u'.' + number, frame);
    }
}

SashArea withGlass(const QRectF& outer, const FrameGeometry& frame)
{
    const double band = frame.sashBand();
    return {.outer = outer, .glass = outer.adjusted(band, band, -band, -band)};
}

SashArea shtulpHalf(
    const QRectF& outer, const QList<double>& ratios, const QString& direction, const FrameGeometry& frame)
{
    SashArea half = withGlass(outer, frame);
    if (ratios.isEmpty() || direction.isEmpty()) {
        half.cells.append({u"0"_s, QString(), half.glass});
        return half;
    }
    const SplitDirection cut = direction == "horizontal"_L1 ? SplitDirection::horizontal : SplitDirection::vertical;
    const SectionSplitLayout parts = cutRect(half.glass, cut, ratios, ratios.size() + 1, impostHalf(frame));
    addImposts(half, QString(), cut, half.glass, parts.cuts, frame);
    for (const QRectF& rect : parts.children)
        half.cells.append({QString::number(half.cells.size() + 1), QString(), rect});
    return half;
}

QList<SashArea> shtulpHalves(
    const SectionNode& leaf, const QRectF& rect, const QRectF& outer, const FrameGeometry& frame)
{
    constexpr double halfGapMm = 5; // between the two sashes
    const double ratio = leaf.shtulpRatio > 0.1 ? std::min(leaf.shtulpRatio, 0.9) : 0.1;
    const double meeting = rect.left() + ratio * rect.width();
    const double gap = halfGapMm * frame.scale;
    const QRectF left(outer.topLeft(), QPointF(meeting - gap, outer.bottom()));
    const QRectF right(QPointF(meeting + gap, outer.top()), outer.bottomRight());
    return {shtulpHalf(left, leaf.shtulpLeftInnerRatios, leaf.shtulpLeftInnerDirection, frame),
        shtulpHalf(right, leaf.shtulpRightInnerRatios, leaf.shtulpRightInnerDirection, frame)};
}

} // namespace

QList<SashArea> sashAreas(
    const SectionNode& leaf, const QRectF& rect, const EdgeFlags& onFrame, const FrameGeometry& frame)
{
    if (!isOpeningLeaf(leaf))
        return {};
    const double onFrameBy = frame.metrics.sashOverlapFrameMm * frame.scale;
    const double onMullionBy = frame.metrics.sashOverlapMullionMm * frame.scale;
    const QRectF outer = rect.adjusted(onFrame.left ? -onFrameBy : -onMullionBy,
        onFrame.top ? -onFrameBy : -onMullionBy, onFrame.right ? onFrameBy : onMullionBy,
        onFrame.bottom ? frame.bottomSashOverlapMm * frame.scale : onMullionBy);
    if (leaf.openingType == OpeningType::shtulp)
        return shtulpHalves(leaf, rect, outer, frame);

    SashArea sash = withGlass(outer, frame);
    if (!hasRoom(sash.glass))
        return {sash};
    if (const InnerLayoutNode* division = effectiveInnerLayout(leaf))
        divideGlass(sash, *division, sash.glass, QString(), frame);
    if (sash.cells.isEmpty())
        sash.cells.append({u"0"_s, QString(), sash.glass});
    return {sash};
}
