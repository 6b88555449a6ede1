/*
 * Paints a divider in two passes: the band in the profile colour, and the lines across its ends.
 * Both read the direction to swap the axes. Widths come in mm and are scaled here, while the
 * band's positions are already in drawing units.
 */
#include "drawing/frame/divider_band.h"

#include "drawing/frame/beads.h"

void drawDividerFill(const DrawingContext& context, const MullionBand& band)
{
    const ProfileDrawingMetrics& metrics = context.metrics();
    // Includes the beads on both sides: 35 mm and 15 mm at a scale of 0.2 reach 10 units from the
    // axis.
    const double half = (metrics.mullionHalfMm + metrics.mullionGlazingBeadMm) * context.scale;
    QRectF rect;
    if (band.direction == SplitDirection::vertical)
        rect.setCoords(band.position - half, band.start, band.position + half, band.end);
    else
        rect.setCoords(band.start, band.position - half, band.end, band.position + half);
    // Under a slant or an arch it ends at the frame, which has the same colour.
    if (context.outline.isRectangular())
        context.canvas.fill(rect, context.profileColor);
    else
        context.canvas.fill(QPolygonF(clipPolygonToRect(context.panes.frame.contour, rect)), context.profileColor);
}

void drawDividerJoints(const DrawingContext& context, const MullionBand& band)
{
    // Without the beads, so a joint is shorter than the filled band is wide.
    const double half = context.metrics().mullionHalfMm * context.scale;
    const auto drawJoint = [&](double end) {
        const bool isUpright = band.direction == SplitDirection::vertical;
        const QLineF joint = isUpright ? QLineF(band.position - half, end, band.position + half, end)
                                       : QLineF(end, band.position - half, end, band.position + half);
        context.canvas.line(joint, context.profileJointColor, jointStroke);
    };
    // An end at the frame gets no line; only ends at other profiles do.
    if (!band.startsAtFrame)
        drawJoint(band.start);
    if (!band.endsAtFrame)
        drawJoint(band.end);
}
