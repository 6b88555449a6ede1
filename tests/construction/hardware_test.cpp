#include "construction/hardware/door_hardware.h"
#include "construction/hardware/hardware_selection.h"
#include "construction/profiles/door_threshold.h"
#include "core/json.h"

#include <gtest/gtest.h>

namespace hardware_test {

using namespace Qt::StringLiterals;

namespace {

QJsonObject object(const QByteArray& text)
{
    return decodeJson(text).toObject();
}

HardwareSelection read(const QByteArray& text)
{
    return HardwareSelection::fromJson(object(text));
}

} // namespace

TEST(HardwareSelection, aSashThatTiltsFirstRulesOutOtherChoices)
{
    const HardwareSelection older = read(R"({"packageMode": "tilt_first", "handleMode": "KYS", "microvent": true})");
    EXPECT_EQ(older, (HardwareSelection{.tiltFirst = true}));
    EXPECT_EQ(older.toJson()[u"packageMode"], "tilt_first"_L1);

    const HardwareSelection roto = read(R"({"systemCode": "roto-nx-pvc-v1", "tiltFirst": true, "handleMode": "KYS"})");
    EXPECT_EQ(roto.handleMode, HardwareHandleMode::kys);
}

TEST(HardwareSelection, namesOnePackageOfSeveralSwitches)
{
    const QJsonObject json = read(R"({"antiBurglary": true, "microvent": true})").toJson();
    EXPECT_EQ(json[u"packageMode"], "microvent"_L1);
    EXPECT_EQ(json[u"antiBurglary"], true);
    EXPECT_EQ(read("{}").toJson()[u"packageMode"], "standard"_L1);
}

TEST(HardwareSelection, keepsTheOptionsOfTheOneSystemThatHasThem)
{
    const QByteArray options = R"("macoOptions": [" multi_power_microvent ", "shtulp", "", null, "tricoat_plus"]})";
    const HardwareSelection maco = read(R"({"systemCode": "maco-multi-matic-v1", )" + options);
    EXPECT_EQ(maco.macoOptions, (QStringList{u"multi_power_microvent"_s, u"multi_power"_s}));
    EXPECT_TRUE(maco.microvent);
    EXPECT_EQ(maco.toJson()[u"macoOptions"], (QJsonArray{"multi_power"_L1, "multi_power_microvent"_L1}));
    EXPECT_EQ(maco.toJson()[u"hiddenHinges"], true);

    const HardwareSelection other = read(R"({"systemCode": "other", )" + options);
    EXPECT_TRUE(other.microvent);
    EXPECT_TRUE(other.macoOptions.isEmpty());
    EXPECT_FALSE(other.toJson().contains(u"macoOptions"));
    EXPECT_FALSE(other.toJson().contains(u"macoFanlightDriveFourCams"));

    const HardwareSelection hinges = read(R"({"systemCode": "maco-multi-matic-v1", "hiddenHinges": true})");
    EXPECT_EQ(hinges.toJson()[u"macoOptions"], QJsonArray{"multi_power"_L1});
    EXPECT_EQ(HardwareSelection::fromJson(hinges.toJson()), hinges);
}

TEST(HardwareSelection, refusesSwitchesThatAreNoTruthValues)
{
    EXPECT_THROW(read(R"({"microvent": "true"})"), FormatError);
    EXPECT_THROW(read(R"({"hiddenHinges": 1})"), FormatError);
    EXPECT_NO_THROW(read(R"({"hiddenHinges": null, "macoOptions": "all", "overlaySelections": {}})"));
}

TEST(HardwareSelection, skipsIncompleteOverlays)
{
    const HardwareSelection selection = read(R"({"overlaySelections": [1, {"type": "patio_slide"},
        {"type": "patio_slide", "systemCode": "s", "targetPaneId": "p", "geometryKey": "  "},
        {"type": "Patio_slide", "systemCode": "s", "targetPaneId": "p", "geometryKey": "k"},
        {"type": "patio_slide", "systemCode": " s ", "targetPaneId": "p", "geometryKey": "k"}]})");
    EXPECT_EQ(selection.overlaySelections,
        QList{(OverlaySelection{.systemCode = u"s"_s, .targetPaneId = u"p"_s, .geometryKey = u"k"_s})});
    EXPECT_EQ(HardwareSelection::fromJson(selection.toJson()), selection);
}

TEST(DoorHardware, readsBothFormsOfTheBlockAndBothSpellings)
{
    const QByteArray hinge = R"([{"component_id": 7, "component_group": "hinge", "quantity_per_door": "2,5",
        "manufacturer": "  ", "hinge_placement": {"placement_pattern": " Upper_Pair ", "pair_spacing_mm": 350}}, "x"])";
    const auto components = parseDoorHardwareComponents(decodeJson(hinge));
    ASSERT_EQ(components.size(), 1);
    EXPECT_EQ(components[0].quantityPerDoor, 2.5);
    EXPECT_EQ(components[0].name, u"Комплектующая двери"_s);
    EXPECT_EQ(components[0].hingePlacement, (HingePlacement{DoorHingePlacementPattern::upperPair, 350}));

    const QJsonObject block = doorHardwareSelectionToJson(components);
    EXPECT_EQ(parseDoorHardwareComponents(block), components);
    EXPECT_FALSE(encodeJson(block).contains('_' + QByteArray("id")));
    EXPECT_TRUE(parseDoorHardwareComponents(u"none"_s).isEmpty());
}

TEST(DoorHardware, placesTheSecondHingeOfAPair)
{
    const std::pair<const char*, std::optional<double>> cases[] = {
        {R"({"pattern": "upper_pair"})", 400},
        {R"({"pattern": "upper_pair", "pairSpacingMm": -5})", 400},
        {R"({"pattern": "upper_pair", "pairSpacingMm": "250,5"})", 250.5},
        {R"({"pairSpacingMm": 250})", std::nullopt},
        {R"(["upper_pair"])", std::nullopt},
    };
    for (const auto& [json, spacing] : cases)
        EXPECT_EQ(HingePlacement::fromJson(decodeJson(json)).pairSpacingMm, spacing) << json;
}

TEST(DoorHardware, showsComponentsInTheirPlace)
{
    using enum DoorHardwarePresentationSlot;
    const std::tuple<QStringView, QStringView, DoorHardwarePresentationSlot> cases[] = {
        {u"handle", u"door_closer", handle},
        {u"lock", u"door_closer", closer},
        {u" LOCK ", u"other_cylinder", cylinder},
        {u"lock", u"", lock},
        {u"", u"", custom},
        {u"hinge", u"", hinge},
        {u"closer", u"", closer},
    };
    for (const auto& [group, kind, slot] : cases)
        EXPECT_EQ(doorHardwareSlot(group, kind), slot) << qPrintable(group.toString());
}

TEST(DoorThreshold, isReadByItsExactMode)
{
    EXPECT_EQ(DoorThreshold::fromJson(object(R"({"mode": "aluminum"})")), DoorThreshold::aluminum());
    EXPECT_EQ(DoorThreshold::fromJson(object(R"({"mode": "ALUMINUM"})")), DoorThreshold());
    EXPECT_EQ(DoorThreshold::fromJson(DoorThreshold::aluminum().toJson()).thresholdHeightMm, 20);
}

} // namespace hardware_test
