#include "construction/edits/door_hardware_edits.h"

#include "samples/sample_parts.h"

#include <gtest/gtest.h>
#include <QJsonArray>

namespace door_hardware_edits_test {

using namespace Qt::StringLiterals;

QJsonObject part(const QString& id, const QString& group, const QJsonObject& more = {})
{
    QJsonObject json{{u"id"_s, id}, {u"component_group"_s, group}, {u"name"_s, id}};
    for (auto member = more.begin(); member != more.end(); ++member)
        json.insert(member.key(), *member);
    return json;
}

Construction emptyDoor()
{
    Construction door = officeDoor(1000, 2100, doorLeaf(u"A"_s));
    door.doorHardwareComponents.clear();
    return door;
}

QStringList idsOf(const Construction& door)
{
    QStringList ids;
    for (const DoorHardwareComponent& component : door.doorHardwareComponents)
        ids.append(component.componentId);
    return ids;
}

TEST(DoorHardwareEdits, keepOnePartOfAKindAndAnyNumberOfOthers)
{
    Construction door = emptyDoor();
    door.hardwareSelection = HardwareSelection();
    for (const QJsonObject& picked :
        {part(u"h1"_s, u"hinge"_s), part(u"h2"_s, u"hinge"_s), part(u"c1"_s, u"custom"_s), part(u"c2"_s, u"custom"_s)})
        door = pickDoorComponent(door, picked);
    EXPECT_EQ(idsOf(door), (QStringList{u"h2"_s, u"c1"_s, u"c2"_s}));
    EXPECT_FALSE(door.hardwareSelection);
    // The catalog replaced the part and keeps its old id.
    door = pickDoorComponent(door, part(u"new"_s, u"custom"_s, {{u"legacy_component_ids"_s, QJsonArray{u"c1"_s}}}));
    EXPECT_EQ(idsOf(door), (QStringList{u"h2"_s, u"c2"_s}));
    const Construction plainWindow = window(900, 1400, sash(u"A"_s, OpeningType::turn));
    EXPECT_EQ(pickDoorComponent(plainWindow, part(u"h1"_s, u"hinge"_s)), plainWindow);
}

TEST(DoorHardwareEdits, countHinges)
{
    const QJsonObject pair{{u"pattern"_s, u"upper_pair"_s}, {u"pairSpacingMm"_s, 350}};
    const auto hinges = [&](double quantity) {
        return pickDoorComponent(
            emptyDoor(), part(u"h"_s, u"hinge"_s, {{u"quantity_per_door"_s, quantity}, {u"hinge_placement"_s, pair}}));
    };
    const auto isPair = [](const Construction& door) {
        return door.doorHardwareComponents.first().hingePlacement.pattern == DoorHingePlacementPattern::upperPair;
    };
    const auto countOf = [](const Construction& door) { return door.doorHardwareComponents.first().quantityPerDoor; };
    const std::pair<double, double> fromCatalog[] = {{2.5, 3}, {5, 3}, {4, 4}, {2, 2}};
    for (const auto& [given, count] : fromCatalog) {
        EXPECT_EQ(countOf(hinges(given)), count);
        EXPECT_EQ(isPair(hinges(given)), count == 3);
    }
    const std::pair<double, double> typed[] = {{3.4, 3}, {1, 2}, {0, 2}, {-5, 2}, {9, 4}};
    for (const auto& [given, count] : typed) {
        const Construction door = setDoorComponentQuantity(hinges(3), u"h"_s, given);
        EXPECT_EQ(countOf(door), count);
        EXPECT_EQ(isPair(door), count == 3);
    }
    EXPECT_FALSE(isPair(setHingePlacement(hinges(4), u"h"_s, {DoorHingePlacementPattern::upperPair, 400})));
    const Construction another = pickDoorComponent(hinges(3), part(u"h2"_s, u"hinge"_s));
    EXPECT_EQ(countOf(another), 3) << "another model hangs as the last one did";
    EXPECT_TRUE(isPair(another));
}

TEST(DoorHardwareEdits, removeOldPartsByWhatTheyAre)
{
    Construction door = emptyDoor();
    const DoorHardwareComponent old{.componentGroup = u"custom"_s, .name = u"Глазок"_s, .article = u"1"_s};
    door.doorHardwareComponents = {old, old};
    EXPECT_EQ(doorComponentKey(old), u"snapshot:custom::1:Глазок"_s);
    EXPECT_TRUE(removeDoorComponent(door, doorComponentKey(old)).doorHardwareComponents.isEmpty());
}

} // namespace door_hardware_edits_test
