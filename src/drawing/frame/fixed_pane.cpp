#include "drawing/frame/fixed_pane.h"

#include "drawing/frame/beads.h"
#include "drawing/frame/pane_captions.h"

namespace {

void drawGlass(const DrawingContext& context, const LeafArea& leaf)
{
    const Canvas& canvas = context.canvas;
    const QColor glass = areaGlassFillColor(context, leaf);
    if (!leaf.contour) {
        canvas.fill(leaf.visibleRect, glass);
        drawBeadRing(context, leaf.visibleRect);
        return;
    }
    const Contour ring = offsetPolygon(*leaf.contour, context.panes.frame.bead());
    canvas.fill(QPolygonF(*leaf.contour), glass);
    canvas.lines(cornerJoints(ring, *leaf.contour), beadColor, beadStroke);
    canvas.outline(QPolygonF(ring), beadColor, beadStroke);
    canvas.outline(QPolygonF(*leaf.contour), Qt::black, edgeStroke);
}

} // namespace

void drawFixedPane(const DrawingContext& context, const LeafArea& leaf)
{
    const QRectF& pane = leaf.visibleRect;
    if (!(pane.width() > 0 && pane.height() > 0) || (leaf.contour && leaf.contour->isEmpty()))
        return;
    drawGlass(context, leaf);

    const ProfileDrawingMetrics& metrics = context.metrics();
    const auto allowance = [&](bool isOnFrame) {
        const double bead = isOnFrame ? metrics.frameGlazingBeadMm : metrics.mullionGlazingBeadMm;
        return std::max(bead - metrics.glazingGapMm, 0.0);
    };
    const EdgeFlags& onFrame = leaf.onFrame;
    CaptionSpace texts;
    for (const QRectF& bar : context.bars)
        texts.keepOff(bar);
    const CaptionRoom glass =
        leaf.contour ? CaptionRoom{boundsOf(*leaf.contour), *leaf.contour} : CaptionRoom{pane, Contour()};
    drawGlassSizeLabel(context, texts, glass, areaGlassCaption(context, leaf),
        {allowance(onFrame.left), allowance(onFrame.top), allowance(onFrame.right), allowance(onFrame.bottom)});
    drawPaneLabel(context, texts, glass, leaf.number);
    texts.draw(context.canvas);
}
