/*
 * Checks where glazing bars are placed in panes. The first tests cover the arithmetic on plain
 * numbers: rounding, equal spacing, equal cells and the continued rhythm. The later ones hand
 * whole targets to placeBars() and read back the offsets, which are measured within each pane, so
 * one line through several panes can have a different offset in each.
 */
#include "construction/geometry/bar_placement.h"

#include <gtest/gtest.h>

namespace bar_placement_test {

using namespace Qt::StringLiterals;

namespace {

// Light and bounds are the same box, so offsets do not depend on which of the two they are
// measured from.
GlazingBarPane pane(const QString& key, double left, double bottom, double width, double height)
{
    const MmBox box{left, bottom, left + width, bottom + height};
    return {.ref = {u"1"_s, key}, .sizeMm = {width, height}, .bounds = box, .light = box};
}

// A pane without bars is simply missing from the axes. value() then gives an empty list, which
// compares equal to no places.
QList<double> offsets(const BarAxes& axes, const QString& key, SplitDirection orientation)
{
    QList<double> found;
    for (const GlazingBarAxisRecord& axis : axes.value({u"1"_s, key}))
        if (axis.orientation == orientation)
            found << axis.offsetMm;
    return found;
}

using Places = QList<double>;

} // namespace

TEST(BarPlacement, RoundsAsTheServerDoes)
{
    // Ties go to the even digit: 12.345 gives 12.34 but 12.355 gives 12.36. An excess of 1e-12
    // still counts as a tie, while 1e-10 is enough to round up.
    const std::pair<double, double> cases[] = {{12.345, 12.34}, {12.355, 12.36}, {0.125, 0.12}, {0.135, 0.14},
        {12.3449, 12.34}, {12.345000000001, 12.34}, {12.3450000001, 12.35}, {-0.015, -0.02}, {-0.025, -0.02}};
    for (const auto& [mm, rounded] : cases)
        EXPECT_DOUBLE_EQ(roundAxisMm(mm), rounded) << mm;
}

TEST(BarPlacement, SpreadsLines)
{
    EXPECT_EQ(equalSpacingPositions(2, 1000), (Places{333.33, 666.67}));
    // The bars' width is taken off first: (1000 - 2 * 20) / 3 = 320 for each cell. The first axis
    // is at 320 + 10 = 330 and the next one 340 further.
    EXPECT_EQ(equalCellPositions(2, 1000, 20), (Places{330, 670}));
    // One line is fixed at 400, and the others halve what is left on each side. Below, (390 - 20)
    // / 2 = 185 puts the axis at 195; above, (590 - 20) / 2 = 285 puts it at 410 + 285 + 10 = 705.
    // With only two bars, the larger side gets the second.
    EXPECT_EQ(balancedCommonLinePositions(3, 20, 400, 1000), (Places{195, 400, 705}));
    EXPECT_EQ(balancedCommonLinePositions(2, 20, 400, 1000), (Places{400, 705}));
    // The given lines stay, and the step of 333.34 is added to the last one. The next would be at
    // 2000.03, beyond the height of 2000.
    EXPECT_EQ(adaptiveRhythmLines({333.33, 666.67}, 333.34, 2000), (Places{333.33, 666.67, 1000.01, 1333.35, 1666.69}));
    EXPECT_EQ(adaptiveRhythmLines(equalSpacingPositions(6, 1000), 142.86, 1600).size(), 11); // none twice
}

TEST(BarPlacement, OtherPanesFollowTheReferenceInTheirOwnWay)
{
    const QList<BarTarget> targets{{u"a"_s, {1000, 1000}, {pane(u"ref"_s, 0, 0, 900, 1000)}},
        {u"b"_s, {1000, 1500}, {pane(u"high"_s, 0, 0, 600, 1500)}}};
    // The reference is 1000 high with two bars, the other pane 1500. Local spacing gives 1500 / 3
    // = 500. Matching the reference's cells of 320 gives five of (1500 - 4 * 20) / 5 = 284, which
    // is nearer than four of 360. The rhythm stops at 1333.35, as 1666.69 would lie outside.
    const std::pair<BarStrategy, Places> cases[] = {
        {BarStrategy::fixedCurrent, {333.33, 666.67}},
        {BarStrategy::localUniform, {500, 1000}},
        {BarStrategy::matchedCellHeight, {294, 598, 902, 1206}},
        {BarStrategy::adaptiveRhythm, {333.33, 666.67, 1000.01, 1333.35}},
        {BarStrategy::manualGlobal, {}},
    };
    for (const auto& [strategy, places] : cases) {
        const BarAxes axes = placeBars(targets,
            {.horizontalCount = 2,
                .isContinuous = false,
                .strategy = strategy,
                .barWidthMm = 20,
                .reference = PaneRef{u"1"_s, u"ref"_s}});
        EXPECT_EQ(offsets(axes, u"high"_s, SplitDirection::horizontal), places) << qPrintable(codeOf(strategy));
    }
}

TEST(BarPlacement, UprightBarsGoOnThroughTheTransom)
{
    BarTarget target{u"a"_s, {1500, 1500},
        {pane(u"transom"_s, 50, 1000, 1400, 400), pane(u"left"_s, 50, 50, 680, 900),
            pane(u"right"_s, 770, 50, 680, 900)}};
    const auto uprights = [&](const QString& key) {
        return offsets(placeBars({target}, {.verticalCount = 1}), key, SplitDirection::vertical);
    };
    EXPECT_EQ(uprights(u"left"_s), Places{340});
    EXPECT_EQ(uprights(u"right"_s), Places{340});
    // The lower panes have their middles at 50 + 340 = 390 and 770 + 340 = 1110. Less the
    // transom's left edge at 50, that makes 340 and 1060.
    EXPECT_EQ(uprights(u"transom"_s), (Places{340, 1060}));
    target.panes[1] = pane(u"left"_s, 50, 50, 850, 900); // overlaps its neighbour: no line can go through both
    EXPECT_EQ(uprights(u"transom"_s), Places{});
}

TEST(BarPlacement, ACommonLineStandsAtOneHeightInEveryPane)
{
    const BarTarget target{
        u"a"_s, {2000, 1500}, {pane(u"low"_s, 50, 50, 900, 600), pane(u"high"_s, 1050, 50, 900, 1400)}};
    // Two lines divide the height of 1500 at 500 and 1000. The low pane ends at 650, so only the
    // first crosses it. The choice of reference edge may change the offsets but not these heights.
    for (const BarEdge edge : {BarEdge::bottom, BarEdge::top}) {
        const BarAxes axes = placeBars({target}, {.horizontalCount = 2, .referenceEdge = edge, .isUniform = true});
        for (const QString& key : {u"low"_s, u"high"_s}) {
            // The comparison serves as the index: false picks the low pane at 0, true the high one
            // at 1.
            const GlazingBarPane& one = target.panes[key == u"high"];
            for (const GlazingBarAxisRecord& bar : axes.value(one.ref)) {
                // Turns the offset back into a height in the construction, the only measure in
                // which both panes can be compared. The tolerance allows for offsets rounded to
                // hundredths.
                const double place = paneToConstructionOffset(one, bar.orientation, bar.referenceEdge, bar.offsetMm);
                EXPECT_TRUE(std::abs(place - 500) < 0.01 || std::abs(place - 1000) < 0.01) << place;
            }
        }
        EXPECT_EQ(offsets(axes, u"high"_s, SplitDirection::horizontal).size(), 2);
        EXPECT_EQ(offsets(axes, u"low"_s, SplitDirection::horizontal).size(), 1);
    }
}

} // namespace bar_placement_test
