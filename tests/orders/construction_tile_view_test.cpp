#include "orders/positions/construction_tile_view.h"

#include <QImage>
#include <QPainter>

#include <gtest/gtest.h>

namespace construction_tile_view_test {

namespace {

// What is not transparent any more, within a pixel or two: strokes lie on the edges.
QRect paintedBy(const ConstructionTileView& tile)
{
    QImage image(300, 300, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    tile.paint(painter);
    painter.end();
    QRect painted;
    for (int y = 0; y < image.height(); ++y)
        for (int x = 0; x < image.width(); ++x)
            if (qAlpha(image.pixel(x, y)) > 0)
                painted |= QRect(x, y, 1, 1);
    return painted;
}

} // namespace

TEST(ConstructionTileView, onlyExtendersMakeADrawingSmaller)
{
    AdditionalProfiles extenders;
    extenders.items = {{.side = AdditionalProfileSide::left, .widthMmSnapshot = 200},
        {.side = AdditionalProfileSide::top, .widthMmSnapshot = 1000}};
    const struct {
        AdditionalProfiles extenders;
        QSizeF box;
        QSizeF painted;
    } cases[] = {
        {{}, {200, 200}, {100, 100}},
        {{}, {60, 200}, {60, 100}}, // cut off
        {extenders, {200, 200}, {120, 200}}, // the scale of the layout
        {extenders, {200, 100}, {60, 100}},
    };
    for (const auto& [around, box, expected] : cases) {
        SCOPED_TRACE(testing::Message() << box.width() << " x " << box.height() << ", " << around.items.size());
        const Construction window{.width = 1000, .height = 1000, .additionalProfiles = around};
        const QRect painted = paintedBy({.construction = window,
            .layout = {.box = box, .drawn = {100, 100}, .scale = 0.1},
            .padding = {20, 30, 0, 0}});
        EXPECT_NEAR(painted.left(), 20, 2);
        EXPECT_NEAR(painted.top(), 30, 2);
        EXPECT_NEAR(painted.width(), expected.width(), 4);
        EXPECT_NEAR(painted.height(), expected.height(), 4);
    }
}

} // namespace construction_tile_view_test
