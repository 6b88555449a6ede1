/*
 * Divides a rectangle along one direction and works out which edges of the parts belong to sashes.
 * layoutSectionSplit joins the two: cutRect makes the parts, openingEdges tells for each child
 * where only sashes lie, and insetByBeads then narrows the parts at the remaining cuts.
 * openingEdges walks down the whole tree below a child, while the cutting handles one level.
 */
#include "construction/geometry/split_layout.h"

#include <algorithm>

SectionSplitLayout cutRect(const QRectF& rect, std::optional<SplitDirection> direction, const QList<double>& ratios,
    qsizetype parts, double halfWidth)
{
    // A missing direction counts as horizontal here, so the parts are stacked.
    const bool isUpright = direction == SplitDirection::vertical;
    const double start = isUpright ? rect.left() : rect.top();
    const double extent = isUpright ? rect.width() : rect.height();

    SectionSplitLayout layout;
    layout.cuts.reserve(std::min(ratios.size(), std::max<qsizetype>(parts - 1, 0)));
    layout.children.reserve(parts);
    double partStart = start;
    for (qsizetype part = 0; part < parts; ++part) {
        double partEnd = start + extent;
        double nextStart = partStart;
        // Ratios are positions in the whole rectangle, not shares of what is left. With an extent
        // of 1000, ratios 0.3 and 0.6 and a half width of 40, the parts run 0–260, 340–560 and
        // 640–1000.
        if (part < parts - 1 && part < ratios.size()) {
            const double ratio = ratios[part] > 0 ? std::min(ratios[part], 1.0) : 0; // 0 for what is no number
            const double cut = start + ratio * extent;
            layout.cuts.append(cut);
            partEnd = cut - halfWidth;
            nextStart = cut + halfWidth;
        } else if (part < parts - 1) {
            // A part whose ratio is missing gets no size, and the next one starts at the same
            // place. Three parts with the single ratio 0.5 become 0–460, 540–540 and 540–1000.
            partEnd = partStart;
        }
        layout.children.append(isUpright ? QRectF(QPointF(partStart, rect.top()), QPointF(partEnd, rect.bottom()))
                                         : QRectF(QPointF(rect.left(), partStart), QPointF(rect.right(), partEnd)));
        partStart = nextStart;
    }
    return layout;
}

// Needs one entry in `opening` for each child, in the same order. The outer edges of the first and
// last part face no cut and stay where they are.
void insetByBeads(
    QList<QRectF>& children, std::optional<SplitDirection> direction, const QList<EdgeFlags>& opening, double bead)
{
    const bool isUpright = direction == SplitDirection::vertical;
    for (qsizetype at = 0; at < children.size(); ++at) {
        const double before = at > 0 && !(isUpright ? opening[at].left : opening[at].top) ? bead : 0;
        const double after =
            at < children.size() - 1 && !(isUpright ? opening[at].right : opening[at].bottom) ? bead : 0;
        children[at].adjust(
            isUpright ? before : 0, isUpright ? 0 : before, isUpright ? -after : 0, isUpright ? 0 : -after);
    }
}

SectionSplitLayout layoutSectionSplit(
    const QRectF& rect, const SectionNode& split, bool isBeadVisible, const ProfileDrawingMetrics& metrics)
{
    SectionSplitLayout layout =
        cutRect(rect, split.splitDirection, split.splitRatios, qsizetype(split.children.size()), metrics.mullionHalfMm);
    if (isBeadVisible) {
        QList<EdgeFlags> opening;
        for (const SectionNode& child : split.children)
            opening.append(openingEdges(child));
        insetByBeads(layout.children, split.splitDirection, opening, metrics.mullionGlazingBeadMm);
    }
    return layout;
}

EdgeFlags openingEdges(const SectionNode& node)
{
    if (isLeaf(node)) {
        const bool isOpening = isOpeningLeaf(node);
        return {isOpening, isOpening, isOpening, isOpening};
    }
    QList<EdgeFlags> children;
    children.reserve(qsizetype(node.children.size()));
    for (const SectionNode& child : node.children)
        children.append(openingEdges(child));
    return openingEdges(node.splitDirection, children);
}

// Along the split only the outermost child touches an edge, while the edges across it run past all
// children. With a sash on the left and fixed glass on the right, the left edge is true, but top
// and bottom are false. When a direction is set, `children` must not be empty, because first() and
// last() need an element.
EdgeFlags openingEdges(std::optional<SplitDirection> direction, const QList<EdgeFlags>& children)
{
    const auto areAll = [&](bool EdgeFlags::*edge) {
        return std::all_of(children.begin(), children.end(), [=](const EdgeFlags& child) { return child.*edge; });
    };
    const bool isUpright = direction == SplitDirection::vertical;
    const bool isStacked = direction == SplitDirection::horizontal;
    return {
        .left = isUpright ? children.first().left : areAll(&EdgeFlags::left),
        .top = isStacked ? children.first().top : areAll(&EdgeFlags::top),
        .right = isUpright ? children.last().right : areAll(&EdgeFlags::right),
        .bottom = isStacked ? children.last().bottom : areAll(&EdgeFlags::bottom),
    };
}
