#include "drawing/glazing_bars/glazing_bar_marks.h"
#include "drawing/glazing_bars/glazing_bar_overlay.h"

#include <gtest/gtest.h>

#include <QImage>
#include <QPainter>

#include <cmath>

namespace glazing_bar_painters_test {

using namespace Qt::StringLiterals;

namespace {

template <typename Paint> QImage painted(Paint paint)
{
    QImage image(40, 40, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    paint(painter);
    return image;
}

bool isEmpty(const QImage& image)
{
    QImage nothing(image.size(), image.format());
    nothing.fill(Qt::transparent);
    return image == nothing;
}

} // namespace

TEST(GlazingBarPainters, repaintWhatChanged)
{
    const GuideLinesPainter guides{10, 20, Qt::green, Qt::yellow};
    EXPECT_FALSE(guides.shouldRepaint(guides));
    EXPECT_TRUE(guides.shouldRepaint({10, 21, Qt::green, Qt::yellow}));
    const GuideLinesPainter unknown{NAN, 20, Qt::green, Qt::yellow};
    EXPECT_TRUE(unknown.shouldRepaint(unknown));

    GlazingBarCanvasOverlayPainter overlay{.accentColor = Qt::blue, .highlightedPanes = {u"a"_s}};
    GlazingBarCanvasOverlayPainter next = overlay;
    EXPECT_FALSE(next.shouldRepaint(overlay));
    next.highlightedPanes = {u"a"_s}; // built anew
    EXPECT_TRUE(next.shouldRepaint(overlay));
}

TEST(GlazingBarPainters, guidesStayInsideOfTheSketch)
{
    const QImage image = painted([](QPainter& painter) {
        GuideLinesPainter{500, -5, Qt::green, Qt::red}.paint(painter, {40, 40});
    });
    EXPECT_GT(image.pixelColor(2, 39).green(), 0);
    EXPECT_GT(image.pixelColor(2, 1).red(), 0);
}

TEST(GlazingBarPainters, paneKeysAreNotMistaken)
{
    GlazingBarCanvasOverlayPainter overlay{
        .panes = {{u"item"_s, u"section:A"_s, {5, 5, 20, 20}}}, .accentColor = Qt::blue};
    const auto paint = [&](QPainter& painter) { overlay.paint(painter); };
    overlay.highlightedPanes = {u"item-section:A"_s};
    EXPECT_TRUE(isEmpty(painted(paint)));
    overlay.highlightedPanes = {joinWithNul(u"item"_s, u"section:A"_s)};
    EXPECT_FALSE(isEmpty(painted(paint)));
}

TEST(GlazingBarPainters, pictogramsNeedRoom)
{
    const GlazingBarTemplatePictogram pictogram{{}, Qt::blue, Qt::black, Qt::white};
    EXPECT_TRUE(isEmpty(painted([&](QPainter& painter) { pictogram.paint(painter, {9, 30}); })));
    EXPECT_FALSE(isEmpty(painted([&](QPainter& painter) { pictogram.paint(painter, {30, 30}); })));
}

} // namespace glazing_bar_painters_test
