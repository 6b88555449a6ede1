/*
 * Checks that Canvas paints crisp shapes at any of the tested screen densities. Each painting test
 * draws on a white image, ends the painter and then reads the pixels: a blurred edge, gap or
 * overlap shows up as a colour that should not be there. Texts are only measured and shortened,
 * without an image.
 */
#include "drawing/canvas/canvas.h"

#include <gtest/gtest.h>
#include <QSet>

#include <QImage>

namespace canvas_test {

namespace {

struct Sheet {
    // The sheet is 60 × 40 in painter units whatever the density; at 1.25 the image has 75 × 50
    // pixels. The pixel ratio makes the painter scale its coordinates to match.
    explicit Sheet(double density = 1) : image(QSize(60, 40) * density, QImage::Format_ARGB32_Premultiplied)
    {
        image.setDevicePixelRatio(density);
        image.fill(Qt::white);
    }

    // Walks over real pixels, not painter units, so that a grey one is found at higher densities
    // too.
    QSet<QRgb> colors() const
    {
        QSet<QRgb> found;
        for (int y = 0; y < image.height(); ++y)
            for (int x = 0; x < image.width(); ++x)
                found.insert(image.pixel(x, y));
        return found;
    }

    QImage image;
};

const QSet<QRgb> blackAndWhite{0xFF000000, 0xFFFFFFFF};

} // namespace

class CanvasGrid : public testing::TestWithParam<double> { };

// Whatever lies level or upright has no grey pixel, wherever it stands.
TEST_P(CanvasGrid, straightLinesAreSharp)
{
    // Moves everything by parts of a unit, to the right and up, so that lines cannot be sharp
    // merely by lucky coordinates.
    for (const double shift : {0.0, 0.21, 0.5, 0.77}) {
        Sheet sheet(GetParam());
        {
            // The inner block ends the painter before the pixels are read.
            QPainter painter(&sheet.image);
            painter.translate(shift, -shift);
            const Canvas canvas(painter);
            canvas.line({3.3, 4.4}, {50.1, 4.4}, Qt::black, 0.7);
            canvas.line({7.7, 6}, {7.7, 33.9}, Qt::black, 1.2);
            canvas.outline(QRectF(12.6, 9.1, 20.3, 18.4), Qt::black, 2);
            canvas.fill(QRectF(40.45, 10.45, 3.3, 3.3), Qt::black);
            // A polygon with only level and upright edges has to come out as sharp as a rectangle.
            canvas.outline(QPolygonF{{36, 18.2}, {44.6, 18.2}, {44.6, 30.7}, {36, 30.7}}, Qt::black, 2);
        }
        EXPECT_EQ(sheet.colors(), blackAndWhite) << "shifted by " << shift;
    }
}

INSTANTIATE_TEST_SUITE_P(Densities, CanvasGrid, testing::Values(1.0, 1.25, 1.5, 2.0, 3.0));

TEST(Canvas, areasThatShareAnEdgeMeet)
{
    Sheet sheet;
    {
        QPainter painter(&sheet.image);
        const Canvas canvas(painter);
        // The edges fall at 3.37, 6.74 and so on, and two neighbours must round their common edge
        // alike. The last strip runs from 57.29 to 60.66 and so covers the right border.
        for (double x = 0; x < 60; x += 3.37)
            canvas.fill(QRectF(x, 0, 3.37, 40), QColor(0, 0, 0, 128));
    }
    EXPECT_EQ(sheet.colors().size(), 1); // a gap would be lighter, an overlap darker
}

TEST(Canvas, aRingWithoutRoomIsFull)
{
    Sheet sheet;
    {
        QPainter painter(&sheet.image);
        const Canvas canvas(painter);
        // The hole has a negative size. Turned round, it would reach from 15 to 25 and leave the
        // point (20, 20) white.
        canvas.fillRing(QRectF(10, 10, 20, 20), QRectF(25, 25, -10, -10), Qt::black);
        // A border of 4 has no room inside a width of 1, so it fills the rectangle.
        canvas.outline(QRectF(40, 10, 1, 20), Qt::black, 4);
    }
    EXPECT_EQ(sheet.image.pixel(20, 20), 0xFF000000);
    EXPECT_EQ(sheet.image.pixel(5, 20), 0xFFFFFFFF);
    EXPECT_EQ(sheet.image.pixel(40, 20), 0xFF000000);
}

TEST(Canvas, cutsTextsThatAreTooLong)
{
    const TextStyle style{.size = 12};
    const QString text = QStringLiteral("Стеклопакет энергосберегающий");
    const double width = Canvas::textSize(text, style).width();
    // A text that fits exactly stays whole.
    EXPECT_EQ(Canvas::elided(text, style, width), text);
    const QString cut = Canvas::elided(text, style, width / 2);
    EXPECT_TRUE(cut.endsWith(u'…'));
    EXPECT_LE(Canvas::textSize(cut, style).width(), width / 2);
    // Guards against cutting too much: a lone "…" would also pass the two checks above.
    EXPECT_GT(cut.size(), text.size() / 3);
}

TEST(Canvas, slantedAreasAndTheirEdgesHaveNoSeams)
{
    for (const double density : {1.0, 1.25, 2.0}) {
        QImage image(QSize(300, 400) * density, QImage::Format_RGB32);
        image.setDevicePixelRatio(density);
        image.fill(Qt::white);
        QPainter painter(&image);
        painter.translate(0.3, 0.7);
        const Canvas canvas(painter);
        const QPolygonF slanted({{10, 60}, {290, 10}, {290, 390}, {10, 390}});
        canvas.fill(slanted, Qt::blue);
        canvas.outline(slanted, Qt::black, 8);
        painter.end();
        // Takes painter units and finds the pixel, as `pixelColor` knows nothing of the density.
        const auto at = [&](double x, double y) { return image.pixelColor(int(x * density), int(y * density)); };
        // Follows one column inside the area and one along its left edge. ASSERT stops at the
        // first bad pixel, where EXPECT could report hundreds.
        for (int y = 70; y < 380; ++y) {
            ASSERT_EQ(at(150, y), QColor(Qt::blue)) << density << ' ' << y;
            ASSERT_EQ(at(10, y), QColor(Qt::black)) << density << ' ' << y;
        }
        // The upper edge falls from y = 60 to y = 10 across the width, so at x = 150 it passes y =
        // 35. Ten units higher lies outside the border of 8.
        EXPECT_EQ(at(150, 35), QColor(Qt::black));
        EXPECT_EQ(at(150, 25), QColor(Qt::white));
    }
}

} // namespace canvas_test
