#include "drawing/construction_painter.h"

#include "painted.h"
#include "samples/sample_constructions.h"
#include "samples/sample_parts.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <limits>

namespace construction_painter_test {

using namespace Qt::StringLiterals;

namespace {

const QColor white = 0xEEEEEE;
const QColor plainGlass = 0xEAF2F8;

GlassSnapshot glassWith(const QString& tag)
{
    return {.featureTags = {tag}};
}

Construction plainWindow(const SectionNode& root = fixedPane(u"A"_s))
{
    Construction made = window(1000, 1000, root);
    made.glassSnapshot = GlassSnapshot();
    return made;
}

} // namespace

TEST(ConstructionPainter, fitsItsBox)
{
    const ConstructionPainter plain({.construction = window(1300, 1400, fixedPane(u"A"_s)), .showDimensions = false});
    const DrawingLayout layout = plain.layout({400, 400});
    EXPECT_DOUBLE_EQ(layout.scale(), 380.0 / 1400);
    EXPECT_NEAR(layout.origin.x(), (400 - 1300 * layout.scale()) / 2, 1e-9);
    EXPECT_NEAR(layout.origin.y(), 10, 1e-9);

    for (const SampleConstruction& sample : sampleConstructions()) {
        for (const QSizeF box : {QSizeF(400, 350), QSizeF(1200, 800), QSizeF(500, 1400)}) {
            const DrawingLayout drawn = ConstructionPainter({.construction = sample.construction}).layout(box);
            const QRectF needed = drawn.dimensions.bounds.translated(drawn.origin);
            EXPECT_TRUE(QRectF({}, box).contains(needed)) << qPrintable(sample.name) << " in " << box.width();
        }
    }
}

TEST(ConstructionPainter, keepsAGivenPlace)
{
    const DrawingLayout layout =
        ConstructionPainter({.construction = plainWindow(), .fixedScale = 3, .fixedOrigin = QPointF(7, 9)})
            .layout({400, 400});
    EXPECT_EQ(layout.scale(), 3);
    EXPECT_EQ(layout.origin, QPointF(7, 9));
}

TEST(ConstructionPainter, repaintsUnlessBothKeysAreEqual)
{
    const auto painter = [](const QVariant& key) {
        return ConstructionPainter({.construction = plainWindow(), .repaintKey = key});
    };
    EXPECT_FALSE(painter(5).shouldRepaint(painter(5)));
    EXPECT_TRUE(painter(5).shouldRepaint(painter(6)));
    EXPECT_TRUE(painter({}).shouldRepaint(painter({})));
    EXPECT_TRUE(painter(5).shouldRepaint(painter({})));
}

TEST(ConstructionPainter, profilesHaveTheColourSeenFromInside)
{
    struct Case {
        LaminationColor color;
        LaminationType side;
        QColor expected;
    };
    const Case cases[] = {
        {LaminationColor::none, LaminationType::none, white},
        {LaminationColor::goldenOak, LaminationType::outside, white},
        {LaminationColor::goldenOak, LaminationType::inside, 0x8B6914},
        {LaminationColor::anthracite, LaminationType::both, 0x3E3E3E},
        {LaminationColor::mahogany, LaminationType::both, 0x6B2C1A},
        {LaminationColor::white, LaminationType::both, white},
    };
    for (const auto& [color, side, expected] : cases) {
        Construction laminated = plainWindow(columns({0.5}, {fixedPane(u"A"_s), sash(u"B"_s, OpeningType::turn)}));
        laminated.lamination = color;
        laminated.laminationType = side;
        const Painted painted({.construction = laminated});
        EXPECT_EQ(painted.at(20, 300), expected); // frame
        EXPECT_EQ(painted.at(490, 300), expected); // mullion
        EXPECT_EQ(painted.at(560, 300), expected); // sash
    }
}

TEST(ConstructionPainter, glassIsTintedByItsFilling)
{
    struct Case {
        QString tag;
        QColor tint;
    };
    const Case cases[] = {
        {u"мультифункциональный"_s, 0xC6A6D7}, {u" Закалённое"_s, 0xD5B16A}, {u"триплекс "_s, 0xD5B16A},
        {u"энергосберегающий"_s, 0x8BBDE8}, {u"триплекс, закаленное"_s, plainGlass}, // two kinds in one tag are none
    };
    for (const auto& [tag, tint] : cases) {
        Construction glazed = plainWindow();
        glazed.glassSnapshot = glassWith(tag);
        EXPECT_EQ(Painted({.construction = glazed}).at(200, 700).rgb(), blended(tint, plainGlass, 0.36).rgb())
            << qPrintable(tag);
    }
}

TEST(ConstructionPainter, eachAreaHasItsOwnFilling)
{
    SectionNode divided = sash(u"B"_s, OpeningType::turn);
    divided.innerSplitDirection = u"horizontal"_s;
    divided.innerSplitRatios = {0.5};
    Construction glazed = plainWindow(
        columns({0.333, 0.667}, {fixedPane(u"A"_s), initSectionNode(divided), shtulpPair(u"C"_s, u"left"_s)}));
    glazed.width = 3000;
    glazed.fillingOverrides = {{u"section:A"_s, glassWith(u"триплекс"_s)},
        {u"inner:B:2"_s, glassWith(u"энергосберегающий"_s)}, {u"shtulp:C:right:0"_s, glassWith(u"триплекс"_s)}};
    const Painted painted({.construction = glazed}, {1200, 600});
    const QColor triplex = blended(0xD5B16A, plainGlass, 0.36);
    const QColor saving = blended(0x8BBDE8, plainGlass, 0.36);
    const auto centerOf = [&](const GlassCell& cell) {
        const QPointF near = cell.rect.topLeft() + QPointF(cell.rect.width() * 0.3, cell.rect.height() * 0.9);
        return near / painted.layout.scale();
    };
    const auto colorOf = [&](const GlassCell& cell) { return painted.at(centerOf(cell).x(), centerOf(cell).y()); };
    EXPECT_EQ(painted.at(200, 900).rgb(), triplex.rgb());
    const LeafArea& sashes = painted.layout.panes.leaves[1];
    EXPECT_EQ(colorOf(sashes.sashes[0].cells[0]).rgb(), plainGlass.rgb());
    EXPECT_EQ(colorOf(sashes.sashes[0].cells[1]).rgb(), saving.rgb());
    const LeafArea& pair = painted.layout.panes.leaves[2];
    EXPECT_EQ(colorOf(pair.sashes[0].cells[0]).rgb(), plainGlass.rgb());
    EXPECT_EQ(colorOf(pair.sashes[1].cells[0]).rgb(), triplex.rgb());
}

TEST(ConstructionPainter, anOpeningWithoutGlassShowsThePanel)
{
    Construction bare = plainWindow();
    EXPECT_EQ(Painted({.construction = bare, .glassShown = false}).at(200, 700), Painted::panel);
    bare.glassApplicability = ConfigApplicability::notApplicable;
    EXPECT_EQ(Painted({.construction = bare}).at(200, 700), Painted::panel);
}

TEST(ConstructionPainter, whatIsWrittenOverADarkOpeningIsLight)
{
    Construction half = plainWindow(columns({0.5}, {fixedPane(u"A"_s), fixedPane(u"B"_s)}));
    half.glassSnapshot.reset();
    half.fillingOverrides = {{u"section:A"_s, glassWith(u"триплекс"_s)}};
    const Painted painted({.construction = half, .colors = {.inkColor = Qt::white}});
    int brightest = 0;
    int darkest = 255;
    for (int x = 560; x < 930; ++x)
        for (int y = 450; y < 550; ++y) {
            brightest = std::max(brightest, painted.at(x, y).lightness());
            darkest = std::min(darkest, painted.at(x, y).lightness());
        }
    EXPECT_GT(brightest, 200); // the size of the pane
    EXPECT_GE(darkest, Painted::panel.lightness());
}

TEST(ConstructionPainter, hardwareOfADoorCannotBeHidden)
{
    const auto isShown = [](const Construction& construction) {
        return ConstructionPainter({.construction = construction, .showHardware = false}).showHardware();
    };
    EXPECT_FALSE(isShown(plainWindow(sash(u"A"_s, OpeningType::turn))));
    EXPECT_TRUE(isShown(officeDoor(900, 2100, doorLeaf(u"A"_s))));
}

TEST(ConstructionPainter, mullionsEndAtTheProfileBesideThem)
{
    // On the right a level mullion meets the upright one, where two panes show their beads.
    const Painted painted({.construction = plainWindow(columns(
                               {0.5}, {fixedPane(u"A"_s), rows({0.5}, {fixedPane(u"B"_s), fixedPane(u"C"_s)})})),
                              .showDimensions = false},
        {1020, 1020});
    ASSERT_NEAR(painted.layout.scale(), 1, 1e-9);
    for (int y = 482; y <= 518; ++y) {
        EXPECT_EQ(painted.at(500, y), white); // the upright one runs through
        EXPECT_EQ(painted.at(523, y), QColor(0x999999)) << y; // the joint
        EXPECT_EQ(painted.at(700, y), white);
    }
}

TEST(ConstructionPainter, nothingLiesOutsideOfTheOutline)
{
    for (const SampleConstruction& sample : sampleConstructions() + rareConstructions()) {
        if (sample.construction.outerShape.kind == OuterShapeKind::rect)
            continue;
        const double width = sample.construction.width;
        const Painted painted({.construction = sample.construction,
            .showDimensions = false,
            .highlightRects = {QRectF(-1000, -1000, 3000, 3000)}});
        const auto bounds = painted.layout.outline.outer.boundingRect();
        for (double x = 2; x < width; x += 9) {
            for (double y = 2; y < sample.construction.height; y += 9) {
                const QPointF place = QPointF(x, y) * painted.layout.scale();
                const QRectF around(place - QPointF(3, 3), QSizeF(6, 6));
                if (bounds.contains(place) && !painted.layout.outline.outer.intersects(around))
                    ASSERT_EQ(painted.at(x, y), Painted::background) << qPrintable(sample.name) << x << ' ' << y;
            }
        }
    }
}

TEST(ConstructionPainter, brokenConstructionsAreDrawnSomehow)
{
    constexpr double nan = std::numeric_limits<double>::quiet_NaN();
    constexpr double infinite = std::numeric_limits<double>::infinity();
    const double sizes[] = {0, -500, 1, nan, infinite, 1e300};
    const auto paint = [](const ConstructionDrawing& drawing) { return Painted(drawing, {90, 60}); };
    for (const auto* name : {u"arch-shtulp", u"circle-turn", u"double-door", u"extenders", u"glazing-bars",
             u"inner-grid", u"trapezoid-sashes", u"triangle-turn"}) {
        const Construction sound = sampleConstruction(name);
        for (const double size : sizes) {
            Construction broken = sound;
            broken.width = size;
            paint({.construction = broken});
            broken.height = size;
            paint({.construction = broken});
            paint({.construction = broken, .compact = true});
            paint({.construction = sound, .drawingMetrics = {.frameVisibleMm = size}});
            paint({.construction = sound, .fixedScale = size, .fixedOrigin = QPointF(size, 0)});
        }
    }
}

} // namespace construction_painter_test
