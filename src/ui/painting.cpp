/*
 * Draws rounded boxes, single lines of text and focus rings with a painter that the caller has
 * already set up. A focus ring is two boxes laid over each other. Drawing a box leaves the
 * painter's state as it was, while a line of text takes the font and pen that are set at that
 * moment.
 */
#include "ui/painting.h"

#include "ui/colors.h"

#include <QPainter>
#include <QPainterPath>

#include <cmath>

QColor faded(QColor color, qreal share)
{
    color.setAlphaF(float(color.alphaF() * share));
    return color;
}

void drawBox(
    QPainter& painter, const QRectF& place, qreal radius, const QColor& filling, const QColor& edge, qreal edgeWidth)
{
    const qreal pixels = painter.device()->devicePixelRatioF();
    // The edge is cut down to whole device pixels, but never below one: 1 unit at a ratio of 1.5
    // gives floor(1.5) = 1 pixel, which is 0.67 units.
    const qreal width = std::max(1.0, std::floor(edgeWidth * pixels)) / pixels;
    const bool hasEdge = edge.isValid() && edge.alpha() > 0;
    // A pen is centred on its path, so the path moves in by half the edge to keep all of it inside
    // the place.
    const qreal inset = hasEdge ? width / 2 : 0;
    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(hasEdge ? QPen(edge, width) : QPen(Qt::NoPen));
    painter.setBrush(filling.isValid() ? QBrush(filling) : QBrush(Qt::NoBrush));
    painter.drawRoundedRect(place.adjusted(inset, inset, -inset, -inset), radius - inset, radius - inset);
    painter.restore();
}

void drawLine(QPainter& painter, const QRectF& place, const QString& text, Qt::Alignment side)
{
    const QFontMetricsF metrics(painter.font());
    QString line = text;
    qreal width = metrics.horizontalAdvance(text);
    constexpr qreal tolerance = 0.5; // widths were rounded on the way here
    if (width > place.width() + tolerance) {
        line = metrics.elidedText(text, Qt::ElideRight, place.width());
        width = metrics.horizontalAdvance(line);
    }
    // Text let through by the tolerance may be slightly wider than the place; without the lower
    // bound of zero it would start left of it.
    const qreal rest = std::max(0.0, place.width() - width);
    const qreal left = side & Qt::AlignRight ? rest : side & Qt::AlignHCenter ? rest / 2 : 0;
    // The point is the baseline: half a capital's height below the centre, so that capitals stand
    // in the middle.
    painter.drawText(QPointF(place.left() + left, std::round(place.center().y() + metrics.capHeight() / 2)), line);
}

void drawFocusRing(QPainter& painter, const QRectF& place, qreal radius, const UiColors& colors)
{
    // The order matters: this ring covers 1 to 4 units from the edge, the accent then 0 to 2 on
    // top, which leaves 2 units of surface colour inside the accent.
    drawBox(painter, place.adjusted(1, 1, -1, -1), radius - 1, {}, colors.surface, 3);
    drawBox(painter, place, radius, {}, colors.accent, 2);
}
