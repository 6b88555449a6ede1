/*
 * Checks how pictures are decoded and viewed, judging by the colour of single pixels.
 * decodedPicture() gets drawings that try to reach a file on the disk, drawnPart() cuts a piece
 * out of a drawing, and PictureViewer is zoomed with the wheel and reset by a key. The drawings
 * are put together by svg(), and red marks what was drawn.
 */
#include "tests/support/test_window.h"
#include "tests/support/wait_for.h"
#include "ui/display/picture_viewer.h"
#include "ui/display/pictures.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QBuffer>
#include <QTemporaryDir>
#include <QTest>
#include <QWheelEvent>

namespace pictures_test {

using namespace Qt::StringLiterals;

// The buffer writes straight into bytes, so the encoded picture needs no file.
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

// What is passed as before stands ahead of the root element, which is where a declaration, a
// document type or a comment has to go.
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
    // The file on the disk is as red as the picture that may be shown, so a red pixel in a
    // forbidden case means that the file was read.
    const QByteArray path = folder.filePath(u"secret.png"_s).toUtf8();
    QFile file(QString::fromUtf8(path));
    ASSERT_TRUE(file.open(QIODevice::WriteOnly));
    file.write(redPng());
    file.close();
    const auto image = [](const QByteArray& target) {
        return "<image width='20' height='20' xlink:href='" + target + "'/>";
    };
    // A drawing that refers to the file, to be packed into another one: the ban must also hold one
    // level down and under a wrong media type.
    const QByteArray inner = svg(image(path));
    // In the case with the style sheet the red rectangle lies in the drawing itself, so it counts
    // as not shown only if the whole drawing is refused.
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
        // A refused drawing may give an empty image or one without the red, and both count as not
        // shown. The pixel is the middle of the 20 by 20 image.
        const QImage shown = decodedPicture(bytes, QString::fromUtf8(what), {20, 20}, 1).toImage();
        EXPECT_EQ(!shown.isNull() && shown.pixelColor(10, 10) == QColor(Qt::red), isShown) << what;
    }
}

// The left half is red, the right half blue.
static QByteArray twoColours()
{
    return svg("<rect width='10' height='20' fill='red'/><rect x='10' width='10' height='20' fill='blue'/>");
}

TEST(Pictures, aPartFillsTheImage)
{
    // The part goes from 0.4 to 0.8 of the width, that is from 8 to 16 of 20. The colours meet at
    // 10, a quarter of the way, so at pixel 20 of 80: 10 is still red and 30 is blue.
    const QImage right = drawnPart(twoColours(), {0.4, 0.5, 0.4, 0.4}, {80, 80});
    EXPECT_EQ(right.pixelColor(10, 40), QColor(Qt::red));
    EXPECT_EQ(right.pixelColor(30, 40), QColor(Qt::blue));
    // A drawing that cannot be parsed gives a null image.
    EXPECT_TRUE(drawnPart("<svg", {0, 0, 1, 1}, {80, 80}).isNull());
}

// What lies under the pointer stays there.
TEST(PictureViewer, zoomsWhereThePointerIs)
{
    auto* viewer = new PictureViewer(u"data:image/svg+xml;base64,"_s + QString::fromLatin1(twoColours().toBase64()));
    TestWindow window(viewer, {800, 600});
    const auto colourAt = [&](QPoint place) { return viewer->grab().toImage().pixelColor(place); };
    // The picture stands in the middle of the 800 wide window, so its colours meet at 400.
    const QPoint edge(400, 300), besideIt(440, 300), pointer(520, 300);
    // The picture need not be there at once, so the test waits for its blue half before it turns
    // the wheel.
    ASSERT_TRUE(waitFor([&] { return colourAt(besideIt) == QColor(Qt::blue); }));
    // A turn of 480 is four notches of 120 and doubles the size. The edge lies 120 left of the
    // pointer and so moves to 240 left of it, from 400 to 280, between the two places looked at
    // below.
    QWheelEvent turn(
        pointer, viewer->mapToGlobal(pointer), {}, {0, 480}, Qt::NoButton, Qt::NoModifier, Qt::NoScrollPhase, false);
    QApplication::sendEvent(viewer, &turn);
    EXPECT_DOUBLE_EQ(viewer->zoom(), 2);
    for (const bool isSharp : {false, true}) { // stretched at first, then drawn anew
        if (isSharp)
            QTest::qWait(300);
        EXPECT_EQ(colourAt({270, 300}), QColor(Qt::red));
        EXPECT_EQ(colourAt({290, 300}), QColor(Qt::blue));
    }
    // The key 0 goes back to the first size, and the edge to the middle.
    QTest::keyClick(viewer, Qt::Key_0);
    EXPECT_DOUBLE_EQ(viewer->zoom(), 1);
    EXPECT_EQ(colourAt(besideIt), QColor(Qt::blue));
    EXPECT_EQ(colourAt(edge - QPoint(40, 0)), QColor(Qt::red));
}

} // namespace pictures_test
