/*
 * Turns the bytes of a data URL into pictures of a wanted size. What looks like SVG is checked for
 * outside references and rendered; all else goes to QImageReader. decodedPicture() and
 * decodePicture() share QPixmapCache under the same names. The drawing functions work on QImage,
 * which other threads may use, while pixmaps and their cache belong to the GUI thread.
 */
#include "ui/display/pictures.h"

#include "ui/theme/colors.h"

#include <QBuffer>
#include <QCryptographicHash>
#include <QImageReader>
#include <QPainter>
#include <QPixmapCache>
#include <QSvgRenderer>
#include <QtConcurrentRun>
#include <QXmlStreamReader>

using namespace Qt::StringLiterals;

QByteArray bytesOfDataUrl(const QString& url)
{
    const qsizetype comma = url.indexOf(u',');
    if (!url.startsWith(u"data:"_s) || comma < 0)
        return {};
    const QByteArray content = url.mid(comma + 1).toUtf8();
    // The percent signs are resolved first, because base64 in a URL may have its "+" written as
    // "%2B".
    if (url.left(comma).endsWith(u";base64"_s))
        return QByteArray::fromBase64(QByteArray::fromPercentEncoding(content));
    return QByteArray::fromPercentEncoding(content);
}

QString pictureKey(const QByteArray& bytes)
{
    return QString::fromLatin1(QCryptographicHash::hash(bytes, QCryptographicHash::Sha1).toHex());
}

// A drawing may name files, style sheets and further drawings, and Qt would open them: with the rights of the person
// who looks at it, and for ever when it is a pipe. So it may refer to its own parts and to pictures that it brings
// along.
static bool isWhollyInside(const QByteArray& svg)
{
    const auto isOwnPart = [](QStringView target) {
        constexpr QStringView mark = u";base64,";
        if (target.isEmpty() || target.startsWith(u'#'))
            return true;
        const qsizetype content = target.indexOf(mark);
        if (!target.startsWith(u"data:image/") || content < 0)
            return false;
        // The format is read from the bytes, not from the declared type: a drawing labelled as a
        // PNG could bring references of its own, which nobody has looked at.
        QByteArray picture = QByteArray::fromBase64(target.sliced(content + mark.size()).toLatin1());
        QBuffer buffer(&picture);
        buffer.open(QIODevice::ReadOnly);
        const QByteArray format = QImageReader::imageFormat(&buffer);
        return !format.isEmpty() && !format.startsWith("svg");
    };
    QXmlStreamReader reader(svg);
    reader.setNamespaceProcessing(false); // as Qt's own reader of drawings has it
    while (!reader.atEnd()) {
        const auto token = reader.readNext();
        if (token == QXmlStreamReader::ProcessingInstruction
            && reader.processingInstructionTarget() == "xml-stylesheet"_L1)
            return false;
        // Prefixes stay in the names, so the ending covers both "href" and "xlink:href".
        if (token == QXmlStreamReader::StartElement)
            for (const QXmlStreamAttribute& attribute : reader.attributes())
                if (attribute.qualifiedName().endsWith(u"href") && !isOwnPart(attribute.value()))
                    return false;
    }
    // The reader stops at the first error, and what follows it has not been checked.
    return !reader.hasError();
}

static bool isSvg(const QByteArray& bytes)
{
    return bytes.left(1024).contains("<svg") || bytes.trimmed().startsWith("<?xml");
}

static bool loadSvg(QSvgRenderer& renderer, const QByteArray& bytes)
{
    // The order matters: loading can already open what the drawing refers to. An empty view box is
    // refused because it gives no proportions to scale by.
    return isWhollyInside(bytes) && renderer.load(bytes) && !renderer.viewBoxF().isEmpty();
}

static QImage drawnSvg(const QByteArray& bytes, QSize box)
{
    QSvgRenderer renderer;
    if (!loadSvg(renderer, bytes))
        return {};
    // A view box of 200x100 becomes 64x32 in a box of 64x64. A very flat one could round to a
    // height of 0, which is no valid image, hence the least size of 1x1.
    const QSize size = renderer.viewBoxF().size().scaled(box, Qt::KeepAspectRatio).toSize().expandedTo({1, 1});
    QImage image(size, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    renderer.render(&painter);
    return image;
}

static QImage readImage(const QByteArray& bytes, QSize box)
{
    QBuffer buffer;
    buffer.setData(bytes);
    QImageReader reader(&buffer);
    // Such a drawing has not passed isWhollyInside(), so it must not be read here.
    if (reader.format().startsWith("svg")) // one that hides, for example packed
        return {};
    reader.setAutoTransform(true);
    // Scaling comes before turning. A photograph stored as 4000x3000 for a box of 300x400 is read
    // at 400x300 and then turned to 300x400.
    if (reader.transformation() & QImageIOHandler::TransformationRotate90) // it lies on its side
        box.transpose();
    if (reader.size().isValid()) // a JPEG is read faster in the size that is needed
        reader.setScaledSize(reader.size().scaled(box, Qt::KeepAspectRatio).expandedTo({1, 1}));
    return reader.read(); // refuses pictures of an absurd size
}

static QImage drawnPicture(const QByteArray& bytes, QSize pixels)
{
    return isSvg(bytes) ? drawnSvg(bytes, pixels) : readImage(bytes, pixels);
}

static QString placeOf(const QString& key, QSize box, qreal pixelRatio)
{
    // The ratio is part of the name, since the same box needs other pixels on a denser screen.
    return u"%1|%2x%3|%4"_s.arg(key).arg(box.width()).arg(box.height()).arg(pixelRatio);
}

static QPixmap keptPicture(const QString& place, const QImage& image, qreal pixelRatio)
{
    QPixmap picture = QPixmap::fromImage(image);
    // With a ratio of 2, 96 pixels count as 48 in layout and painting.
    picture.setDevicePixelRatio(pixelRatio);
    QPixmapCache::insert(place, picture);
    return picture;
}

QPixmap decodedPicture(const QByteArray& bytes, const QString& key, QSize box, qreal pixelRatio)
{
    const QString place = placeOf(key, box, pixelRatio);
    QPixmap picture;
    if (bytes.isEmpty() || QPixmapCache::find(place, &picture))
        return picture;
    return keptPicture(place, drawnPicture(bytes, box * pixelRatio), pixelRatio);
}

// Bytes and key are taken by value: the coroutine goes on after the caller has returned, and the
// caller may replace its own in the meantime.
Task<QPixmap> decodePicture(QByteArray bytes, QString key, QSize box, qreal pixelRatio)
{
    const QString place = placeOf(key, box, pixelRatio);
    QPixmap picture;
    if (bytes.isEmpty() || QPixmapCache::find(place, &picture))
        co_return picture;
    const QImage image = co_await QtConcurrent::run(drawnPicture, bytes, box * pixelRatio);
    co_return image.isNull() ? QPixmap() : keptPicture(place, image, pixelRatio);
}

QImage drawnPart(const QByteArray& bytes, const QRectF& part, QSize pixels)
{
    constexpr QSize mostRead(1920, 1920); // pixels of a photograph; more would only fill the memory
    // The size that the whole would have at this scale. For a part from 0.25 with a width of 0.5
    // in 400 pixels, the whole is 800 wide and starts at -200, so the image catches just that
    // part. The part must not be empty, as its sides are divisors.
    const QSizeF size(pixels.width() / part.width(), pixels.height() / part.height());
    const QRectF whole(QPointF(-part.left() * size.width(), -part.top() * size.height()), size);
    QImage image(pixels, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    if (isSvg(bytes)) {
        QSvgRenderer renderer;
        if (!loadSvg(renderer, bytes))
            return {};
        renderer.render(&painter, whole);
    } else {
        painter.setRenderHint(QPainter::SmoothPixmapTransform);
        // The limit applies to reading only; the result is still stretched over the whole. When
        // reading fails, the image stays transparent.
        painter.drawImage(whole, readImage(bytes, size.toSize().boundedTo(mostRead)));
    }
    return image;
}

QColor pictureSheet(const UiColors& colors)
{
    return colors.isDark ? QColor(0xD0, 0xC8, 0xBC) : QColor(Qt::white);
}
