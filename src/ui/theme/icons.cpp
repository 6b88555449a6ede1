/*
 * Draws pictograms as text in the symbol font, either straight onto a painter or into a cached
 * pixmap. That font must have been loaded before.
 */
#include "ui/theme/icons.h"

#include <QFont>
#include <QPainter>
#include <QPixmapCache>

using namespace Qt::StringLiterals;

void drawIcon(QPainter& painter, const QRectF& place, const QString& name, const QColor& color)
{
    QFont font(u"Rivton Symbols"_s);
    // The shorter side sets the size, so the glyph is not stretched in an oblong place.
    font.setPixelSize(qRound(std::min(place.width(), place.height())));
    font.setHintingPreference(QFont::PreferNoHinting);
    painter.save();
    painter.setFont(font);
    painter.setPen(color);
    painter.drawText(place, Qt::AlignCenter | Qt::TextDontClip, name); // the font turns each name into one glyph
    painter.restore();
}

QPixmap appIcon(const QString& name, const QColor& color, int size, qreal pixelRatio)
{
    // Everything that changes the picture belongs in the key, the colour's alpha included.
    const QString key = u"%1|%2|%3|%4"_s.arg(name, color.name(QColor::HexArgb)).arg(size).arg(pixelRatio);
    QPixmap picture;
    if (QPixmapCache::find(key, &picture))
        return picture;
    // Size 24 at a ratio of 2 makes 48 by 48 pixels, still drawn in 24 units.
    picture = QPixmap(QSize(size, size) * pixelRatio);
    picture.setDevicePixelRatio(pixelRatio);
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    drawIcon(painter, QRectF(0, 0, size, size), name, color);
    // Painting has to end before the picture is shared with the cache.
    painter.end();
    QPixmapCache::insert(key, picture);
    return picture;
}
