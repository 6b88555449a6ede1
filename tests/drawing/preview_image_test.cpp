/*
 * Tests the PNG previews of positions and assemblies and the cache that thumbnails read their
 * constructions from. The pictures are decoded again, so the tests see the size and the pixels
 * that a reader of the PNG would get.
 */
#include "drawing/positions/position_thumbnail.h"
#include "drawing/positions/preview_image.h"
#include "samples/sample_assemblies.h"
#include "samples/sample_parts.h"

#include <gtest/gtest.h>

#include <QImage>

namespace preview_image_test {

using namespace Qt::StringLiterals;

namespace {

QSize sizeOf(double width, double height)
{
    return QImage::fromData(renderConstructionPng(window(width, height, fixedPane(u"A"_s)))).size();
}

} // namespace

TEST(PreviewImage, followsTheProportions)
{
    // The longer side becomes 1400 and the other follows: 1000 / 3000 of 1400 is 467.
    EXPECT_EQ(sizeOf(2000, 1000), QSize(1400, 700));
    EXPECT_EQ(sizeOf(1000, 3000), QSize(467, 1400));
    // By proportion this would be 140 wide, but a very slim picture is kept at 420.
    EXPECT_EQ(sizeOf(300, 3000), QSize(420, 1400));
    const QByteArray large = renderConstructionPng(window(2000, 1000, fixedPane(u"A"_s)), {.density = 10});
    // However high the density, the longer side stops at 4096, and the ratio of 2 to 1 is kept.
    EXPECT_EQ(QImage::fromData(large).size(), QSize(4096, 2048));
}

// Forty modules of 2000 mm with gaps of 20 reach 39 * 2020 + 2000 = 80780 mm, far more than fits
// at the usual scale.
TEST(PreviewImage, longAssembliesAreDrawnSmallerNotCutOff)
{
    QList<AssemblyModuleView> modules;
    for (int index = 1; index <= 40; ++index)
        modules.append({.moduleIndex = index,
            .construction = window(2000, 500, fixedPane(u"A"_s)),
            .x = 2020.0 * (index - 1),
            .width = 2000,
            .height = 500});
    const QImage image = QImage::fromData(renderAssemblyPng({}, modules));
    EXPECT_EQ(image.width(), 4096);
    // The overall height stands at the right end.
    bool isDrawnAtTheEnd = false;
    // Looks along the middle row in the last tenth of the width. The background is transparent
    // there, so any alpha above 0 is something drawn.
    for (int x = image.width() * 9 / 10; x < image.width(); ++x)
        isDrawnAtTheEnd = isDrawnAtTheEnd || image.pixelColor(x, image.height() / 2).alpha() > 0;
    EXPECT_TRUE(isDrawnAtTheEnd);
}

TEST(ThumbnailConstructionCache, readEachPositionOnceUntilItChanges)
{
    ThumbnailConstructionCache constructions;
    QJsonObject item{{u"id"_s, u"p"_s}, {u"construction_type"_s, u"double_sash"_s}};
    const Construction first = constructions.of(item);
    EXPECT_EQ(first.rootSection.children.size(), 2U);
    EXPECT_EQ(constructions.of(item), first); // with the ids that were given when it was read
    // The id is still the same, so the cache has to notice the changed content and not only a new
    // id.
    item[u"width_mm"_s] = 2000;
    EXPECT_EQ(constructions.of(item).width, 2000);
    // Sashes that are not a list cannot be read as a pair; the result is a single turn and tilt
    // sash.
    item[u"sashes"_s] = u"broken"_s;
    EXPECT_EQ(constructions.of(item).rootSection.openingType, OpeningType::turnTilt);
}

} // namespace preview_image_test
