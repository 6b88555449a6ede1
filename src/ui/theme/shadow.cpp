/*
 * Paints a soft shadow from one small picture cut into nine parts. shadowPicture computes it for a
 * whole radius and blur and keeps it in QPixmapCache; drawShadow lays the corners, sides and
 * middle out around the box. Size, offset and strength are applied while painting and are not in
 * the key, so boxes of different sizes share a picture.
 */
#include "ui/theme/shadow.h"

#include <QPainter>
#include <QPixmapCache>

#include <cmath>

using namespace Qt::StringLiterals;

// How dark a blurred rounded box is at a point `distance` outside its edge: a smooth fall from 1 to 0.
static qreal darkness(qreal distance, int blur)
{
    const qreal at = std::clamp((distance + blur / 2.0) / blur, 0.0, 1.0);
    return (1 - at) * (1 - at) * (1 + 2 * at);
}

// The shadow of a box whose straight parts are one pixel long; the rest is stretched.
static QPixmap shadowPicture(int radius, int blur)
{
    const QString key = u"shadow|%1|%2"_s.arg(radius).arg(blur);
    QPixmap picture;
    // QPixmapCache drops pictures when it reaches its limit, so a miss can come at any time and
    // the picture is computed again.
    if (QPixmapCache::find(key, &picture))
        return picture;
    const int corner = radius + blur;
    const int size = 2 * corner + 1;
    QImage image(size, size, QImage::Format_ARGB32_Premultiplied);
    for (int y = 0; y < size; ++y) {
        auto* line = reinterpret_cast<QRgb*>(image.scanLine(y));
        for (int x = 0; x < size; ++x) {
            // The middle pixel is the straight part and counts as distance 0, so half a pixel is
            // taken off on either side of it.
            const qreal dx = std::max(0.0, std::abs(x - corner) - 0.5);
            const qreal dy = std::max(0.0, std::abs(y - corner) - 0.5);
            // With a radius of 8 and a blur of 24 the picture is full up to 8 from the middle,
            // half dark at 20 and empty at 32. The margin of blur / 2 in drawShadow puts the half
            // dark line on the box's edge.
            line[x] = qRgba(0, 0, 0, qRound(255 * darkness(std::hypot(dx, dy) - radius - blur / 2.0, blur)));
        }
    }
    picture = QPixmap::fromImage(image);
    QPixmapCache::insert(key, picture);
    return picture;
}

void drawShadow(QPainter& painter, const QRectF& box, qreal radius, int blur, int down, qreal strength)
{
    const QPixmap picture = shadowPicture(qRound(radius), blur);
    const qreal corner = (picture.width() - 1) / 2.0;
    const QRectF area = box.adjusted(-blur / 2.0, -blur / 2.0, blur / 2.0, blur / 2.0).translated(0, down);
    // Where the area is too small for two corners they are squeezed to half of it, so that
    // opposite parts do not cross.
    const qreal edge = std::min({corner, area.width() / 2, area.height() / 2});
    const qreal xs[] = {area.left(), area.left() + edge, area.right() - edge, area.right()};
    const qreal ys[] = {area.top(), area.top() + edge, area.bottom() - edge, area.bottom()};
    const qreal from[] = {0, corner, corner + 1, 2 * corner + 1};
    painter.save();
    painter.setOpacity(painter.opacity() * strength);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            painter.drawPixmap(QRectF(QPointF(xs[column], ys[row]), QPointF(xs[column + 1], ys[row + 1])), picture,
                QRectF(QPointF(from[column], from[row]), QPointF(from[column + 1], from[row + 1])));
        }
    }
    painter.restore();
}
