/*
 * Paints the glass of a fixed pane with its bead ring, then the captions over it. A leaf with a
 * contour is drawn and labelled by this contour, another one by its rectangle.
 */
#include "drawing/frame/fixed_pane.h"

#include "drawing/frame/beads.h"
#include "drawing/frame/pane_captions.h"

namespace {

void drawGlass(const DrawingContext& context, const LeafArea& leaf)
{
    const QColor glass = areaGlassFillColor(context, leaf);
    if (leaf.contour) {
        context.canvas.fill(QPolygonF(*leaf.contour), glass);
        drawBeadRing(context, *leaf.contour);
    } else {
        context.canvas.fill(leaf.visibleRect, glass);
        drawBeadRing(context, leaf.visibleRect);
    }
}

} // namespace

void drawFixedPane(const DrawingContext& drawing, const LeafArea& leaf)
{
    const QRectF& pane = leaf.visibleRect;
    // Also stops sizes that are not numbers, and a contour without points.
    if (!(pane.width() > 0 && pane.height() > 0) || (leaf.contour && leaf.contour->isEmpty()))
        return;
    // The captions take their colours from `paneColor`, so they need this copy.
    const DrawingContext context = contextOfPane(drawing, leaf);
    drawGlass(context, leaf);

    CaptionSpace texts;
    for (const QRectF& bar : context.bars)
        texts.keepOff(bar);
    const CaptionRoom glass =
        leaf.contour ? CaptionRoom{boundsOf(*leaf.contour), *leaf.contour} : CaptionRoom{pane, Contour()};
    drawGlassSizeLabel(context, texts, glass, areaGlassCaption(context, leaf), leaf.unitMm);
    drawPaneLabel(context, texts, glass, leaf.number);
    // Until here the captions are only stored; now they go over the glass.
    texts.draw(context.canvas);
}
