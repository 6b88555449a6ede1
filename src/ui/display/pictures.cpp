#include "ui/display/pictures.h"

#include <QBuffer>
#include <QImageReader>
#include <QPainter>
#include <QPixmapCache>
#include <QSvgRenderer>

using namespace Qt::StringLiterals;

QByteArray bytesOfDataUrl(const QString& url)
{
    const qsizetype comma = url.indexOf(u',');
    if (!url.startsWith(u"data:"_s) || comma < 0)
        return {};
    const QByteArray content = url.mid(comma + 1).toUtf8();
    if (url.left(comma).endsWith(u";base64"_s))
        return QByteArray::fromBase64(QByteArray::fromPercentEncoding(content));
    return QByteArray::fromPercentEncoding(content);
}

static QImage drawnSvg(const QByteArray& bytes, QSize box, Qt::AspectRatioMode mode)
{
    QSvgRenderer renderer;
    if (!renderer.load(bytes) || renderer.viewBoxF().isEmpty())
        return {};
    const QSize size = renderer.viewBoxF().size().scaled(box, mode).toSize().expandedTo({1, 1});
    QImage image(size, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    renderer.render(&painter);
    return image;
}

static QImage readImage(const QByteArray& bytes, QSize box, Qt::AspectRatioMode mode)
{
    QBuffer buffer;
    buffer.setData(bytes);
    QImageReader reader(&buffer);
    reader.setAutoTransform(true);
    const bool isOnItsSide = reader.transformation() & QImageIOHandler::TransformationRotate90;
    if (reader.size().isValid()) // a JPEG is read faster in the size that is needed
        reader.setScaledSize(reader.size().scaled(isOnItsSide ? box.transposed() : box, mode).expandedTo({1, 1}));
    return reader.read(); // refuses pictures of an absurd size
}

QPixmap decodedPicture(const QByteArray& bytes, const QString& key, QSize box, bool fillsBox, qreal pixelRatio)
{
    const QString place = u"%1|%2x%3|%4|%5"_s.arg(key).arg(box.width()).arg(box.height()).arg(fillsBox).arg(pixelRatio);
    QPixmap picture;
    if (bytes.isEmpty() || QPixmapCache::find(place, &picture))
        return picture;
    const auto mode = fillsBox ? Qt::KeepAspectRatioByExpanding : Qt::KeepAspectRatio;
    const bool isSvg = bytes.left(1024).contains("<svg") || bytes.trimmed().startsWith("<?xml");
    picture = QPixmap::fromImage((isSvg ? drawnSvg : readImage)(bytes, box * pixelRatio, mode));
    picture.setDevicePixelRatio(pixelRatio);
    QPixmapCache::insert(place, picture);
    return picture;
}
