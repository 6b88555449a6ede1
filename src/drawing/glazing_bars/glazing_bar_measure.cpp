/*
 * Paints the dimensions of a member and, over them, the points that the measure tool has caught.
 * Lines, extensions and label boxes arrive finished in canvas coordinates; only the labels of the
 * points are measured here. paint hands each dimension to drawDimension, then draws the first
 * point and last the hovered one, so that the latter lies on top. shouldRepaint has to name every
 * field that paint reads.
 */
#include "drawing/glazing_bars/glazing_bar_measure.h"

#include "drawing/canvas/canvas.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

constexpr QColor firstPointColor(0x16, 0xA3, 0x4A);
constexpr QColor hoveredPointColor(0xF5, 0x9E, 0x0B);

// Guards the divisions by length below. A default QLineF has both ends at 0,0 and so counts as no
// line.
bool hasLength(const QLineF& line)
{
    return line.length() > 0.01;
}

// Leaves its pen and brush set on the painter, so direct painter calls that follow must set their
// own.
void fillRounded(const Canvas& canvas, const QRectF& rect, const QColor& fill, const QPen& pen)
{
    canvas.painter().setPen(pen);
    canvas.painter().setBrush(fill);
    canvas.painter().drawRoundedRect(rect, 5, 5);
}

// Starts a little off the measured point and runs past the dimension line.
void drawExtensionLine(const Canvas& canvas, const QLineF& line, const QColor& color, double width)
{
    if (!hasLength(line))
        return;
    const double length = line.length();
    // The gap at the start is 4, or a third of a line shorter than 12, and the overrun is 5. A
    // line of 20 is drawn from 0.2 to 1.25 of its length.
    canvas.line(
        line.pointAt(std::min(length / 3, 4.0) / length), line.pointAt(1 + 5 / length), color, width, Qt::RoundCap);
}

void drawArrowhead(const Canvas& canvas, const QLineF& fromTip, const QColor& color, double width)
{
    if (!hasLength(fromTip))
        return;
    const QPointF tip = fromTip.p1();
    const QPointF along = (fromTip.p2() - tip) / fromTip.length();
    // A quarter turn of the unit vector, so the same offsets fit a line of any direction. For a
    // line to the right, along is 1,0 and across is 0,1.
    const QPointF across(-along.y(), along.x());
    canvas.line(tip - 4 * (along + across), tip + 4 * (along + across), color, width, Qt::RoundCap);
    canvas.fill(QPolygonF{tip, tip + 9 * along + 3.5 * across, tip + 9 * along - 3.5 * across}, color);
}

void drawPointLabel(const Canvas& canvas, QPointF topLeft, const QString& label, const QColor& color)
{
    const TextStyle style{.size = 11, .weight = 600, .color = Qt::white};
    // Shortened before it is measured, so that the box fits the text that is drawn.
    const QString text = Canvas::elided(label, style, 220);
    const QSizeF size = Canvas::textSize(text, style);
    fillRounded(canvas, QRectF(topLeft, size + QSizeF(12, 7)), color, Qt::NoPen);
    canvas.text(topLeft + QPointF(6, 3.5), text, style);
}

void drawMeasurePoint(const Canvas& canvas, const GlazingBarSnapMark& mark, const QColor& color, const QString& label)
{
    QPainter& painter = canvas.painter();
    if (hasLength(mark.highlight)) {
        canvas.line(mark.highlight, color, 3, Qt::RoundCap);
    } else {
        painter.setPen(QPen(color, 3));
        painter.setBrush(Qt::NoBrush);
        painter.drawEllipse(mark.point, 7, 7);
    }
    // The pen of the ring would otherwise widen the dot.
    painter.setPen(Qt::NoPen);
    painter.setBrush(color);
    painter.drawEllipse(mark.point, 4.5, 4.5);
    drawPointLabel(canvas, mark.point + QPointF(10, -28), label, color);
}

void drawDimension(const Canvas& canvas, const GlazingBarMeasurementDrawing& dimension, const QColor& color,
    const GlazingBarMeasurePainter& colors)
{
    const bool isSelected = dimension.measurement.id == colors.selectedMeasurementId;
    const double width = isSelected ? 2.4 : 1.5;
    drawExtensionLine(canvas, dimension.firstExtension, color, width);
    drawExtensionLine(canvas, dimension.secondExtension, color, width);
    canvas.line(dimension.line, color, width, Qt::RoundCap);
    drawArrowhead(canvas, dimension.line, color, width);
    // The reversed line puts its first point at the other end, because drawArrowhead takes p1 as
    // the tip.
    drawArrowhead(canvas, QLineF(dimension.line.p2(), dimension.line.p1()), color, width);

    // Comes after the line and arrowheads so that the box lies over them.
    fillRounded(canvas, dimension.labelRect, colors.labelFillColor, QPen(color, isSelected ? 2 : 1));
    const TextStyle style{.size = 12, .weight = 700, .color = colors.labelTextColor};
    if (dimension.measurement.orientation == SprossMeasurementOrientation::vertical)
        canvas.upwardText(dimension.labelRect.center(), dimension.label, style);
    else
        canvas.centeredText(dimension.labelRect.center(), dimension.label, style);
}

} // namespace

void GlazingBarMeasurePainter::paint(QPainter& painter) const
{
    const Canvas canvas(painter);
    for (const GlazingBarMeasurementDrawing& dimension : dimensions)
        drawDimension(canvas, dimension, dimension.measurement.pinned ? pinnedColor : temporaryColor, *this);
    if (firstPoint)
        drawMeasurePoint(canvas, *firstPoint, firstPointColor, u"Первая точка · "_s + firstPoint->label);
    if (hoveredPoint)
        drawMeasurePoint(canvas, *hoveredPoint, hoveredPointColor, hoveredPoint->label);
}

bool GlazingBarMeasurePainter::shouldRepaint(const GlazingBarMeasurePainter& shown) const
{
    // isSharedWith asks whether both lists hold the same data, not whether their elements are
    // equal: a list built anew with equal dimensions causes a repaint.
    return !dimensions.isSharedWith(shown.dimensions) || firstPoint != shown.firstPoint
        || hoveredPoint != shown.hoveredPoint || selectedMeasurementId != shown.selectedMeasurementId
        || pinnedColor != shown.pinnedColor || temporaryColor != shown.temporaryColor
        || labelFillColor != shown.labelFillColor || labelTextColor != shown.labelTextColor;
}
