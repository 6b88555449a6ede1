#include "construction/edits/area_actions.h"

#include "construction/edits/divisions.h"
#include "construction/edits/extenders.h"
#include "construction/edits/filling_edits.h"
#include "construction/edits/mirror.h"
#include "construction/edits/section_edits.h"
#include "construction/edits/size_edits.h"
#include "construction/geometry/area_keys.h"
#include "construction/geometry/bar_glass.h"
#include "construction/geometry/pane_layout.h"
#include "samples/sample_constructions.h"
#include "samples/sample_parts.h"
#include "tests/construction/construction_samples.h"

#include <gtest/gtest.h>

namespace area_actions_test {

using namespace Qt::StringLiterals;
using enum SplitDirection;

namespace {

Construction acted(const Construction& window, const AreaTarget& area, AreaCommand command)
{
    return applyAreaMenuAction(singlePositionDraft(window), area, command);
}

Construction acted(const Construction& window, const QString& leaf, AreaCommand command)
{
    return acted(window, AreaTarget{.leafId = leaf}, command);
}

Construction twoLeaves()
{
    return windowOf(split(vertical, {0.5}, {pane(u"A"_s), pane(u"B"_s)}));
}

struct FilledPart {
    const char* what;
    SectionNode part;
    QString area; // under whose name its first piece of glass is filled
};
QList<FilledPart> filledParts()
{
    SectionNode divided = pane(u"S"_s, OpeningType::turn);
    divided.innerSplitDirection = u"horizontal"_s;
    divided.innerSplitRatios = {0.5};
    divided = initSectionNode(divided);
    SectionNode dividedAgain = divided;
    splitInnerCell(dividedAgain, divided.innerLayout->children.front().paneId, vertical);
    return {
        {"a fixed pane", pane(u"S"_s), u"section:S"_s},
        {"a sash", pane(u"S"_s, OpeningType::turnTilt), u"section:S"_s},
        {"a divided sash", divided, u"inner:S:1"_s},
        {"a divided sash with one for all cells", divided, u"section:S"_s},
        {"a divided sash with a cell that is divided again", dividedAgain, u"inner:S:1.1"_s},
        {"a pair", shtulpPair(u"S"_s, u"left"_s), u"shtulp:S:left:0"_s},
        {"a pair with one for both", shtulpPair(u"S"_s, u"left"_s), u"section:S"_s},
        {"a part with parts", split(vertical, {0.5}, {pane(u"S"_s, OpeningType::turn), pane(u"T"_s)}), u"section:S"_s},
    };
}

} // namespace

TEST(AreaActions, aPaneIsCutBesideItsNeighboursOrWithinItself)
{
    Construction window = windowOf(pane(u"A"_s), 2000, 1000);
    window = acted(window, u"A"_s, AreaCommand::splitIntoColumns);
    EXPECT_EQ(window.rootSection.splitRatios, QList<double>{0.5});
    const QString right = window.rootSection.children[1].paneId;
    window = acted(window, right, AreaCommand::splitIntoColumns);
    EXPECT_EQ(window.rootSection.splitRatios, (QList<double>{0.5, 0.75}));
    EXPECT_EQ(window.rootSection.children[1].paneId, right) << "it keeps what it holds";
    window = acted(window, right, AreaCommand::splitIntoRows);
    EXPECT_EQ(window.rootSection.children[1].splitDirection, horizontal);

    Construction middle = windowOf(split(vertical, {0.4, 0.8}, {pane(u"A"_s), pane(u"B"_s), pane(u"C"_s)}), 2000);
    middle.rootSection.mullionCutLengthAdjustmentsMm = {3, 4};
    middle = acted(middle, u"B"_s, AreaCommand::splitIntoColumns);
    EXPECT_NEAR(middle.rootSection.splitRatios[1], 0.6, 1e-9);
    EXPECT_EQ(middle.rootSection.mullionCutLengthAdjustmentsMm, (QList<int>{3, 0, 4}));
}

// A panel stays in the first part, whichever way its pane is cut, and comes back with the mullion gone.
TEST(AreaActions, thePaneThatStaysKeepsItsOwnFilling)
{
    const auto fillingAt = [](const Construction& window, double x, double y) {
        for (const LeafArea& leaf : layoutPanes(window).leaves)
            if (leaf.rect.contains(x, y))
                return window.fillingOverrides.value(sectionAreaKey(leaf.node.paneId)).label;
        return QString();
    };
    const QString panel = sandwichPanel().label;
    const QString common = GlassSnapshot().label;
    for (const Construction& window : {windowOf(pane(u"A"_s), 1600, 1600), twoLeaves()})
        for (const AreaCommand command : {AreaCommand::splitIntoRows, AreaCommand::splitIntoColumns}) {
            Construction filled = window;
            filled.fillingOverrides.insert(sectionAreaKey(u"A"_s), sandwichPanel());
            const Construction cut = acted(filled, u"A"_s, command);
            ASSERT_NE(cut.rootSection, filled.rootSection);
            const bool isStacked = command == AreaCommand::splitIntoRows;
            const double right = window.rootSection.children.empty() ? 1500 : 450, low = window.height - 100;
            EXPECT_EQ(fillingAt(cut, 100, 100), panel);
            EXPECT_EQ(fillingAt(cut, isStacked ? 100 : right, isStacked ? low : 100), common);
            const MullionBand mullion = layoutPanes(cut).mullions.first();
            if (!window.rootSection.children.empty())
                continue;
            const Construction whole = deleteDivisions(cut, {{.nodeId = mullion.nodeId, .index = mullion.index}});
            EXPECT_EQ(fillingAt(whole, 1500, low), panel);
        }
}

// A sash begins beside the bead of a fixed pane, not where that does.
TEST(AreaActions, whatIsLeftOfADivisionHasTheFillingOfItsFirstPart)
{
    for (const auto& [what, first, area] : filledParts())
        for (const SplitDirection direction : {horizontal, vertical}) {
            Construction window = windowOf(split(direction, {0.5}, {first, pane(u"B"_s)}), 1800, 1800);
            window.fillingOverrides = {{area, sandwichPanel()}};
            const QString root = window.rootSection.paneId;
            const Construction whole = deleteDivisions(window, {{.nodeId = root}});
            ASSERT_TRUE(isLeaf(whole.rootSection));
            EXPECT_EQ(whole.fillingOverrides.value(sectionAreaKey(root)), sandwichPanel()) << what;
        }
}

TEST(AreaActions, aPanelIsOneForWhoeverAsksUntilItsAreaTakesTheCommonFillingAgain)
{
    for (const auto& [what, part, area] : filledParts()) {
        Construction window = windowOf(part, 1800, 1800);
        window.fillingOverrides = {{area, sandwichPanel()}};
        const QList<GlassArea> areas = glassAreas(layoutPanes(window));
        const QSet<QString> panels = areasWithoutBars(window);
        EXPECT_TRUE(panels.contains(areas.first().key)) << what;
        const Construction common = applyAreaFilling(window, areaKeyOf(window, areas.first().place), {});
        EXPECT_EQ(areasWithoutBars(common), panels - QSet{areas.first().key}) << what << ": the others keep theirs";
        for (const GlassArea& one : areas)
            EXPECT_EQ(ownFillingOf(window, one.place) != nullptr, panels.contains(one.key)) << what;
    }
}

TEST(AreaActions, aFixedPaneRemembersADivisionButIsBuiltWithoutIt)
{
    const Construction whole = windowOf(pane(u"A"_s, OpeningType::turnTilt), 1400, 1400);
    const Construction divided = acted(whole, u"A"_s, AreaCommand::divideSashIntoRows);
    const Construction fixed = acted(divided, u"A"_s, AreaCommand::openFixed);
    EXPECT_FALSE(leafHasInnerDivision(fixed.rootSection));
    EXPECT_FALSE(leafHasInnerDivision(Construction::fromJson(fixed.toJson()).rootSection));
    EXPECT_EQ(acted(fixed, u"A"_s, AreaCommand::openTurnTilt).rootSection.innerLayout, divided.rootSection.innerLayout);
}

TEST(AreaActions, aFirstMullionStandsWhereTheOutlineLeavesRoom)
{
    Construction arch = sampleConstruction(u"arch-with-legs");
    arch.rootSection = fixedPane(u"A"_s);
    Construction narrow = windowOf(pane(u"A"_s), 320, 1000); // 190 mm between its frames
    const struct {
        const char* what;
        Construction window;
        bool isRow, isColumn; // can be cut into
    } cases[] = {
        {"rectangle", windowOf(pane(u"A"_s)), true, true},
        {"narrow", narrow, true, false},
        {"trapezoid", sampleConstruction(u"trapezoid"), true, true},
        {"triangle", sampleConstruction(u"triangle"), false, false},
        {"circle", sampleConstruction(u"circle"), false, false},
        {"arch without legs", sampleConstruction(u"arch"), false, false},
        {"arch with legs", arch, true, false},
    };
    for (const auto& [what, window, isRow, isColumn] : cases) {
        const AreaTarget area{.leafId = window.rootSection.paneId};
        EXPECT_EQ(firstSplitRatio(window, area, horizontal).has_value(), isRow) << what;
        EXPECT_EQ(firstSplitRatio(window, area, vertical).has_value(), isColumn) << what;
        EXPECT_EQ(acted(window, area, AreaCommand::splitIntoColumns) != window, isColumn) << what;
    }
    const QRectF opening = layoutPanes(arch).frame.opening;
    EXPECT_GT(*firstSplitRatio(arch, {.leafId = u"A"_s}, horizontal) * opening.height(), opening.width() / 2);
}

TEST(AreaActions, glassIsDividedCellByCell)
{
    Construction window = windowOf(pane(u"A"_s, OpeningType::turn), 1400, 1400);
    window = acted(window, u"A"_s, AreaCommand::divideSashIntoColumns);
    window = acted(window, u"A"_s, AreaCommand::divideSashIntoRows);
    const InnerLayoutNode layout = *window.rootSection.innerLayout;
    EXPECT_TRUE(layout.children[0].children.empty());
    EXPECT_EQ(layout.children[1].splitDirection, horizontal) << "only the last cell";
    window = acted(window, {.leafId = u"A"_s, .cellId = layout.children[0].paneId}, AreaCommand::divideSashIntoColumns);
    EXPECT_EQ(window.rootSection.innerLayout->splitRatios, (QList<double>{0.25, 0.5}));
    EXPECT_EQ(window.rootSection.innerSplitRatios, (QList<double>{0.25, 0.5})) << "older clients see it, too";

    int imposts = 0;
    for (Construction next = window; imposts < 50; ++imposts, window = next)
        if ((next = acted(window, u"A"_s, AreaCommand::divideSashIntoRows)) == window)
            break;
    EXPECT_LT(imposts, 50) << "there is no glass left between them";

    SectionNode leaf = shtulpPair(u"A"_s, u"left"_s);
    leaf.shtulpRightInnerDirection = u"vertical"_s;
    leaf.shtulpRightInnerRatios = {0.5};
    const Construction pair = windowOf(leaf, 2400, 1400);
    const AreaTarget rightHalf{.leafId = u"A"_s, .sash = 1};
    EXPECT_EQ(acted(pair, rightHalf, AreaCommand::divideSashIntoColumns).rootSection.shtulpRightInnerRatios,
        (QList<double>{0.5, 0.75}));
    const SectionNode turned = acted(pair, rightHalf, AreaCommand::divideSashIntoRows).rootSection;
    EXPECT_EQ(turned.shtulpRightInnerRatios, QList<double>{0.5});
    EXPECT_EQ(turned.shtulpRightInnerDirection, u"horizontal"_s);
}

// A door with glass above and a panel below: the panel stays below, however the glass above it is divided.
TEST(AreaActions, theFillingOfACellStaysInItsPlace)
{
    const auto filledAt = [](const Construction& window) { return QStringList(window.fillingOverrides.keys()); };
    Construction door =
        acted(windowOf(pane(u"A"_s, OpeningType::turn), 1000, 2100), u"A"_s, AreaCommand::divideSashIntoRows);
    const auto cell = [&door](int at) { return door.rootSection.innerLayout->children[size_t(at)].paneId; };
    door.fillingOverrides = {{u"inner:A:2"_s, {.id = u"panel"_s}}};
    const AreaTarget above{.leafId = u"A"_s, .cellId = cell(0), .cellPath = u"1"_s};
    const AreaTarget below{.leafId = u"A"_s, .cellId = cell(1), .cellPath = u"2"_s};
    const Construction lower = acted(door, above, AreaCommand::divideSashIntoRows);
    EXPECT_EQ(filledAt(lower), QStringList(u"inner:A:3"_s));
    EXPECT_EQ(filledAt(acted(door, below, AreaCommand::divideSashIntoColumns)),
        QStringList({u"inner:A:2.1"_s, u"inner:A:2.2"_s}));
    const DivisionKey upperImpost{DivisionKind::impost, u"A"_s, 0, door.rootSection.innerLayout->paneId, 0};
    EXPECT_EQ(filledAt(deleteDivisions(lower, {upperImpost})), QStringList(u"inner:A:2"_s));
    EXPECT_TRUE(filledAt(deleteDivisions(door, {upperImpost})).isEmpty()) << "the glass above takes its room";

    Construction pair = windowOf(pane(u"S"_s, OpeningType::shtulp), 1600, 2100);
    pair.fillingOverrides = {{u"shtulp:S:right:0"_s, {.id = u"panel"_s}}};
    pair = acted(pair, AreaTarget{.leafId = u"S"_s, .sash = 1}, AreaCommand::divideSashIntoRows);
    EXPECT_EQ(filledAt(pair), QStringList({u"shtulp:S:right:1"_s, u"shtulp:S:right:2"_s}));
}

TEST(AreaActions, whatFillsTheCellsOfASashComesBackWithThem)
{
    const Construction door = sampleConstruction(u"balcony-door"); // with a panel below
    for (const AreaCommand other : {AreaCommand::openFixed, AreaCommand::openShtulp, AreaCommand::openTurn}) {
        const Construction between = acted(door, u"A"_s, other);
        EXPECT_EQ(between.fillingOverrides.isEmpty(), other != AreaCommand::openTurn);
        EXPECT_EQ(acted(between, u"A"_s, AreaCommand::openTurnTilt).fillingOverrides, door.fillingOverrides);
    }
}

TEST(AreaActions, hingesStandAtTheOuterSide)
{
    const auto hingeOf = [](const Construction& window, const QString& leaf) {
        const SectionNode root = acted(window, leaf, AreaCommand::openTurnTilt).rootSection;
        return findNode(root, leaf)->handleSide;
    };
    EXPECT_EQ(hingeOf(twoLeaves(), u"A"_s), u"right"_s);
    EXPECT_EQ(hingeOf(twoLeaves(), u"B"_s), u"left"_s);
    EXPECT_EQ(hingeOf(windowOf(pane(u"A"_s)), u"A"_s), u"right"_s) << "exactly in the middle";
    for (const double width : {419.0, 423.0, 1300.0, 2101.0}) { // where a ratio is not quite a third
        const Construction three =
            windowOf(split(vertical, {0.333, 0.667}, {pane(u"A"_s), pane(u"B"_s), pane(u"C"_s)}), width);
        EXPECT_EQ(hingeOf(three, u"B"_s), u"right"_s) << width;
    }

    Construction window = acted(twoLeaves(), u"B"_s, AreaCommand::openTurn);
    window = acted(window, u"B"_s, AreaCommand::handleRight);
    window = acted(window, u"B"_s, AreaCommand::openTurnTilt);
    EXPECT_EQ(window.rootSection.children[1].handleSide, u"right"_s) << "somebody has chosen it";
    window = acted(window, u"B"_s, AreaCommand::openTilt);
    EXPECT_EQ(window.rootSection.children[1].handleSide, u"right"_s) << "kept for the day it turns again";
    const Construction mirrored = acted(mirrorConstruction(window), u"B"_s, AreaCommand::openTurn);
    EXPECT_EQ(mirrored.rootSection.children[0].handleSide, u"left"_s);
    window = acted(window, u"B"_s, AreaCommand::openTurn);
    EXPECT_EQ(window.rootSection.children[1].handleSide, u"right"_s);

    PositionDraft assembly = singlePositionDraft(windowOf(pane(u"A"_s)));
    assembly.isAssembly = true;
    for (const auto& [side, hinge] :
        {std::pair(u"right"_s, u"left"_s), {u"left"_s, u"right"_s}, {u"top"_s, u"right"_s}}) {
        assembly.connections = {{.fromModuleIndex = 2, .toModuleIndex = 1, .side = side}};
        const Construction turned = applyAreaMenuAction(assembly, {.leafId = u"A"_s}, AreaCommand::openTurn);
        EXPECT_EQ(turned.rootSection.handleSide, hinge) << qPrintable(side);
    }
}

TEST(AreaActions, theHardwareOfAnArchComesAndGoesWithItsSash)
{
    Construction arch = sampleConstruction(u"arch-with-legs");
    arch.hardwareSelection = HardwareSelection();
    const QString sash = archLowerSash(arch)->paneId;
    const Construction fixed = acted(arch, sash, AreaCommand::openFixed);
    EXPECT_EQ(fixed.hardwareApplicability, ConfigApplicability::notApplicable);
    const Construction opened = acted(fixed, sash, AreaCommand::openTurn);
    EXPECT_EQ(opened.hardwareApplicability, ConfigApplicability::applicable);

    const Construction window =
        acted(acted(twoLeaves(), u"A"_s, AreaCommand::openTurn), u"A"_s, AreaCommand::openFixed);
    EXPECT_EQ(window.hardwareApplicability, ConfigApplicability::applicable);
}

TEST(AreaActions, aWindowThatWasADoorComesBackAsAWindow)
{
    const Construction door = officeDoor(1000, 2100, doorLeaf(u"A"_s));
    const Construction window = acted(door, u"A"_s, AreaCommand::openTurn);
    EXPECT_FALSE(isDoorConstruction(window));
    EXPECT_FALSE(isDoorConstruction(Construction::fromJson(window.toJson(false))));
}

TEST(AreaActions, aShtulpPairBecomesOneFixedPane)
{
    const Construction pair = sampleConstruction(u"shtulp-divided");
    const SectionNode fixed = acted(pair, pair.rootSection.paneId, AreaCommand::pairToFixed).rootSection;
    EXPECT_EQ(fixed.openingType, OpeningType::fixed);
    EXPECT_FALSE(leafHasInnerDivision(fixed));
}

TEST(SizeEdits, keepTheFrameWithinWhatCanBeBuilt)
{
    using enum OverallSizeKind;
    Construction slanted = sampleConstruction(u"trapezoid"); // 1600 on the left, 1100 on the right
    const Construction window = windowOf(pane(u"A"_s));
    const Construction circle = sampleConstruction(u"circle");
    const struct {
        const char* what;
        Construction from;
        OverallSizeKind kind;
        double mm, width, height;
    } cases[] = {
        {"too narrow", window, width, 299, 1000, 1000},
        {"narrowest", window, width, 300, 300, 1000},
        {"highest", window, height, 3000, 1000, 3000},
        {"too high", window, height, 3001, 1000, 1000},
        {"no side to change", window, leftHeight, 900, 1000, 1000},
        {"diameter", circle, height, 900, 900, 900},
        {"lower side", slanted, rightHeight, 1500, 1200, 1600},
        {"new taller side", slanted, rightHeight, 1700, 1200, 1700},
        {"side too low", slanted, leftHeight, 249, 1200, 1600},
        {"lower", slanted, height, 1101, 1200, 1101},
        {"as low as the shorter side", slanted, height, 1100, 1200, 1600},
    };
    for (const auto& [what, from, kind, mm, toWidth, toHeight] : cases) {
        const Construction sized = applyOverallSizeValue(from, kind, mm);
        EXPECT_EQ(sized.width, toWidth) << what;
        EXPECT_EQ(sized.height, toHeight) << what;
    }
    EXPECT_EQ(circleDiameterMm(applyOverallSizeValue(circle, width, 900).outerShape, 0), 900);
    EXPECT_EQ(historyLabelOf(circle, height), u"Изменение диаметра"_s);
    EXPECT_EQ(sizeOf(applyOverallSizeValue(slanted, rightHeight, 1500), leftHeight), 1600);

    const Construction arch = sampleConstruction(u"arch-with-legs"); // 1000 x 1800
    const Construction wider = applyOverallSizeValue(arch, width, 1400);
    EXPECT_GT(wider.rootSection.splitRatios.first(), arch.rootSection.splitRatios.first()) << "below the half circle";
    EXPECT_EQ(applyOverallSizeValue(wider, width, 1000), arch) << "it gave way for the time being";
    EXPECT_EQ(applyOverallSizeValue(arch, height, 600), arch) << "no legs are left for the sash";
}

TEST(Extenders, aSideHoldsFiveAndCornersAreAskedInOrder)
{
    using enum AdditionalProfileSide;
    Construction window = windowOf(pane(u"A"_s));
    const auto stack = [](AdditionalProfileSide side, int count) {
        return QList<AdditionalProfileItem>(count, extender(side, 0, 40));
    };
    window = withExtenders(window, left, stack(left, 7));
    EXPECT_EQ(additionalProfilesOnSide(window.additionalProfiles, left).size(), mostExtendersPerSide);
    EXPECT_TRUE(joinedCorners(window, left).isEmpty());
    window = withExtenders(window, top, stack(top, 1));
    EXPECT_EQ(joinedCorners(window, top), QList{AdditionalProfileCorner::topLeft});
    EXPECT_TRUE(joinedCorners(window, bottom).isEmpty()) << "it has none itself";
    const auto joined =
        withCornerJoint(window, AdditionalProfileCorner::topLeft, AdditionalProfileCornerJointPolicy::verticalExtends);
    EXPECT_EQ(joined.additionalProfiles.cornerJoints.topLeft, AdditionalProfileCornerJointPolicy::verticalExtends);

    QList<AdditionalProfileItem> reinforced = stack(top, 1);
    EXPECT_TRUE(sameExtenderStack(reinforced, stack(top, 1)));
    reinforced[0].useReinforcement = true;
    EXPECT_FALSE(sameExtenderStack(reinforced, stack(top, 1)));
}

} // namespace area_actions_test
