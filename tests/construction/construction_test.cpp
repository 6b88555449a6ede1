#include "construction/construction.h"
#include "core/json.h"

#include <QElapsedTimer>

#include <gtest/gtest.h>

namespace construction_test {

using namespace Qt::StringLiterals;

namespace {

const QJsonObject smallest = decodeJson(
    R"({"width": 1000, "height": 1200, "frameWidth": 60, "sashWidth": 60, "mullionWidth": 60, "rootSection": {"paneId": "p"}})")
                                 .toObject();

QJsonObject with(const QByteArray& more)
{
    QJsonObject json = smallest;
    const QJsonObject added = decodeJson(more).toObject();
    for (auto member = added.begin(); member != added.end(); ++member)
        json.insert(member.key(), *member);
    return json;
}

Construction read(const QByteArray& more)
{
    return Construction::fromJson(with(more));
}

SectionNode leaf(OpeningType type)
{
    return {.openingType = type};
}

} // namespace

TEST(Construction, refusesAConfigurationWithoutItsSizesOrParts)
{
    for (const auto& key : smallest.keys()) {
        QJsonObject json = smallest;
        json.remove(key);
        EXPECT_THROW(Construction::fromJson(json), FormatError) << qPrintable(key);
    }
    for (const char* broken : {R"({"width": "1000"})", R"({"glassApplicability": 1})", R"({"rootSection": []})",
             R"({"outerShape": {"kind": 1}})", R"({"glassSnapshot": {"id": 1}})",
             R"({"fillingOverrides": {"section:p": {"id": 1}}})"})
        EXPECT_THROW(read(broken), FormatError) << broken;
}

TEST(Construction, leavesOutWhatSaysNothing)
{
    const Construction construction = read(R"({"profileFinish": {"code": "base_white"}, "fillingOverrides": {"a": 1},
        "additionalProfileAttachments": [], "lamination": "golden_oak", "decorativeBars": "none"})");
    EXPECT_EQ(construction.lamination, LaminationColor::none);
    QJsonObject json = construction.toJson();
    json.remove(u"rootSection"_s);
    EXPECT_EQ(json.keys(),
        (QStringList{u"frameWidth"_s, u"height"_s, u"lamination"_s, u"laminationType"_s, u"mullionWidth"_s,
            u"sashWidth"_s, u"width"_s}));
}

TEST(Construction, keepsTheGlazingBarsAsTheyAre)
{
    const QByteArray bars =
        R"({"decorativeBars": {"panes": {"section:p": {"axes": [1, null, {"x": []}]}}, "later": true}})";
    EXPECT_EQ(read(bars).toJson()[u"decorativeBars"], decodeJson(bars)[u"decorativeBars"]);
}

TEST(Construction, sizesFollowTheOutline)
{
    const Construction trapezoid =
        read(R"({"outerShape": {"kind": "trapezoid", "trapezoid": {"leftHeightMm": 1500, "rightHeightMm": 1200}}})");
    EXPECT_EQ(trapezoid.height, 1500);
    EXPECT_EQ(trapezoid.toJson()[u"height"], 1500);

    const Construction circle = read(R"({"outerShape": {"kind": "circle"}})");
    EXPECT_EQ(circle.width, 1000);
    EXPECT_EQ(circle.height, 1000);
    EXPECT_EQ(circle.toJson()[u"outerShape"][u"circle"][u"diameterMm"], 1000);

    Construction extended = initConstruction({.width = 1200});
    for (const auto& [side, width] : {std::pair(AdditionalProfileSide::left, 30), {AdditionalProfileSide::left, 20},
             {AdditionalProfileSide::right, 40}})
        extended.additionalProfiles.items.append({.side = side, .widthMmSnapshot = double(width)});
    EXPECT_EQ(overallWidthMm(extended), 1290);
    EXPECT_EQ(overallHeightMm(extended), 1400);
}

TEST(Construction, writesTheHardwareThatFitsIt)
{
    Construction window{.hardwareSelection = HardwareSelection{}};
    EXPECT_FALSE(window.toJson().contains(u"hardwareSelection")) << "a fixed window takes none";
    window.rootSection = leaf(OpeningType::turnTilt);
    window.hardwareSelection.reset();
    EXPECT_FALSE(window.toJson(false).contains(u"hardwareSelection"));
    EXPECT_EQ(window.toJson()[u"hardwareSelection"][u"systemCode"], "accado-v1"_L1);

    Construction door{.hardwareSelection = HardwareSelection{},
        .doorHardwareComponents = {DoorHardwareComponent{}},
        .doorThreshold = DoorThreshold::aluminum(),
        .rootSection = leaf(OpeningType::turn)};
    door.rootSection.profileUsage = SectionProfileUsage::officeDoor;
    const QJsonObject json = door.toJson();
    EXPECT_FALSE(json.contains(u"hardwareSelection"));
    EXPECT_EQ(json[u"productMode"], "office_door"_L1);
    EXPECT_EQ(productTypeCode(door), u"door"_s);
    const Construction again = Construction::fromJson(json);
    EXPECT_EQ(again.doorHardwareComponents, door.doorHardwareComponents);
    EXPECT_EQ(again.doorThreshold, door.doorThreshold);
}

TEST(Construction, marksTheLeavesOfAnOlderDoor)
{
    const Construction door =
        read(R"({"productMode": "office_door", "rootSection": {"splitRatios": [0.3, 0.6], "children":
        [{"openingType": "turn"}, {"openingType": "tilt"}, {"openingType": "fixed"}]}})");
    const auto usages = [&door](std::size_t index) { return door.rootSection.children[index].profileUsage; };
    EXPECT_EQ(usages(0), SectionProfileUsage::officeDoor);
    EXPECT_EQ(usages(1), SectionProfileUsage::officeDoor);
    EXPECT_EQ(usages(2), SectionProfileUsage::window);
}

TEST(Construction, isADoorThroughItsSashProfile)
{
    Construction door{.profileSnapshot = ProfileSnapshot{}, .rootSection = leaf(OpeningType::turnTilt)};
    door.profileSnapshot->sashElement =
        ProfileElementSnapshot{.role = u"sash"_s, .notes = u"[PROFILE_USAGE:door_sash_inward]"_s};
    EXPECT_TRUE(isDoorConstruction(door));
    EXPECT_EQ(Construction::fromJson(door.toJson()).rootSection.profileUsage, SectionProfileUsage::officeDoor);
}

TEST(Construction, listsTheChosenProfileElements)
{
    Construction window{.glassSnapshot = GlassSnapshot{.thicknessMm = 32}, .profileSnapshot = ProfileSnapshot{}};
    ProfileSnapshot& profile = *window.profileSnapshot;
    profile.id = u"system"_s;
    profile.frameElement = ProfileElementSnapshot{.id = u"f"_s};
    profile.sashElement = ProfileElementSnapshot{};
    profile.glazingBeadElement = ProfileElementSnapshot{.id = u"bead"_s};
    EXPECT_EQ(selectedElementIdsOf(window), (QJsonObject{{u"frame"_s, u"f"_s}, {u"glazing_bead"_s, u"bead"_s}}));
    profile.glazingBeadElementsByThickness = {{24, {.id = u"b24"_s}}, {32, {.id = u"b32"_s}}};
    EXPECT_EQ(window.toJson()[u"selectedElementIds"][u"glazing_bead"], "b32"_L1);
    EXPECT_EQ(window.toJson()[u"profileSystemId"], "system"_L1);
}

TEST(Construction, findsTheSashBelowAnArch)
{
    Construction arch{.outerShape = {.schemaVersion = 2,
                          .kind = OuterShapeKind::arch,
                          .arch = {{u"subtype"_s, u"semicircular_with_legs"_s}}},
        .rootSection = {.splitDirection = SplitDirection::horizontal,
            .splitRatios = {0.4},
            .children = {leaf(OpeningType::fixed), leaf(OpeningType::turnTilt)}}};
    EXPECT_EQ(archLowerSash(arch), &arch.rootSection.children[1]);
    arch.rootSection.children[1] =
        initSectionNode({.openingType = OpeningType::turn, .innerVerticalSplitRatios = {0.5}});
    EXPECT_EQ(archLowerSash(arch), nullptr);
}

TEST(Construction, endlessListsCostNoMoreThanTheirLength)
{
    QJsonArray texts, numbers;
    for (int n = 0; n < 50'000; ++n) {
        texts.append(QString::number(n));
        numbers.append(n);
    }
    QJsonObject json = smallest;
    json.insert(u"glassSnapshot"_s, QJsonObject{{u"featureTags"_s, texts}});
    json.insert(
        u"hardwareSelection"_s, QJsonObject{{u"systemCode"_s, u"maco-multi-matic-v1"_s}, {u"macoOptions"_s, texts}});
    json.insert(
        u"profileSnapshot"_s, QJsonObject{{u"sashElement"_s, QJsonObject{{u"glassUnitThicknessesMm"_s, numbers}}}});
    QElapsedTimer timer;
    timer.start();
    EXPECT_EQ(Construction::fromJson(json).glassSnapshot->featureTags.size(), 50'000);
    EXPECT_LT(timer.elapsed(), 10'000);
}

} // namespace construction_test
