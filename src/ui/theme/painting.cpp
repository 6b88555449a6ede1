/*
 * Draws the rounded boxes, focus rings and single lines of text that other drawing code builds on.
 * drawBox reduces its colours and edge width to a BoxLook and then picks one of two ways:
 * drawWideBox puts a box together from cached corner pictures and plain fills, drawRoundedBox
 * draws the whole shape smoothed. drawWideBox also uses drawRoundedBox to make its corner
 * pictures. That cache outlives the calls, so whatever changes the look of a corner has to be part
 * of BoxLook.
 */
#include "ui/theme/painting.h"

#include "ui/theme/colors.h"

#include <QCache>
#include <QPainter>

#include <cmath>

QColor faded(QColor color, qreal share)
{
    // The share multiplies the alpha the colour already has: a half transparent colour faded by
    // 0.38 ends at 0.19.
    color.setAlphaF(float(color.alphaF() * share));
    return color;
}

// The key of the corner cache. A part that is left out has the colour 0, so an invalid colour and
// a fully transparent one share a picture.
struct BoxLook {
    QRgb filling, edge;
    qreal radius, edgeWidth, pixels;
    bool operator==(const BoxLook&) const = default;
};

static size_t qHash(const BoxLook& look, size_t seed = 0)
{
    return qHashMulti(seed, look.filling, look.edge, look.radius, look.edgeWidth, look.pixels);
}

static void drawRoundedBox(QPainter& painter, const QRectF& place, const BoxLook& look)
{
    // A pen is centred on its path, so the path moves in by half the edge to keep the stroke
    // inside the place, and the radius shrinks by as much.
    const qreal inset = look.edgeWidth / 2;
    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(look.edgeWidth > 0 ? QPen(QColor::fromRgba(look.edge), look.edgeWidth) : QPen(Qt::NoPen));
    painter.setBrush(qAlpha(look.filling) ? QBrush(QColor::fromRgba(look.filling)) : QBrush(Qt::NoBrush));
    painter.drawRoundedRect(place.adjusted(inset, inset, -inset, -inset), look.radius - inset, look.radius - inset);
    painter.restore();
}

// Smoothing the long edges of a box costs more than all the rest of a card. They are straight, so only the corners
// are drawn as such, once for each look, and the rest is filled.
static void drawWideBox(QPainter& painter, const QRect& place, const BoxLook& look)
{
    static QCache<BoxLook, QImage> corners(200);
    // One pixel more than the radius holds the whole curve: a radius of 8 gives a corner of 9 and
    // a picture of 18 by 18.
    const int corner = int(std::ceil(look.radius)) + 1, side = 2 * corner;
    const QImage* picture = corners.object(look);
    if (!picture) {
        auto* made = new QImage(QSize(side, side) * look.pixels, QImage::Format_ARGB32_Premultiplied);
        made->setDevicePixelRatio(look.pixels);
        made->fill(Qt::transparent);
        QPainter inside(made);
        drawRoundedBox(inside, QRectF(0, 0, side, side), look);
        inside.end();
        // The cache owns the picture from here on. Each costs 1 of the 200, so the one just put in
        // stays valid for this call.
        corners.insert(look, made);
        picture = made;
    }
    // The source is measured in the picture's own pixels, the target in logical ones: at a ratio
    // of 2 a corner of 9 reads 18.
    const qreal part = corner * look.pixels;
    const int right = place.right() + 1 - corner, bottom = place.bottom() + 1 - corner;
    for (const auto& [x, fromX] : {std::pair(place.left(), 0.0), std::pair(right, part)})
        for (const auto& [y, fromY] : {std::pair(place.top(), 0.0), std::pair(bottom, part)})
            painter.drawImage(QRectF(x, y, corner, corner), *picture, QRectF(fromX, fromY, part, part));

    const QColor filling = QColor::fromRgba(look.filling), edge = QColor::fromRgba(look.edge);
    const QRectF whole(place);
    const qreal line = look.edgeWidth;
    // The three fills and the corners touch but do not overlap; a translucent filling would look
    // denser wherever it was painted twice.
    if (qAlpha(look.filling)) {
        painter.fillRect(whole.adjusted(corner, line, -corner, -line), filling);
        painter.fillRect(
            QRectF(whole.left() + line, whole.top() + corner, corner - line, whole.height() - side), filling);
        painter.fillRect(QRectF(right, whole.top() + corner, corner - line, whole.height() - side), filling);
    }
    if (line <= 0)
        return;
    painter.fillRect(QRectF(whole.left() + corner, whole.top(), whole.width() - side, line), edge);
    painter.fillRect(QRectF(whole.left() + corner, whole.bottom() - line, whole.width() - side, line), edge);
    painter.fillRect(QRectF(whole.left(), whole.top() + corner, line, whole.height() - side), edge);
    painter.fillRect(QRectF(whole.right() - line, whole.top() + corner, line, whole.height() - side), edge);
}

void drawBox(
    QPainter& painter, const QRectF& place, qreal radius, const QColor& filling, const QColor& edge, qreal edgeWidth)
{
    const qreal pixels = painter.device()->devicePixelRatioF();
    const bool hasEdge = edge.isValid() && edge.alpha() > 0, hasFilling = filling.isValid() && filling.alpha() > 0;
    if (!hasEdge && !hasFilling)
        return;
    // The edge is cut down to whole device pixels, but not below one: 1.5 stays 1.5 at a ratio of
    // 2, becomes 1 at a ratio of 1 and 0.8 at 1.25.
    const BoxLook look{hasFilling ? filling.rgba() : 0, hasEdge ? edge.rgba() : 0, radius,
        hasEdge ? std::max(1.0, std::floor(edgeWidth * pixels)) / pixels : 0, pixels};
    const QRect whole = place.toRect();
    // Both corners and two pixels between them: a radius of 8 needs 20, of which the corners take
    // 18.
    const int least = 2 * int(std::ceil(radius)) + 4;
    const bool isWide = whole.width() >= least && whole.height() >= least;
    // Corner pictures are made for an unscaled, upright box on whole coordinates; a painter that
    // scales or turns, or a place between pixels, goes the slower way.
    const bool isOnPixels = whole == place && painter.transform().type() <= QTransform::TxTranslate;
    if (isWide && isOnPixels && pixels == std::floor(pixels))
        drawWideBox(painter, whole, look);
    else
        drawRoundedBox(painter, place, look);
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
    const qreal rest = std::max(0.0, place.width() - width);
    const qreal left = side & Qt::AlignRight ? rest : side & Qt::AlignHCenter ? rest / 2 : 0;
    // The baseline lies half a capital's height below the centre, on a whole number: a centre of
    // 18 and capitals 10 high give 23.
    painter.drawText(QPointF(place.left() + left, std::round(place.center().y() + metrics.capHeight() / 2)), line);
}

void drawFocusRing(QPainter& painter, const QRectF& place, qreal radius, const UiColors& colors)
{
    // Drawn first, this ring reaches from 1 to 4 inside the edge. The accent then covers 0 to 2,
    // which leaves a strip of surface from 2 to 4.
    drawBox(painter, place.adjusted(1, 1, -1, -1), radius - 1, {}, colors.surface, 3);
    drawBox(painter, place, radius, {}, colors.accent, 2);
}
