#include "construction/settled_construction.h"

#include "construction/edits/cut_geometry.h"
#include "construction/edits/frame_edits.h"
#include "construction/edits/hardware_edits.h"
#include "construction/edits/mirror.h"
#include "construction/edits/opening_types.h"
#include "construction/filling/filling_rules.h"
#include "construction/geometry/area_keys.h"
#include "construction/hardware/patio.h"
#include "construction/profiles/chosen_profiles.h"
#include "construction/profiles/threshold_rules.h"
#include "samples/sample_constructions.h"
#include "samples/sample_parts.h"
#include "tests/construction/small_production.h"

#include <gtest/gtest.h>

namespace settled_construction_test {

using namespace Qt::StringLiterals;

namespace {

// Settling twice must give the same, whatever is tested.
Construction settled(
    const Construction& construction, const ProductionData& production, const Construction* opened = nullptr)
{
    const Construction once = settledConstruction(construction, {.production = production, .opened = opened});
    EXPECT_EQ(settledConstruction(once, {.production = production, .opened = opened}), once);
    return once;
}

Construction newWindow(const SectionNode& root)
{
    return {.rootSection = root};
}

QString idOf(const std::optional<ProfileElementSnapshot>& element)
{
    return element ? element->id : u"-"_s;
}

// "frame sash stulp mullion"
QString profilesOf(const Construction& window)
{
    const ProfileSnapshot& profiles = *window.profileSnapshot;
    return QStringList{idOf(profiles.frameElement), idOf(profiles.sashElement), idOf(profiles.stulpElement),
        idOf(profiles.mullionElement)}
        .join(u' ');
}

} // namespace

TEST(SettledConstruction, aNewWindowGetsWhatItsPartsNeed)
{
    const struct {
        SectionNode root;
        QString profiles;
    } cases[] = {
        {fixedPane(u"A"_s), u"f-light - - -"_s},
        {sash(u"A"_s, OpeningType::turn), u"f-light s - -"_s},
        {shtulpPair(u"A"_s, u"left"_s), u"f-light s t -"_s},
        {columns({0.5}, {fixedPane(u"A"_s), fixedPane(u"B"_s)}), u"f-light - - m"_s},
        {doorLeaf(u"A"_s), u"f-light d-out - -"_s},
    };
    for (const auto& [root, profiles] : cases)
        EXPECT_EQ(profilesOf(settled(newWindow(root), productionWith())), profiles);

    const Construction window = settled(newWindow(cases[3].root), productionWith());
    EXPECT_EQ(window.profileSnapshot->id, u"s70"_s) << "The production's usual system";
    EXPECT_EQ(idOf(window.profileSnapshot->frameReinforcementElement), u"r-thin"_s);
    EXPECT_EQ(window.frameWidth, 65);
    EXPECT_EQ(window.profileSnapshot->drawing.frameVisibleMm, 65);
    EXPECT_EQ(window.profileSnapshot->drawing.mullionHalfMm, 10);
}

TEST(SettledConstruction, withoutAnswersNothingIsChosen)
{
    const Construction window = newWindow(sash(u"A"_s, OpeningType::turn));
    EXPECT_EQ(settled(window, {}), window);

    const Construction other = settled(window, productionWith(u"s60"_s)); // its elements are still on their way
    EXPECT_EQ(other.profileSnapshot->id, u"s70"_s);
    EXPECT_EQ(profilesOf(other), u"- - - -"_s);
    EXPECT_EQ(other.frameWidth, 60);
}

TEST(SettledConstruction, anotherSystemStartsAnewAndKeepsWhatItCanHold)
{
    Construction window = newWindow(fixedPane(u"A"_s));
    window.glassSnapshot = glassSnapshotOf(catalogGlass(u"g32"_s, 32));
    window = settled(window, productionWith());
    EXPECT_EQ(idOf(window.profileSnapshot->glazingBeadElementsByThickness.value(32)), u"b32"_s);

    ProductionData smaller = productionWith(u"s60"_s);
    smaller.elements.get()->removeIf([](const ProfileCatalogElement& it) { return it.id == "b32"_L1; });
    window = withProfileSystem(window, *smaller.profileSystem(u"s60"_s));
    EXPECT_EQ(settled(window, productionWith()).glassSnapshot->id, u"g32"_s) << "Those are another system's beads";
    EXPECT_FALSE(settled(window, smaller).glassSnapshot);
}

TEST(SettledConstruction, aChosenProfileBringsWhatBelongsToIt)
{
    const ProductionData production = productionWith();
    Construction door = newWindow(doorLeaf(u"A"_s));
    door.doorThreshold = DoorThreshold::aluminum();
    door = settled(door, production);
    EXPECT_EQ(door.doorThreshold.thresholdHeightMm, 20);
    door = settled(withProfileElement(door, *production.element(u"f-heavy"_s)), production);
    EXPECT_EQ(door.doorThreshold.thresholdHeightMm, 35.5);
    EXPECT_EQ(door.frameWidth, 74);
    EXPECT_EQ(idOf(door.profileSnapshot->frameReinforcementElement), u"r-thick"_s);

    door.rootSection = sash(u"A"_s, OpeningType::turn);
    const Construction window = settled(door, production);
    EXPECT_EQ(profilesOf(window), u"f-heavy s - -"_s) << "A window has no sash of a door";
    EXPECT_EQ(window.doorThreshold, DoorThreshold()) << "It would be drawn, but not stored";
    door = window;
    door.rootSection = doorLeaf(u"A"_s);
    door = settled(door, production);
    EXPECT_EQ(door.doorThreshold.thresholdHeightMm, 35.5) << "A window by mistake";

    Construction slanted = settled(changeOuterShape(door, trapezoidOuterShape(2100, 2100, 1800)), production);
    for (const auto& [outline, heightMm] : {std::pair(slanted.outerShape, 0.0), std::pair(OuterShape(), 35.5)}) {
        slanted = changeOuterShape(slanted, outline);
        slanted.rootSection = doorLeaf(u"A"_s);
        slanted = settled(slanted, production);
        EXPECT_EQ(slanted.doorThreshold.thresholdHeightMm, heightMm) << "Only a rectangular door has it";
    }
}

TEST(SettledConstruction, aDoorOpensToTheSideThatWasChosenForIt)
{
    const ProductionData production = productionWith(), other = productionWith(u"s60"_s);
    Construction door = settled(newWindow(doorLeaf(u"A"_s)), production);
    door = settled(withProfileElement(door, *production.element(u"d-in"_s)), production);
    const auto inOtherSystem = [&](const Construction& construction) {
        return settled(withProfileSystem(construction, *other.profileSystem(u"s60"_s)), other);
    };
    EXPECT_EQ(profilesOf(inOtherSystem(door)), u"f-light d-in - -"_s);

    Construction window = door;
    window.rootSection = sash(u"A"_s, OpeningType::turn);
    followLeaves(window, door);
    window = settled(window, production);
    for (Construction again : {window, inOtherSystem(window)}) {
        again.rootSection = door.rootSection;
        const bool isOther = profileSystemIdOf(again) == u"s60"_s;
        EXPECT_EQ(profilesOf(settled(again, isOther ? other : production)), u"f-light d-in - -"_s);
    }

    ProductionData outwardOnly = other;
    outwardOnly.elements.get()->removeIf([](const ProfileCatalogElement& it) { return it.id == "d-in"_L1; });
    const Construction turned = settled(withProfileSystem(door, *other.profileSystem(u"s60"_s)), outwardOnly);
    EXPECT_EQ(profilesOf(turned), u"f-light d-out - -"_s);
    EXPECT_TRUE(opensOtherThanWanted(turned));
    EXPECT_EQ(profilesOf(settled(withProfileSystem(turned, *production.profileSystem(u"s70"_s)), production)),
        u"f-light d-in - -"_s);
}

TEST(SettledConstruction, whatWasChosenInAProfileSystemComesBackWithIt)
{
    const ProductionData production = productionWith(), other = productionWith(u"s60"_s);
    Construction door = settled(newWindow(doorLeaf(u"A"_s)), production);
    for (const QString& id : {u"f-heavy"_s, u"d-in"_s})
        door = settled(withProfileElement(door, *production.element(id)), production);
    Construction elsewhere = settled(withProfileSystem(door, *other.profileSystem(u"s60"_s)), other);
    const auto back = [&](const Construction* opened) {
        const Construction again = withProfileSystem(elsewhere, *production.profileSystem(u"s70"_s));
        return profilesOf(settledConstruction(again, {.production = production, .opened = opened}));
    };
    EXPECT_EQ(back(nullptr), u"f-heavy d-in - -"_s);
    elsewhere = settled(withProfileElement(elsewhere, *other.element(u"d-out"_s)), other);
    EXPECT_EQ(back(nullptr), u"f-heavy d-out - -"_s) << "It opens as it did last";
    EXPECT_EQ(back(&door), u"f-heavy d-out - -"_s);
}

// Only its kind is stored, and nobody has changed anything when the production's height comes.
TEST(SettledConstruction, anUntouchedDoorStandsOnTheThresholdOfTheProduction)
{
    const ProductionData production = productionWith();
    Construction door = newWindow(doorLeaf(u"A"_s));
    door.doorThreshold = DoorThreshold::aluminum();
    door = settled(withProfileElement(settled(door, production), *production.element(u"f-heavy"_s)), production);
    const Construction stored = Construction::fromJson(door.toJson(false));
    const Construction opened = settled(stored, production, &stored);
    EXPECT_EQ(opened.doorThreshold.thresholdHeightMm, 35.5);
    EXPECT_EQ(opened.toJson(false), stored.toJson(false));
    Construction lower = opened; // as a profile with a low threshold has left it
    lower.doorThreshold.thresholdHeightMm = lower.doorThreshold.sashOverlapMm = 5;
    EXPECT_EQ(withThresholdOfProduction(lower, production), opened);
    ProductionData late = production;
    late.rules.expect();
    EXPECT_EQ(awaitedBy(opened, {.production = late, .opened = &stored}), AwaitedData()) << "as one that is untouched";
}

TEST(SettledConstruction, aSashThatComesBackHasTheProfileThatWasChosenForIt)
{
    const ProductionData production = productionWith();
    Construction window = settled(newWindow(sash(u"A"_s, OpeningType::turn)), production);
    window = settled(withProfileElement(window, *production.element(u"s-heavy"_s)), production);
    window.rootSection.openingType = OpeningType::fixed;
    window = settled(window, production);
    EXPECT_EQ(profilesOf(window), u"f-light - - -"_s);
    window.rootSection.openingType = OpeningType::tilt;
    EXPECT_EQ(profilesOf(settled(window, production)), u"f-light s-heavy - -"_s);
    window.rootSection = doorLeaf(u"A"_s);
    window = settled(window, production);
    EXPECT_EQ(profilesOf(window), u"f-light d-out - -"_s);
    window.rootSection = sash(u"A"_s, OpeningType::turn);
    EXPECT_EQ(profilesOf(settled(window, production)), u"f-light s-heavy - -"_s);
}

TEST(SettledConstruction, anOlderPositionThatNamesArticlesHasItsOwnSashAgain)
{
    const ProductionData production = productionWith();
    Construction opened = newWindow(sash(u"A"_s, OpeningType::turn));
    opened.profileSnapshot = ProfileSnapshot{.id = u"s70"_s, .sashArticle = u"S-HEAVY"_s};
    Construction window = opened;
    window.rootSection.openingType = OpeningType::fixed;
    window = settled(window, production, &opened);
    EXPECT_EQ(profilesOf(window), u"f-light - - -"_s);
    window.rootSection.openingType = OpeningType::tilt;
    EXPECT_EQ(profilesOf(settled(window, production, &opened)), u"f-light s-heavy - -"_s);
}

TEST(SettledConstruction, whatThePositionWasOpenedWithStays)
{
    const ProductionData production = productionWith();
    Construction opened = newWindow(columns({0.5}, {sash(u"A"_s, OpeningType::turn), fixedPane(u"B"_s)}));
    opened.profileSnapshot = ProfileSnapshot{.id = u"s70"_s,
        .frameElement = ProfileElementSnapshot{.id = u"f-old"_s, .article = u"F-OLD"_s, .widthMm = 70},
        .sashElement = ProfileElementSnapshot{.id = u"s-heavy"_s, .role = u"sash"_s},
        .glazingBeadElementsByThickness = {{52, {.id = u"b52"_s, .role = u"glazing_bead"_s}}}};
    opened.glassSnapshot = GlassSnapshot{.id = u"g52"_s, .thicknessMm = 52};
    opened.lamination = LaminationColor::mahogany;
    opened.laminationType = LaminationType::both;
    EXPECT_EQ(settled(opened, production, &opened), opened);

    Construction wider = opened;
    wider.width += 100;
    wider = settled(wider, production, &opened);
    EXPECT_EQ(profilesOf(wider), u"f-old s-heavy - m"_s);
    EXPECT_EQ(wider.frameWidth, 70);
    EXPECT_EQ(wider.glassSnapshot, opened.glassSnapshot);
    EXPECT_EQ(idOf(wider.profileSnapshot->glazingBeadElementsByThickness.value(52)), u"b52"_s);
    EXPECT_EQ(wider.lamination, LaminationColor::mahogany);

    Construction closed = wider;
    closed.rootSection.children[0] = fixedPane(u"A"_s);
    closed = settled(closed, production, &opened);
    EXPECT_EQ(profilesOf(closed), u"f-old - - m"_s);
    closed.rootSection.children[0] = sash(u"A"_s, OpeningType::tilt);
    EXPECT_EQ(profilesOf(settled(closed, production, &opened)), u"f-old s-heavy - m"_s);

    Construction other = withProfileSystem(wider, *production.profileSystem(u"s60"_s));
    other = settled(other, productionWith(u"s60"_s), &opened);
    EXPECT_EQ(profilesOf(other), u"f-light s - m"_s);
    EXPECT_FALSE(other.glassSnapshot);
    EXPECT_EQ(other.lamination, LaminationColor::none);
    const Construction back = withProfileSystem(other, *production.profileSystem(u"s70"_s));
    EXPECT_EQ(profilesOf(settled(back, production, &opened)), u"f-old s-heavy - m"_s);
}

TEST(SettledConstruction, aSavedProfileKeepsTheWidthThatWasStoredBesideIt)
{
    ProductionData production = productionWith();
    production.catalogs.profileSystems[1].sashWidthMm = 50; // a window's
    Construction opened = newWindow(doorLeaf(u"A"_s));
    opened.profileSnapshot = ProfileSnapshot{.id = u"s70"_s,
        .frameArticle = u"F-OLD"_s,
        .sashArticle = u"D-OLD"_s,
        .frameWidthMm = 72,
        .frameElement = ProfileElementSnapshot{.id = u"f-old"_s},
        .sashElement = ProfileElementSnapshot{
            .id = u"d-old"_s, .role = u"sash"_s, .notes = u"[PROFILE_USAGE:door_sash_inward]"_s}};
    Construction wider = opened;
    wider.width += 100;
    wider = settled(wider, production, &opened);
    EXPECT_EQ(profilesOf(wider), u"f-old d-old - -"_s);
    EXPECT_EQ(wider.profileSnapshot->frameArticle, u"F-OLD"_s);
    EXPECT_EQ(wider.frameWidth, 72);
    EXPECT_EQ(wider.profileSnapshot->sashWidthMm, std::nullopt);
    EXPECT_EQ(wider.sashWidth, opened.sashWidth);
}

TEST(SettledConstruction, aDoorNeverKeepsTheSashOfAWindowThatIsOnlyNamed)
{
    Construction opened = newWindow(sash(u"A"_s, OpeningType::turn));
    opened.profileSnapshot = ProfileSnapshot{.id = u"s70"_s, .sashArticle = u"S-HEAVY"_s};
    Construction wider = opened;
    wider.width += 100;
    EXPECT_EQ(profilesOf(settled(wider, productionWith(), &opened)), u"f-light s-heavy - -"_s);
    Construction door = opened;
    door.rootSection = doorLeaf(u"A"_s);
    door = settled(door, productionWith(), &opened);
    EXPECT_EQ(profilesOf(door), u"f-light d-out - -"_s);
    EXPECT_EQ(door.profileSnapshot->sashArticle, u"D-OUT"_s);
}

// The glass of a saved position was ordered by the sizes that stand there.
TEST(SettledConstruction, aProfileThatIsOfferedNoLongerKeepsItsSizesAndItsReinforcement)
{
    const ProductionData production = productionWith();
    const ProfileElementSnapshot steel{.id = u"r-old"_s, .role = u"reinforcement"_s};
    Construction opened = newWindow(columns({0.5}, {sash(u"A"_s, OpeningType::turn), fixedPane(u"B"_s)}));
    opened.profileSnapshot = ProfileSnapshot{.id = u"s70"_s,
        .sashElement = ProfileElementSnapshot{.id = u"s-old"_s, .role = u"sash"_s, .profileVisibleMm = 70},
        .mullionElement = ProfileElementSnapshot{.id = u"m-old"_s, .role = u"mullion"_s, .widthMm = 84},
        .sashReinforcementElement = steel,
        .mullionReinforcementElement = steel,
        .drawing = {.frameVisibleMm = 60, .mullionHalfMm = 22.5, .sashTotalMm = 64, .sashOverlapFrameMm = 11}};
    Construction wider = opened;
    wider.width += 100;
    wider = settled(wider, production, &opened);
    const ProfileDrawingMetrics& sizes = wider.profileSnapshot->drawing;
    EXPECT_EQ(sizes.frameVisibleMm, 65) << "the catalog's frame";
    EXPECT_EQ(sizes.mullionHalfMm, 22.5);
    EXPECT_EQ(sizes.sashTotalMm, 64);
    EXPECT_EQ(sizes.sashOverlapFrameMm, 11);

    Construction closed = wider;
    closed.rootSection = fixedPane(u"A"_s);
    closed = settled(closed, production, &opened);
    EXPECT_FALSE(closed.profileSnapshot->sashReinforcementElement);
    closed.rootSection = opened.rootSection;
    const Construction back = settled(closed, production, &opened);
    EXPECT_EQ(profilesOf(back), u"f-light s-old - m-old"_s);
    EXPECT_EQ(idOf(back.profileSnapshot->sashReinforcementElement), u"r-old"_s);
    EXPECT_EQ(idOf(back.profileSnapshot->mullionReinforcementElement), u"r-old"_s);
    EXPECT_EQ(back.profileSnapshot->drawing, sizes);
}

TEST(SettledConstruction, withoutAUsualOneTheFirstThatCanBeHadIsTaken)
{
    ProductionData production = productionWith();
    ProfileCatalogElement& light = production.elements.get()->first();
    light.defaultReinforcementElementId.clear();
    const Construction window = newWindow(fixedPane(u"A"_s));
    EXPECT_EQ(idOf(settled(window, production).profileSnapshot->frameReinforcementElement), u"r-thin"_s);
    light.isDefault = light.isEnabledForProduction = false;
    EXPECT_EQ(profilesOf(settled(window, production)), u"f-heavy - - -"_s);
}

TEST(SettledConstruction, beadsStayWhileNobodyKnowsHowThickTheirFillingIs)
{
    Construction opened = newWindow(fixedPane(u"A"_s));
    opened.glassSnapshot = GlassSnapshot{.id = u"g-old"_s};
    opened.profileSnapshot = ProfileSnapshot{.id = u"s70"_s,
        .label = u"S70"_s,
        .glazingBeadElement = ProfileElementSnapshot{.id = u"b-old"_s},
        .glazingBeadElementsByThickness = {{52, {.id = u"b52"_s}}}};
    Construction wider = opened;
    wider.width += 100;
    wider = settled(wider, productionWith(), &opened);
    EXPECT_EQ(idOf(wider.profileSnapshot->glazingBeadElement), u"b-old"_s);
    EXPECT_EQ(
        wider.profileSnapshot->glazingBeadElementsByThickness, opened.profileSnapshot->glazingBeadElementsByThickness);
}

TEST(SettledConstruction, anOlderPositionThatOnlyNamesItsPartsIsCompleted)
{
    Construction opened = newWindow(fixedPane(u"A"_s));
    opened.profileSnapshot = ProfileSnapshot{.id = u"s60"_s};
    opened.glassSnapshot = GlassSnapshot{.id = u"g24"_s};
    const Construction window = settled(opened, productionWith(u"s60"_s), &opened);
    EXPECT_EQ(profilesOf(window), u"f-light - - -"_s);
    EXPECT_EQ(window.profileSnapshot->label, u"S60"_s);
    EXPECT_EQ(window.glassSnapshot->thicknessMm, 24);

    opened.glassSnapshot->label = u"4-16-4"_s; // some say what it is called, too
    EXPECT_EQ(settled(opened, productionWith(u"s60"_s), &opened).glassSnapshot, window.glassSnapshot);
}

TEST(SettledConstruction, fillingsGoWithTheirAreas)
{
    const GlassSnapshot panel = glassSnapshotOf(catalogGlass(u"g24"_s, 24));
    SectionNode divided = sash(u"B"_s, OpeningType::turn);
    divided.innerSplitDirection = u"horizontal"_s;
    divided.innerSplitRatios = {0.5};
    SectionNode pair = shtulpPair(u"C"_s, u"left"_s);
    pair.shtulpRightInnerDirection = u"horizontal"_s;
    pair.shtulpRightInnerRatios = {0.5};
    Construction window = newWindow(columns({0.3, 0.6}, {fixedPane(u"A"_s), initSectionNode(divided), pair}));
    const QStringList areas{sectionAreaKey(u"A"_s), innerAreaKey(u"B"_s, u"1"_s), innerAreaKey(u"B"_s, u"2"_s),
        shtulpAreaKey(u"C"_s, true, u"0"_s), shtulpAreaKey(u"C"_s, false, u"1"_s),
        shtulpAreaKey(u"C"_s, false, u"2"_s)};
    for (const QString& key : areas + QStringList{sectionAreaKey(u"gone"_s), innerAreaKey(u"B"_s, u"3"_s)})
        window.fillingOverrides.insert(key, panel);
    window.fillingOverrides.insert(sectionAreaKey(u"B"_s), GlassSnapshot{.id = u"g-old"_s}); // none of its cells has it
    const Construction kept = settled(window, productionWith());
    EXPECT_EQ(QSet<QString>(kept.fillingOverrides.keyBegin(), kept.fillingOverrides.keyEnd()),
        QSet<QString>(areas.begin(), areas.end()));
    EXPECT_EQ(idOf(kept.profileSnapshot->glazingBeadElementsByThickness.value(24)), u"b24"_s);
    EXPECT_EQ(kept.glassSnapshot, panel) << "each of them has it";
    window.fillingOverrides.remove(areas.first());
    EXPECT_FALSE(settled(window, productionWith()).glassSnapshot) << "nobody has chosen one for the first pane";

    window.glassApplicability = ConfigApplicability::notApplicable;
    const Construction empty = settled(window, productionWith());
    EXPECT_TRUE(empty.fillingOverrides.isEmpty());
    EXPECT_TRUE(empty.profileSnapshot->glazingBeadElementsByThickness.isEmpty());
}

TEST(AvailableGlassTypes, aSavedFillingIsCalledDisabledOnlyWhenTheCatalogSaysSo)
{
    Construction opened;
    opened.glassSnapshot = GlassSnapshot{.id = u"g-old"_s};
    EXPECT_FALSE(availableGlassTypes({}, opened, true).value(0).disabledInProduction);
    EXPECT_TRUE(availableGlassTypes(productionWith(), opened, true).value(0).disabledInProduction);
}

TEST(SettledConstruction, finishesFollowWhatIsSold)
{
    ProductionData production = productionWith();
    auto films = legacyFinishOptions({.code = u"anthracite"_s, .label = u"Антрацит"_s});
    ProfileFinishOption twin = films.first();
    twin.code = u"other-supplier"_s;
    const ProfileFinishOption paint{.code = u"ral"_s, .finishType = ProfileFinishType::paint};
    *production.finishes.get() = films + QList{twin, paint};

    Construction window = newWindow(fixedPane(u"A"_s));
    window.lamination = LaminationColor::anthracite;
    window.laminationType = LaminationType::outside;
    EXPECT_EQ(settled(window, production).profileFinish->code, u"legacy_anthracite_outside"_s);
    window.profileFinish = profileFinishFromOption(twin);
    EXPECT_EQ(settled(window, production).profileFinish->code, u"other-supplier"_s) << "The one that was chosen";
    window.lamination = LaminationColor::mahogany;
    EXPECT_EQ(settled(window, production).laminationType, LaminationType::none);

    Construction painted = newWindow(fixedPane(u"A"_s));
    painted.profileFinish = profileFinishFromOption(paint);
    EXPECT_EQ(settled(painted, production).profileFinish->code, u"ral"_s);
    *production.finishes.get() = films;
    painted = settled(painted, production);
    EXPECT_FALSE(painted.profileFinish);
    *production.finishes.get() = {paint};
    EXPECT_EQ(settled(painted, production).profileFinish->code, u"ral"_s) << "a system that is made in it";
    EXPECT_FALSE(settled(setLaminationColor(painted, {}, {}), production).profileFinish) << "white was chosen";
    production.finishes.get()->clear();
    window.lamination = LaminationColor::anthracite;
    EXPECT_EQ(settled(window, production).lamination, LaminationColor::anthracite) << "Nobody can tell";
}

TEST(SettledConstruction, chosenHardwareComesBackWhenItFitsAgain)
{
    const ProductionData production = productionWith();
    Construction window = newWindow(sash(u"A"_s, OpeningType::turnTilt));
    window.hardwareSelection =
        HardwareSelection{.systemCode = u"maco-multi-matic-v1"_s, .macoOptions = {u"opening_restrictor"_s}};
    const Construction stored = window; // nothing has settled it yet
    window = settled(window, production);
    const auto opened = [&](Construction construction, OpeningType type) {
        construction.rootSection = sash(u"A"_s, type);
        return settled(construction, production);
    };
    const Construction tilting = opened(window, OpeningType::tilt);
    EXPECT_EQ(tilting.hardwareSelection->macoOptions, QStringList());
    EXPECT_EQ(opened(tilting, OpeningType::turnTilt).hardwareSelection, window.hardwareSelection);

    const Construction round = settled(changeOuterShape(stored, circleOuterShape(1200)), production);
    EXPECT_FALSE(round.hardwareSelection);
    const Construction straight = settled(changeOuterShape(round, OuterShape()), production);
    EXPECT_EQ(opened(straight, OpeningType::turnTilt).hardwareSelection, window.hardwareSelection);
}

TEST(SettledConstruction, hardwareComesWithTheFirstSash)
{
    ProductionData production = productionWith();
    Construction window = newWindow(fixedPane(u"A"_s));
    EXPECT_FALSE(settled(window, production).hardwareSelection);
    window.rootSection = sash(u"A"_s, OpeningType::turnTilt);
    EXPECT_EQ(settled(window, production).hardwareSelection->systemCode, u"maco-multi-matic-v1"_s);
    const Construction stored = newWindow(fixedPane(u"A"_s));
    EXPECT_EQ(settled(window, production, &stored).hardwareSelection->systemCode, u"maco-multi-matic-v1"_s);
    EXPECT_FALSE(settledConstruction(window, {.production = production, .isHardwareDeferred = true}).hardwareSelection);

    production.hardwareSystems.expect();
    EXPECT_FALSE(settled(window, production).hardwareSelection);
    production.hardwareSystems.fail(u"Нет связи"_s);
    EXPECT_FALSE(settled(window, production).hardwareSelection) << "Nobody knows which one is the usual one";

    window.hardwareSelection = HardwareSelection{.tiltFirst = true};
    EXPECT_TRUE(settled(window, production).hardwareSelection->tiltFirst);
    window.rootSection.openingType = OpeningType::turn;
    EXPECT_FALSE(settled(window, production).hardwareSelection->tiltFirst);
    window.rootSection = doorLeaf(u"A"_s);
    EXPECT_FALSE(settled(window, production).hardwareSelection);
}

TEST(SettledConstruction, aCopyOfAWindowWithoutStoredHardwareGetsTheSame)
{
    const ProductionData production = productionWith();
    const Construction opened = newWindow(sash(u"A"_s, OpeningType::turnTilt));
    Construction wider = opened;
    wider.width += 10;
    for (const bool isCopy : {false, true})
        EXPECT_EQ(settledConstruction(wider, {.production = production, .opened = &opened, .isCopy = isCopy})
                      .hardwareSelection->systemCode,
            u"futuruss-v1"_s);
}

// The production offers fixed handles and white covers only by now.
TEST(SettledConstruction, storedHardwareStaysUntilSomebodyChooses)
{
    using enum HardwareHandleMode;
    ProductionData production = productionWith();
    production.rules.get()->handleModes = {{kys}, kys};
    const HardwareSelection cases[] = {
        {.antiBurglary = true, .hingeCoverFinish = u"bronze"_s},
        {.tiltFirst = true, .hingeCoverFinish = u"gold"_s},
        {.microvent = true, .mishandlingDevice = true, .hingeCoverFinish = u"white"_s},
        {.systemCode = u"maco-multi-matic-v1"_s, .macoOptions = {u"ventilator"_s}, .hingeCoverFinish = u"white"_s},
        {.systemCode = u"maker-of-old-v1"_s, .handleMode = kys, .antiBurglary = true, .hingeCoverFinish = u"silver"_s},
    };
    for (const HardwareSelection& stored : cases) {
        Construction opened = newWindow(sash(u"A"_s, OpeningType::turnTilt));
        opened.hardwareSelection = stored;
        Construction wider = opened;
        wider.width += 10;
        EXPECT_EQ(settled(wider, production, &opened).hardwareSelection, stored) << stored.systemCode.toStdString();
    }

    Construction opened = newWindow(sash(u"A"_s, OpeningType::turnTilt));
    opened.hardwareSelection = cases[0];
    Construction colored = opened;
    colored.lamination = LaminationColor::anthracite;
    EXPECT_EQ(settled(colored, production, &opened).hardwareSelection->hingeCoverFinish, u"champagne"_s);
    const Construction chosen = setHandleMode(opened, {.handleModes = {{kys}, kys}}, kys);
    EXPECT_EQ(settled(chosen, production, &opened).hardwareSelection->handleMode, kys);
    EXPECT_EQ(chosen.hardwareSelection->hingeCoverFinish, u"bronze"_s);
}

// Unless the company sells it no longer, or the maker before left no choice.
TEST(SettledConstruction, anotherMakerOfHardwareStartsWithTheHandleThatWasChosen)
{
    using enum HardwareHandleMode;
    const QString accado = u"accado-v1"_s, maco = u"maco-multi-matic-v1"_s, roto = u"roto-nx-pvc-v1"_s;
    const struct {
        HardwareSelection stored;
        HandleModeSettings sold;
        QString maker;
        HardwareHandleMode handle;
    } cases[] = {
        {{.systemCode = maco, .handleMode = kys}, {{kyo}, kyo}, accado, kyo},
        {{.systemCode = accado, .handleMode = kyo}, {{kys}, kys}, maco, kys},
        {{.systemCode = accado, .handleMode = kyo}, {{kyo, kys}, kys}, maco, kyo},
        {{.systemCode = maco, .handleMode = kys}, {{kyo, kys}, kyo}, accado, kys},
        {{.systemCode = accado, .handleMode = kys}, {{kyo}, kyo}, roto, kys},
        {{.systemCode = roto, .handleMode = kys}, {{kyo, kys}, kyo}, accado, kyo}, // Roto's usual one
        {{.systemCode = u"futuruss-v1"_s}, {{kyo, kys}, kys}, accado, kys},
    };
    for (const auto& [stored, sold, maker, handle] : cases) {
        ProductionData production = productionWith();
        production.rules.get()->handleModes = sold;
        Construction opened = newWindow(sash(u"A"_s, OpeningType::turnTilt));
        opened.hardwareSelection = stored;
        const auto with = [&](const Construction& window, const QString& code) {
            return settled(setHardwareSystem(window, {.handleModes = sold}, code), production, &opened);
        };
        const Construction changed = with(opened, maker);
        EXPECT_EQ(changed.hardwareSelection->handleMode, handle) << qPrintable(stored.systemCode + u' ' + maker);
        for (const Construction& left : {changed, setWithoutHardware(opened)})
            EXPECT_EQ(with(left, stored.systemCode).hardwareSelection->handleMode, stored.handleMode) << "as it was";
    }
}

// Whoever compares the makers' prices has one handle in mind: the one that he chose last, whoever's it was.
TEST(SettledConstruction, aChosenHandleStaysWhicheverMakersAreLookedAt)
{
    using enum HardwareHandleMode;
    const ProductionData production = productionWith();
    const HardwareOffer offer{.handleModes = {{kyo, kys}, kyo}};
    Construction opened = newWindow(sash(u"A"_s, OpeningType::turnTilt));
    opened.hardwareSelection = HardwareSelection{.handleMode = kys};
    const auto after = [&](Construction window, const QStringList& makers) {
        for (const QString& maker : makers)
            window = settled(setHardwareSystem(window, offer, maker), production, &opened);
        return window;
    };
    const QString accado = u"accado-v1"_s, maco = u"maco-multi-matic-v1"_s, roto = u"roto-nx-pvc-v1"_s;
    EXPECT_EQ(after(opened, {u"futuruss-v1"_s, maco}).hardwareSelection->handleMode, kys);
    for (const QString& other : {maco, roto}) {
        const Construction chosen = settled(setHandleMode(after(opened, {other}), offer, kyo), production, &opened);
        EXPECT_EQ(after(chosen, {accado}).hardwareSelection->handleMode, kyo) << qPrintable(other);
    }
}

// Nobody has chosen the middle, where a sash that only tilts has its handle.
TEST(SettledConstruction, aFanlightOfAnotherMakerThatTurnsByNowHasTheUsualHandle)
{
    using enum HardwareHandleMode;
    ProductionData production = productionWith();
    const HandleModeSettings& sold = production.rules.get()->handleModes = {{kyo, kys}, kys};
    Construction window = settled(newWindow(sash(u"A"_s, OpeningType::tilt)), production);
    window = settled(setHardwareSystem(window, {.handleModes = sold}, u"accado-v1"_s), production);
    window.rootSection.openingType = OpeningType::turnTilt;
    EXPECT_EQ(settled(window, production).hardwareSelection->handleMode, kys);
}

TEST(SettledConstruction, anotherMakerOfHardwareStartsFromWhatIsOnTheScreen)
{
    const ProductionData production = productionWith();
    Construction opened = newWindow(sash(u"A"_s, OpeningType::turnTilt));
    for (const bool isProtected : {true, false}) {
        opened.hardwareSelection = HardwareSelection{.antiBurglary = !isProtected, .hingeCoverFinish = u"white"_s};
        Construction window = settled(setHardwareSystem(opened, {}, u"futuruss-v1"_s), production, &opened);
        window = settled(setAntiBurglary(window, {}, isProtected), production, &opened);
        window = settled(setHardwareSystem(window, {}, u"accado-v1"_s), production, &opened);
        EXPECT_EQ(window.hardwareSelection->antiBurglary, isProtected);
    }
    Construction window = settled(setWithoutHardware(opened), production, &opened);
    window = settled(setHardwareSystem(window, {}, u"accado-v1"_s), production, &opened);
    EXPECT_FALSE(window.hardwareSelection->antiBurglary);
}

// A customer who thinks better of the protection pays for no hidden hinges that only came with it.
TEST(SettledConstruction, hiddenHingesGoWithTheProtectionThatNeededThem)
{
    const ProductionData production = productionWith();
    Construction opened = newWindow(sash(u"A"_s, OpeningType::turnTilt));
    const HardwareOffer offer{.sashes = {{{u"opening_type"_s, u"turn_tilt"_s}}}};
    for (const bool areChosen : {false, true}) {
        opened.hardwareSelection = HardwareSelection{.systemCode = u"futuruss-v1"_s,
            .tiltFirst = true,
            .hiddenHinges = areChosen,
            .hingeCoverFinish = u"white"_s};
        Construction window = settled(setAntiBurglary(opened, offer, true), production, &opened);
        window = settled(setHingeCoverFinish(window, offer, u"silver"_s), production, &opened);
        EXPECT_TRUE(window.hardwareSelection->hiddenHinges);
        for (const Construction& without :
            {setAntiBurglary(window, offer, false), setHardwareSystem(window, offer, u"maco-multi-matic-v1"_s)})
            EXPECT_EQ(settled(without, production, &opened).hardwareSelection->hiddenHinges, areChosen);
    }
}

TEST(SettledConstruction, theDefaultsFollowTheSashesUntilSomebodyChooses)
{
    ProductionData production = productionWith();
    production.rules.get()->handleModes.defaultMode = HardwareHandleMode::kys;
    (*production.hardwareSystems.get())[1].insert("default_microvent"_L1, true);
    const auto opened = [](Construction window, OpeningType type) {
        window.rootSection.openingType = type;
        return window;
    };
    Construction window = settled(newWindow(sash(u"A"_s, OpeningType::turn)), production);
    EXPECT_EQ(window.hardwareSelection->handleMode, HardwareHandleMode::kys);
    EXPECT_FALSE(window.hardwareSelection->microvent);
    window = settled(opened(window, OpeningType::turnTilt), production);
    EXPECT_TRUE(window.hardwareSelection->microvent) << "whichever sash came first";

    window = settled(setMicrovent(window, {}, false), production);
    window = settled(opened(settled(opened(window, OpeningType::turn), production), OpeningType::turnTilt), production);
    EXPECT_FALSE(window.hardwareSelection->microvent);
}

TEST(SettledConstruction, hardwareThatAnEditRulesOutIsThereAgainAfterTheWayBack)
{
    const ProductionData production = productionWith();
    Construction opened = newWindow(sash(u"A"_s, OpeningType::turnTilt));
    for (const HardwareSelection& chosen : {HardwareSelection{.antiBurglary = true, .hingeCoverFinish = u"white"_s},
             HardwareSelection{.antiBurglary = true, .tiltFirst = true, .hingeCoverFinish = u"white"_s},
             HardwareSelection{.mishandlingDevice = true, .hingeCoverFinish = u"white"_s}}) {
        opened.hardwareSelection = chosen;
        for (const SectionNode& root : {shtulpPair(u"A"_s, u"left"_s), sash(u"A"_s, OpeningType::turn),
                 sash(u"A"_s, OpeningType::tilt), fixedPane(u"A"_s), doorLeaf(u"A"_s)}) {
            Construction window = opened;
            window.rootSection = root;
            window = settled(window, production, &opened);
            window.width += 10;
            window = settled(window, production, &opened);
            window.rootSection = opened.rootSection;
            EXPECT_EQ(settled(window, production, &opened).hardwareSelection, chosen);
        }
    }
}

TEST(SettledConstruction, theMullionOfAnArchFollowsTheFrameProfile)
{
    const ProductionData production = productionWith();
    Construction arch = sampleConstruction(u"arch-with-legs");
    arch.profileSnapshot.reset();
    arch = settled(arch, production);
    const auto rangeOf = [](const Construction& made) {
        return *archSpringCutRange(made, layoutPanes(made).frame.opening);
    };
    arch.rootSection.splitRatios = {rangeOf(arch).most};
    ProfileCatalogElement wide = *production.element(u"f-heavy"_s);
    wide.glazingBeadMm = 95;
    arch = settled(withProfileElement(arch, wide), production);
    EXPECT_LE(arch.rootSection.splitRatios.first(), rangeOf(arch).most);
    EXPECT_GE(arch.rootSection.splitRatios.first(), rangeOf(arch).least);
}

TEST(SettledConstruction, aSlidingKitGoesWithItsLayout)
{
    Construction window = newWindow(columns({0.5}, {sash(u"A"_s, OpeningType::turnTilt), fixedPane(u"B"_s)}));
    window.width = 2000;
    window.height = 2000;
    window = settled(window, productionWith());
    const PatioCandidate candidate = *detectPatioCandidate(window);
    window.hardwareSelection->overlaySelections = {{.systemCode = u"patio-generic-v1"_s,
        .targetPaneId = candidate.targetPaneId,
        .geometryKey = candidate.geometryKey}};
    EXPECT_TRUE(activePatioOverlay(settled(window, productionWith())));
    window.rootSection.splitRatios = {0.49};
    EXPECT_TRUE(settled(window, productionWith()).hardwareSelection->overlaySelections.isEmpty());
}

} // namespace settled_construction_test
