/*
 * Strokes the edge of a piece of glass and the line of the bead around it, joined at the corners.
 * Both forms draw the black edge of the glass last, so that it covers the ends of the grey joints.
 */
#include "drawing/frame/beads.h"

void drawCornerMitres(const Canvas& canvas, const QRectF& rect, const QColor& color, double length, double width)
{
    canvas.line(rect.topLeft(), rect.topLeft() + QPointF(length, length), color, width);
    canvas.line(rect.topRight(), rect.topRight() + QPointF(-length, length), color, width);
    canvas.line(rect.bottomLeft(), rect.bottomLeft() + QPointF(length, -length), color, width);
    canvas.line(rect.bottomRight(), rect.bottomRight() + QPointF(-length, -length), color, width);
}

void drawBeadRing(const DrawingContext& context, const QRectF& glass, bool hasCornerLines)
{
    const double bead = context.panes.frame.bead();
    // The ring lies outside of the glass: with a bead of 10, a glass from 100 to 200 gets a ring
    // from 90 to 210. Mitres of the same length therefore end at the corners of the glass.
    const QRectF ring = glass.adjusted(-bead, -bead, bead, bead);
    context.canvas.outline(ring, beadColor, beadStroke);
    if (hasCornerLines)
        drawCornerMitres(context.canvas, ring, beadColor, bead, beadStroke);
    context.canvas.outline(glass, Qt::black, edgeStroke);
}

void drawBeadRing(const DrawingContext& context, const Contour& glass)
{
    const Contour ring = offsetPolygon(glass, context.panes.frame.bead());
    context.canvas.lines(cornerJoints(ring, glass), beadColor, beadStroke);
    context.canvas.outline(QPolygonF(ring), beadColor, beadStroke);
    context.canvas.outline(QPolygonF(glass), Qt::black, edgeStroke);
}
