#include "ui/display/pictures.h"

#include <QBuffer>
#include <QImageReader>
#include <QPainter>
#include <QPixmapCache>
#include <QSvgRenderer>
#include <QXmlStreamReader>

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
        if (token == QXmlStreamReader::StartElement)
            for (const QXmlStreamAttribute& attribute : reader.attributes())
                if (attribute.qualifiedName().endsWith(u"href") && !isOwnPart(attribute.value()))
                    return false;
    }
    return !reader.hasError();
}

static QImage drawnSvg(const QByteArray& bytes, QSize box, Qt::AspectRatioMode mode)
{
    QSvgRenderer renderer;
    if (!isWhollyInside(bytes) || !renderer.load(bytes) || renderer.viewBoxF().isEmpty())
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
    if (reader.format().startsWith("svg")) // one that hides, for example packed
        return {};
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
