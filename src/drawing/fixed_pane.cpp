/*
 * Paints a fixed pane, first the glass with its edges and beads, then the places for its texts. A
 * rectangular frame takes the short way with a bead ring. In other shapes a lone leaf uses the
 * prepared outline, and one of several is cut to its share of the opening. The size label and the
 * pane number share one `CaptionSpace`, so the number has to give way to the label.
 */
#include "drawing/fixed_pane.h"

#include "drawing/beads.h"
#include "drawing/pane_captions.h"

namespace {

void drawOutlinePane(const DrawingContext& context, const QColor& glass)
{
    const FrameOutline& outline = context.outline;
    context.canvas.fill(outline.opening, glass);
    context.canvas.outline(outline.opening, Qt::black, edgeStroke);
    context.canvas.outline(outline.beadLine, beadColor, beadStroke);
    context.canvas.lines(outline.beadJoints, beadColor, beadStroke);
}

bool drawSlantedPane(const DrawingContext& context, const Contour& pane, const QColor& glass)
{
    const Contour ring = offsetPolygon(pane, context.panes.frame.bead());
    // This test comes before any painting, so that the caller can still choose another way when no
    // ring is left.
    if (ring.size() < 3)
        return false;
    context.canvas.fill(pane, glass);
    context.canvas.outline(pane, Qt::black, edgeStroke);
    context.canvas.outline(ring, beadColor, beadStroke);
    // Joins equal indices of both polygons; the smaller count keeps the access inside when they
    // differ.
    for (qsizetype i = 0; i < std::min(pane.size(), ring.size()); ++i)
        context.canvas.line(ring[i], pane[i], beadColor, beadStroke);
    return true;
}

void drawGlass(const DrawingContext& context, const LeafArea& leaf, const QColor& glass)
{
    const FrameOutline& outline = context.outline;
    const QRectF& pane = leaf.visibleRect;
    if (outline.isRectangular()) {
        context.canvas.fill(pane, glass);
        drawBeadRing(context, pane, true);
        return;
    }
    // The only leaf fills the whole opening, so nothing has to be clipped.
    if (context.panes.leaves.size() == 1)
        return drawOutlinePane(context, glass);
    const Contour slanted = clipPolygonToRect(outline.openingCorners, pane);
    if (slanted.size() >= 3 && drawSlantedPane(context, slanted, glass))
        return;
    QPainter& painter = context.canvas.painter();
    painter.save();
    // Intersecting keeps a clip that the painter already had, and the restore below brings it back
    // for later strokes.
    painter.setClipPath(outline.opening, Qt::IntersectClip);
    context.canvas.fill(pane, glass);
    context.canvas.outline(pane, Qt::black, edgeStroke);
    painter.restore();
}

} // namespace

void drawFixedPane(const DrawingContext& context, const LeafArea& leaf)
{
    const QRectF& pane = leaf.visibleRect;
    // The negated test also turns away sizes that are not numbers.
    if (!(pane.width() > 0 && pane.height() > 0))
        return;
    drawGlass(context, leaf, areaGlassFillColor(context, leaf));

    const ProfileDrawingMetrics& metrics = context.metrics();
    const auto allowance = [&](bool isOnFrame) {
        const double bead = isOnFrame ? metrics.frameGlazingBeadMm : metrics.mullionGlazingBeadMm;
        // What the bead covers beyond the gap, not below zero: a bead of 14 mm and a gap of 4 mm
        // give 10 mm.
        return std::max(bead - metrics.glazingGapMm, 0.0);
    };
    const EdgeFlags& onFrame = leaf.onFrame;
    CaptionSpace texts;
    // Bars must be known before the first label looks for its place.
    for (const QRectF& bar : context.bars)
        texts.keepOff(bar);
    const CaptionRoom glass{pane, context.outline.isRectangular() ? Contour() : context.panes.frame.contour};
    drawGlassSizeLabel(context, texts, glass, areaGlassCaption(context, leaf),
        {allowance(onFrame.left), allowance(onFrame.top), allowance(onFrame.right), allowance(onFrame.bottom)});
    drawPaneLabel(context, texts, glass, leaf.number);
}
