/*
 * Paints a construction from back to front out of a context that is gathered beforehand from the
 * drawing and its layout. Additional profiles come first, then either the rectangular or the
 * shaped sequence, chosen by the outline. In both, the opening, mullions, panes and decorative
 * bars follow each other so that later parts cover earlier ones. They end differently: a
 * rectangular frame gets its highlights over the black outline, a shaped one its outline over the
 * highlights.
 */
#include "drawing/construction_body.h"

#include "drawing/frame/beads.h"
#include "drawing/frame/divider_band.h"
#include "drawing/frame/extenders.h"
#include "drawing/frame/fixed_pane.h"
#include "drawing/glazing_bars/decorative_bars.h"
#include "drawing/sashes/handle_heights.h"
#include "drawing/sashes/opening_leaf.h"

namespace {

void drawMullions(const DrawingContext& context)
{
    // Every fill comes before the first joint, as the fill of a later mullion could paint over the
    // joints of an earlier one where they meet.
    for (const MullionBand& mullion : context.panes.mullions)
        drawDividerFill(context, mullion);
    for (const MullionBand& mullion : context.panes.mullions)
        drawDividerJoints(context, mullion);
}

// Sashes lie over the panes and mullions around them.
void drawPanes(const DrawingContext& context)
{
    for (const LeafArea& leaf : context.panes.leaves)
        if (!isOpeningLeaf(leaf.node))
            drawFixedPane(context, leaf);
    drawOpeningLeaves(context);
}

void drawHighlights(const DrawingContext& context)
{
    const QColor blue = 0x1565C0;
    const QColor tint = withOpacity(blue, 0.2);
    // Stays empty for a rectangular frame, which tells the loop to mark the rectangles as they
    // are.
    const Contour silhouette = context.outline.isRectangular() ? Contour() : context.outline.outer.toFillPolygon();
    for (const QRectF& rect : context.drawing.highlightRects) {
        if (silhouette.isEmpty()) {
            context.canvas.fill(rect, tint);
            context.canvas.outline(rect, blue, 2.5);
            continue;
        }
        // On a slanted or round frame the mark is cut to the outline, so that it does not spill
        // over a missing corner.
        const QPolygonF visible(clipPolygonToRect(silhouette, rect));
        context.canvas.fill(visible, tint);
        context.canvas.outline(visible, blue, 2.5);
    }
}

void drawFrameCorners(const DrawingContext& context)
{
    const QRectF& outer = context.panes.frame.outer;
    const QRectF& opening = context.panes.frame.opening;
    if (!usesAluminumThreshold(context.construction()))
        return drawCornerMitres(
            context.canvas, outer, context.profileJointColor, context.panes.frame.frameBand(), jointStroke);

    // The sides of the frame stand on the threshold.
    context.canvas.line(outer.topLeft(), opening.topLeft(), context.profileJointColor, jointStroke);
    context.canvas.line(outer.topRight(), opening.topRight(), context.profileJointColor, jointStroke);
    // Runs the full width of the frame and covers the lower ends of its sides: with the opening
    // ending at 680 and the frame at 700, the black band is 20 high.
    context.canvas.fill(QRectF(QPointF(outer.left(), opening.bottom()), outer.bottomRight()), Qt::black);
}

void drawRectangularBody(const DrawingContext& context)
{
    const Canvas& canvas = context.canvas;
    const FrameGeometry& frame = context.panes.frame;
    canvas.fill(frame.opening, frameOpeningFillColor(context));
    canvas.fillRing(frame.outer, frame.opening, context.profileColor);
    drawMullions(context);
    // The corner joints go onto the finished ring, before the panes, whose sashes may lie over
    // them.
    drawFrameCorners(context);
    drawPanes(context);
    drawDecorativeBars(context);
    canvas.outline(frame.outer, Qt::black, 2);
    drawHighlights(context);
}

void drawShapedBody(const DrawingContext& context)
{
    // Nothing is clipped: under a slanted or round clip all that follows takes several times as long.
    const Canvas& canvas = context.canvas;
    const FrameOutline& outline = context.outline;
    // The whole shape is painted in the profile's colour and the opening laid over it, so what
    // stays visible of the first fill is the frame.
    canvas.fill(outline.outer, context.profileColor);
    canvas.fill(QPolygonF(outline.opening), frameOpeningFillColor(context));
    drawMullions(context);
    canvas.lines(outline.joints, context.profileJointColor, jointStroke);
    drawPanes(context);
    drawDecorativeBars(context);
    drawHighlights(context);
    canvas.outline(outline.outer, Qt::black, 2);
}

} // namespace

DrawingContext drawingContext(const Canvas& canvas, const ConstructionDrawing& drawing, const DrawingLayout& layout)
{
    const QColor profile = profileColorOf(drawing.construction);
    // `glassShown` must hold a value by now, since it is read without a check; ConstructionPainter
    // sees to that in its constructor. A label factor given with the drawing wins over the one
    // that follows from the scale.
    return {.canvas = canvas,
        .drawing = drawing,
        .panes = layout.panes,
        .outline = layout.outline,
        .scale = layout.scale(),
        .labelFactor = drawing.labelFactor.value_or(labelScaleFactor(layout.scale())),
        .isGlassShown = *drawing.glassShown,
        .profileColor = profile,
        .profileJointColor = frameColorVariant(profile),
        .handleHeights = handleHeightByLeaf(drawing, layout),
        .bars = decorativeBarBoxes(drawing.construction, layout.panes)};
}

void drawConstructionBody(const DrawingContext& context)
{
    drawAdditionalProfiles(context);
    if (context.outline.isRectangular())
        drawRectangularBody(context);
    else
        drawShapedBody(context);
}
