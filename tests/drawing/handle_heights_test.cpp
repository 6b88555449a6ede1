#include "drawing/sashes/handle_heights.h"

#include "samples/sample_parts.h"

#include <gtest/gtest.h>

namespace handle_heights_test {

using namespace Qt::StringLiterals;

namespace {

QHash<QString, double> heightsOf(const ConstructionDrawing& drawing)
{
    return handleHeightByLeaf(drawing, ConstructionPainter(drawing).layout({800, 800}));
}

Construction slanted(double height, const SectionNode& root)
{
    Construction made = window(1600, height, root);
    made.outerShape = {.kind = OuterShapeKind::trapezoid,
        .trapezoid = {{u"leftHeightMm"_s, height}, {u"rightHeightMm"_s, height - 300}}};
    return made;
}

} // namespace

TEST(HandleHeights, belongToTheSashesInTheirOrder)
{
    const Construction construction = window(3000, 1400,
        columns({0.25, 0.5, 0.75},
            {fixedPane(u"A"_s), shtulpPair(u"B"_s, u"right"_s), shtulpPair(u"C"_s, u"left"_s),
                sash(u"D"_s, OpeningType::turn)}));
    const auto heights = heightsOf({.construction = construction,
        .hardware = {.handleHeightsBySash = {{0, 100}, {1, 110}, {2, 120}, {3, 130}, {4, 140}, {5, 150}}}});
    EXPECT_EQ(heights, (QHash<QString, double>{{u"B"_s, 120}, {u"C"_s, 130}, {u"D"_s, 150}}));
}

TEST(HandleHeights, sashesSideBySideUnderASlantShareOne)
{
    const SectionNode pair = columns({0.5}, {sash(u"A"_s, OpeningType::turnTilt), sash(u"B"_s, OpeningType::turn)});
    EXPECT_EQ(heightsOf({.construction = slanted(1800, pair)}), (QHash<QString, double>{{u"A"_s, 600}, {u"B"_s, 600}}));
    EXPECT_EQ(heightsOf({.construction = slanted(2700, pair)}), (QHash<QString, double>{{u"A"_s, 900}, {u"B"_s, 900}}));
    // A single sash, and sashes of a rectangular frame, have the height that fits each of them.
    EXPECT_TRUE(
        heightsOf({.construction = slanted(1800, columns({0.5}, {sash(u"A"_s, OpeningType::turn), fixedPane(u"B"_s)}))})
            .isEmpty());
    EXPECT_TRUE(heightsOf({.construction = window(1600, 1800, pair)}).isEmpty());
}

} // namespace handle_heights_test
