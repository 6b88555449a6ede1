#include "ui/display/pictures.h"

#include <gtest/gtest.h>
#include <QBuffer>
#include <QTemporaryDir>

namespace pictures_test {

using namespace Qt::StringLiterals;

static QByteArray redPng()
{
    QImage red(20, 20, QImage::Format_RGB32);
    red.fill(Qt::red);
    QByteArray bytes;
    QBuffer buffer(&bytes);
    buffer.open(QIODevice::WriteOnly);
    red.save(&buffer, "PNG");
    return bytes;
}

static QByteArray svg(const QByteArray& content, const QByteArray& before = {})
{
    return before
        + "<svg xmlns='http://www.w3.org/2000/svg' xmlns:xlink='http://www.w3.org/1999/xlink' viewBox='0 0 20 20'>"
        + content + "</svg>";
}

// A drawing from the server must not show, or wait for, what lies on the computer of the one who looks at it.
TEST(Pictures, aDrawingOpensNoFiles)
{
    const QTemporaryDir folder;
    const QByteArray path = folder.filePath(u"secret.png"_s).toUtf8();
    QFile file(QString::fromUtf8(path));
    ASSERT_TRUE(file.open(QIODevice::WriteOnly));
    file.write(redPng());
    file.close();
    const auto image = [](const QByteArray& target) {
        return "<image width='20' height='20' xlink:href='" + target + "'/>";
    };
    const QByteArray inner = svg(image(path));
    const struct {
        const char* what;
        QByteArray bytes;
        bool isShown;
    } cases[] = {
        {"a picture that it brings along", svg(image("data:image/png;base64," + redPng().toBase64())), true},
        {"its own part",
            svg("<defs><rect id='r' width='20' height='20' fill='red'/></defs><use xlink:href='#r'/>",
                "<?xml version='1.0' encoding='UTF-8'?>"),
            true},
        {"a file", svg(image(path)), false},
        {"an address of a file", svg(image("file://" + path)), false},
        {"a file named by an entity", svg(image("&e;"), "<!DOCTYPE svg [<!ENTITY e '" + path + "'>]>"), false},
        {"a drawing in the drawing", svg(image("data:image/svg+xml;base64," + inner.toBase64())), false},
        {"the same under another name", svg(image("data:image/png;base64," + inner.toBase64())), false},
        {"a style sheet",
            svg("<rect width='20' height='20' fill='red'/>",
                "<?xml version='1.0'?><?xml-stylesheet type=\"text/css\" href=\"" + path + "\"?>"),
            false},
        {"behind a long comment", "<!--" + QByteArray(2000, ' ') + "-->" + inner, false},
    };
    for (const auto& [what, bytes, isShown] : cases) {
        const QImage shown = decodedPicture(bytes, QString::fromUtf8(what), {20, 20}, false, 1).toImage();
        EXPECT_EQ(!shown.isNull() && shown.pixelColor(10, 10) == QColor(Qt::red), isShown) << what;
    }
}

} // namespace pictures_test
