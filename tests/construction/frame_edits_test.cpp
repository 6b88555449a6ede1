#include "construction/edits/frame_edits.h"

#include "construction/edits/filling_edits.h"
#include "construction/edits/mirror.h"
#include "construction/profiles/chosen_profiles.h"
#include "samples/sample_parts.h"

#include <gtest/gtest.h>

namespace frame_edits_test {

using namespace Qt::StringLiterals;

namespace {

Construction fullWindow()
{
    Construction full = window(1500, 1300, columns({0.5}, {sash(u"A"_s, OpeningType::turnTilt), fixedPane(u"B"_s)}));
    full.hardwareSelection = HardwareSelection();
    full.fillingOverrides.insert(u"section:A"_s, sandwichPanel());
    full.additionalProfiles.items = {extender(AdditionalProfileSide::top, 0, 40)};
    full.decorativeBars = {{u"panes"_s, QJsonArray()}};
    return full;
}

ProfileFinishOption film(const QString& code, LaminationColor color, LaminationType side)
{
    return {.code = code,
        .label = code,
        .finishType = ProfileFinishType::filmLamination,
        .side = side,
        .legacyLaminationColor = color,
        .legacyLaminationType = side};
}

} // namespace

TEST(FrameEdits, anotherOutlineStartsWithOnePaneAndItsOwnSizes)
{
    const Construction before = fullWindow();
    struct Case {
        OuterShape outline;
        double width, height;
        bool isStraight;
    };
    for (const auto& [outline, width, height, isStraight] : {Case{circleOuterShape(1200), 1200, 1200, false},
             Case{{.kind = OuterShapeKind::circle}, 1300, 1300, false}, Case{triangleOuterShape(), 1500, 1300, false},
             Case{trapezoidOuterShape(1300, 1600, 900), 1500, 1600, true}}) {
        SCOPED_TRACE(nameOf(outline.kind).data());
        const Construction after = changeOuterShape(before, outline);
        EXPECT_EQ(after.width, width);
        EXPECT_EQ(after.height, height);
        EXPECT_EQ(constructionPaneCount(after), 1);
        EXPECT_FALSE(after.hardwareSelection || after.glassSnapshot);
        EXPECT_EQ(after.hardwareApplicability == ConfigApplicability::applicable, isStraight);
        EXPECT_TRUE(after.additionalProfiles.items.isEmpty());
        EXPECT_EQ(after.decorativeBars.isEmpty(), !isStraight);
    }
    // A circle that was only tried leaves no trace in the size, a diameter that was chosen does.
    const Construction round = changeOuterShape(before, circleOuterShape(1300));
    EXPECT_EQ(changeOuterShape(round, {}).width, before.width);
    EXPECT_EQ(changeOuterShape(changeOuterShape(round, circleOuterShape(900)), {}).width, 900);
    // The same kind keeps what stands in it.
    const Construction slanted = changeOuterShape(before, trapezoidOuterShape(1300, 1600, 900));
    const Construction lower = changeOuterShape(slanted, trapezoidOuterShape(1300, 1400, 900));
    EXPECT_EQ(lower.height, 1400);
    EXPECT_EQ(lower.rootSection, slanted.rootSection);

    Construction without = before;
    without.hardwareApplicability = ConfigApplicability::notApplicable;
    EXPECT_EQ(changeOuterShape(without, slanted.outerShape).hardwareApplicability, ConfigApplicability::notApplicable);
}

TEST(FrameEdits, onlyARectangularDoorTakesAnAluminiumThreshold)
{
    Construction door = window(1000, 2100, doorLeaf(u"A"_s));
    EXPECT_EQ(setDoorThreshold(door, DoorThresholdMode::aluminum, {}).doorThreshold.mode, DoorThresholdMode::aluminum);
    door.outerShape = trapezoidOuterShape(2100, 2100, 1800);
    EXPECT_EQ(setDoorThreshold(door, DoorThresholdMode::aluminum, {}), door);
    door.doorThreshold = DoorThreshold::aluminum();
    EXPECT_EQ(setDoorThreshold(door, DoorThresholdMode::frame, {}).doorThreshold.mode, DoorThresholdMode::frame);
}

TEST(FrameEdits, extendersGoWithTheirSystem)
{
    const Construction before = withProfileSystem(fullWindow(), ConstructorCatalogItem{.id = u"s60"_s});
    EXPECT_EQ(applyProfileSystemChange(before, ConstructorCatalogItem{.id = u"s60"_s}), before);
    const Construction after = applyProfileSystemChange(before, ConstructorCatalogItem{.id = u"s70"_s});
    EXPECT_EQ(profileSystemIdOf(after), u"s70"_s);
    EXPECT_TRUE(after.additionalProfiles.items.isEmpty());
}

TEST(FrameEdits, aFilmIsStoredWithTheArticleThatWasPressed)
{
    const QList<ProfileFinishOption> films{film(u"oak-a"_s, LaminationColor::goldenOak, LaminationType::outside),
        film(u"oak-b"_s, LaminationColor::goldenOak, LaminationType::outside)};
    const FinishChoice second{LaminationColor::goldenOak, LaminationType::outside, u"oak-b"_s};
    Construction window = fullWindow();
    window.decorativeBars = {{u"variant"_s, QJsonObject{{u"finishMode"_s, u"matching_frame"_s}}}};
    window.additionalProfiles.items[0].finishMode = AdditionalProfileFinishMode::matchingFrame;
    window = setLaminationColor(window, second, films);
    EXPECT_EQ(window.profileFinish->code, u"oak-b"_s);
    EXPECT_EQ(window.laminationType, LaminationType::outside);
    EXPECT_EQ(window.decorativeBars[u"variant"_s][u"outsideColor"_s], u"golden_oak"_s);
    EXPECT_EQ(window.additionalProfiles.items[0].finishMode, AdditionalProfileFinishMode::matchingFrame);
    const Construction white = setLaminationColor(window, {}, films);
    EXPECT_EQ(white.decorativeBars[u"variant"_s][u"outsideColor"_s], u"white"_s);
    EXPECT_EQ(white.additionalProfiles.items[0].finishMode, AdditionalProfileFinishMode::white);
    EXPECT_EQ(setLaminationColor(white, second, films).additionalProfiles, window.additionalProfiles);

    EXPECT_EQ(setProfileFinish(window, std::nullopt), window); // only a coating is taken away
    ProfileFinishOption acrylic{
        .code = u"asa"_s, .finishType = ProfileFinishType::acrylicCoating, .isSelectable = false};
    EXPECT_EQ(setProfileFinish(window, acrylic), window);
    acrylic.isSelectable = true;
    window = setProfileFinish(window, acrylic);
    EXPECT_EQ(window.lamination, LaminationColor::none);
    EXPECT_FALSE(setProfileFinish(window, std::nullopt).profileFinish);
}

TEST(FillingEdits, areasAreCountedAsTheyCanBeFilled)
{
    SectionNode cut = fixedPane(u"A"_s);
    cut.innerSplitDirection = u"horizontal"_s;
    cut.innerSplitRatios = {0.3, 0.6};
    SectionNode openingCut = cut;
    openingCut.openingType = OpeningType::turn;
    SectionNode pair = shtulpPair(u"A"_s, u"right"_s);
    SectionNode cutPair = pair;
    cutPair.shtulpLeftInnerDirection = u"horizontal"_s;
    cutPair.shtulpLeftInnerRatios = {0.5};
    for (const auto& [node, count] : {std::pair(initSectionNode(cut), 1), {initSectionNode(openingCut), 3}, {pair, 2},
             {cutPair, 3}, {columns({0.5}, {pair, fixedPane(u"B"_s)}), 3}})
        EXPECT_EQ(constructionPaneCount(window(1300, 1400, node)), count);
}

TEST(FillingEdits, aCommonFillingTakesThoseOfSingleAreasAway)
{
    Construction window = fullWindow();
    EXPECT_TRUE(hasDifferingAreaFillings(window));
    const ConstructorCatalogItem glass{.id = u"g24"_s, .thicknessMm = 24};
    window = applyFillingChoice(window, glass);
    EXPECT_EQ(window.glassSnapshot->id, u"g24"_s);
    EXPECT_TRUE(window.fillingOverrides.isEmpty());

    window = applyAreaFilling(window, u"section:B"_s, glass);
    EXPECT_FALSE(hasDifferingAreaFillings(window)); // the same one
    window = applyFillingMode(window, GlassSelectionMode::withoutGlass);
    EXPECT_FALSE(window.glassSnapshot || isGlassApplicable(window));
    EXPECT_TRUE(isGlassApplicable(applyAreaFilling(window, u"section:B"_s, glass)));
}

} // namespace frame_edits_test
