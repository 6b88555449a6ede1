/*
 * Paints the sashes of a leaf in order, each as a profile ring around its glass followed by its
 * glass cells.
 */
#include "drawing/opening_leaf.h"

void drawOpeningLeaf(const DrawingContext& context, const LeafArea& leaf)
{
    for (int i = 0; i < leaf.sashes.size(); ++i) {
        const SashArea& sash = leaf.sashes[i];
        context.canvas.fillRing(sash.outer, sash.glass, context.profileColor);
        for (const GlassCell& cell : sash.cells)
            context.canvas.fill(cell.rect, areaGlassFillColor(context, leaf, &cell, i));
    }
}
