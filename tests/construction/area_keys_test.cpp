/*
 * Checks which glass areas a construction has and under which keys they are found. A frame's
 * geometry is laid out into panes, and each area is then listed by its pane's id and by its path
 * in the section tree. A contour decides which cells of a divided sash count, so the last test
 * examines the overlap of rectangle and contour on its own.
 */
#include "construction/geometry/area_keys.h"

#include "construction_samples.h"

#include <gtest/gtest.h>

namespace area_keys_test {

using namespace Qt::StringLiterals;

namespace {

// An empty contour keeps the frame's own outline. Any other replaces it before the panes are laid
// out, which lets a test cut cells off without building a shaped window.
QHash<QString, QRectF> areasOf(const Construction& construction, const Contour& contour = {})
{
    FrameGeometry frame = frameGeometry(construction, {});
    if (!contour.isEmpty())
        frame.contour = contour;
    return paneRectsByKey(layoutPanes(construction, frame));
}

// QHash has no fixed order, so the keys are sorted before they are compared.
QStringList keysOf(const QHash<QString, QRectF>& areas)
{
    QStringList keys = areas.keys();
    keys.sort();
    return keys;
}

SectionNode dividedSash()
{
    return initSectionNode({.paneId = u"P"_s,
        .openingType = OpeningType::turnTilt,
        .innerSplitDirection = u"horizontal"_s,
        .innerSplitRatios = {0.5}});
}

// The glass of a sash in a window of 1000 by 1000: 107 is lost on each side, and 1000 - 2 * 107 =
// 786.
constexpr QRectF wholeGlass(107, 107, 786, 786);
// Half of the sash's glass. The bar between the halves takes 85, so (786 - 85) / 2 = 350.5, and
// the lower half starts at 107 + 350.5 + 85 = 542.5.
constexpr QRectF upperGlass(107, 107, 786, 350.5);

} // namespace

TEST(AreaKeys, everyGlassAreaHasTwoNames)
{
    QHash<QString, QRectF> areas = areasOf(windowOf(pane(u"F"_s)));
    EXPECT_EQ(keysOf(areas), (QStringList{u"section:F"_s, u"section:path:1"_s}));
    // A fixed pane loses only 65 on each side: 1000 - 2 * 65 = 870.
    EXPECT_EQ(areas.value(u"section:F"_s), QRectF(65, 65, 870, 870));

    areas = areasOf(windowOf(pane(u"P"_s, OpeningType::turnTilt)));
    EXPECT_EQ(keysOf(areas), (QStringList{u"inner:P:0"_s, u"inner:path:1:0"_s, u"section:P"_s, u"section:path:1"_s}));
    for (const QRectF& area : areas)
        EXPECT_EQ(area, wholeGlass);

    // A shtulp pane has two leaves, so its keys also name the leaf, and there is no section key
    // for the pane as a whole.
    areas = areasOf(windowOf(pane(u"S"_s, OpeningType::shtulp), 1200, 1400));
    EXPECT_EQ(keysOf(areas),
        (QStringList{
            u"shtulp:S:left:0"_s, u"shtulp:S:right:0"_s, u"shtulp:path:1:left:0"_s, u"shtulp:path:1:right:0"_s}));
}

TEST(AreaKeys, cellsOutsideOfTheFrameAreLeftOut)
{
    const Construction construction = windowOf(dividedSash());
    QHash<QString, QRectF> areas = areasOf(construction);
    EXPECT_EQ(areas.size(), 6);
    EXPECT_EQ(areas.value(u"inner:P:1"_s), upperGlass);
    EXPECT_EQ(areas.value(u"inner:path:1:2"_s), QRectF(107, 542.5, 786, 350.5));

    // A triangle that leaves only the lower cell: it becomes the first one.
    areas = areasOf(construction, {{65, 935}, {500, 500}, {935, 935}});
    // The triangle's tip is at y = 500. The upper cell ends at 457.5 and misses it, while the
    // lower one starts at 542.5. Cells are numbered after the filtering, so the lower one moves
    // from 2 to 1.
    EXPECT_EQ(areas.value(u"inner:P:1"_s), QRectF(107, 542.5, 786, 350.5));
    EXPECT_FALSE(areas.contains(u"inner:P:2"_s));

    // This contour meets no cell at all. The sash then falls back to its undivided glass under
    // index 0 and does not vanish.
    areas = areasOf(construction, {{5000, 5000}, {6000, 5000}, {5000, 6000}});
    EXPECT_EQ(areas.value(u"inner:P:0"_s), wholeGlass);
}

TEST(AreaKeys, aSashWithoutRoomForGlassHasNoArea)
{
    // At a width of 200 the sash would have 200 - 2 * 107 = -14 left for glass.
    EXPECT_TRUE(areasOf(windowOf(pane(u"P"_s, OpeningType::turn), 200, 1000)).isEmpty());
}

TEST(AreaKeys, aRectangleMeetsAContourOnlyWithAnAreaOfItsOwn)
{
    const Contour triangle{{0, 100}, {50, 0}, {100, 100}};
    const Contour turned{{100, 100}, {50, 0}, {0, 100}, {100, 100}}; // the other way round, and closed
    // The triangle is 100 - 2 * 40 = 20 wide at y = 20 and begins at x = 40, so the 20 by 20
    // square in the corner misses it although the bounding boxes overlap. The one of 30 by 60
    // reaches in, as the edge is at x = 20 by then. Shared edges and rectangles without a positive
    // size do not count.
    const struct {
        QRectF rect;
        bool meets;
    } cases[] = {
        {{40, 40, 20, 20}, true},
        {{-10, -10, 200, 200}, true},
        {{0, 0, 20, 20}, false},
        {{0, 0, 30, 60}, true},
        {{0, 100, 100, 50}, false},
        {{100, 0, 50, 50}, false},
        {{40, 40, 0, 20}, false},
        {{60, 60, -20, -20}, false},
    };
    for (const auto& [rect, meets] : cases) {
        EXPECT_EQ(rectIntersectsPath(rect, triangle), meets) << rect.x() << " " << rect.y();
        EXPECT_EQ(rectIntersectsPath(rect, turned), meets) << rect.x() << " " << rect.y();
    }
    EXPECT_FALSE(rectIntersectsPath({0, 0, 1, 1}, {}));
}

} // namespace area_keys_test
