/*
 * Finds handle heights by pane id, from one of two sources that are not mixed: if the drawing
 * gives any heights by sash, only those are used, otherwise sashes side by side in a frame that is
 * not rectangular get a common one. A pane left out of the result has no height set here.
 */
#include "drawing/sashes/handle_heights.h"

#include <algorithm>

namespace {

bool hasHandle(const SectionNode& node)
{
    return isLeaf(node) && traitsOf(node.openingType).hasHandle();
}

QHash<QString, double> givenHeights(const QMap<int, double>& heightsBySash, const PaneLayout& panes)
{
    QHash<QString, double> heights;
    int sash = 0;
    for (const LeafArea& leaf : panes.leaves) {
        // The keys count sash entries across the leaves, so leaves without a handle must advance
        // the counter too. For a pair starting at entry 1 and not led from the left, key 2 is
        // read. A missing key gives 0 and is skipped.
        const bool isPair = traitsOf(leaf.node.openingType).isPair();
        const bool hasHandleInSecond = isPair && leaf.node.shtulpLeadingSide != QLatin1StringView("left");
        const double height = heightsBySash.value(sash + (hasHandleInSecond ? 1 : 0));
        if (height > 0 && hasHandle(leaf.node))
            heights.insert(leaf.node.paneId, height);
        sash += sashEntriesOf(leaf.node);
    }
    return heights;
}

double leafHeightForHandle(const LeafArea& leaf, const DrawingLayout& layout)
{
    const FrameGeometry& frame = layout.plan.frame;
    // A slanted frame cuts off part of the leaf's rectangle, so only the height left inside the
    // frame counts.
    const Contour visible = layout.outline.kind == OuterShapeKind::trapezoid
        ? clipPolygonToRect(offsetPolygon(frame.contour, frame.bead()), leaf.rect)
        : Contour();
    return visible.size() >= 3 ? boundsOf(visible).height() : leaf.rect.height();
}

void addCommonHeights(QHash<QString, double>& heights, const SectionNode& section, const DrawingLayout& layout)
{
    QList<const LeafArea*> sashes;
    double lowest = 0;
    for (const SectionNode& child : section.children) {
        addCommonHeights(heights, child, layout);
        const LeafArea* leaf = hasHandle(child) ? layout.plan.leaf(child.paneId) : nullptr;
        if (!leaf)
            continue;
        const double height = leafHeightForHandle(*leaf, layout);
        lowest = sashes.isEmpty() ? height : std::min(lowest, height);
        sashes.append(leaf);
    }
    if (section.splitDirection != SplitDirection::vertical || sashes.size() < 2)
        return;
    // The lowest sash decides, so that the height suits its neighbours as well: 1500 and 900 give
    // 450 for both.
    for (const LeafArea* sash : sashes)
        heights.insert(sash->node.paneId, defaultHandleHeightMm(lowest));
}

} // namespace

QHash<QString, double> handleHeightByLeaf(const ConstructionDrawing& drawing, const DrawingLayout& layout)
{
    if (!drawing.hardware.handleHeightsBySash.isEmpty())
        return givenHeights(drawing.hardware.handleHeightsBySash, layout.plan);
    QHash<QString, double> heights;
    if (!layout.outline.isRectangular())
        addCommonHeights(heights, drawing.construction.rootSection, layout);
    return heights;
}

double defaultHandleHeightMm(double sashHeightMm)
{
    // The steps are not continuous: 1200 gives 600, 1999 still 600, and 2000 gives 900.
    if (sashHeightMm <= 1200)
        return sashHeightMm / 2;
    return sashHeightMm < 2000 ? 600 : 900;
}
