/*
 * Checks how a group of joined window modules is read, placed, measured and saved. Reading a group
 * sorts the modules, derives their positions from the connectors and works out each connector's
 * length, so most tests build JSON with the helpers and compare the finished group. Others alter a
 * group after reading it and check the overall size or the JSON for the server. Faulty input is
 * divided into what is refused, what is skipped and what is filled in.
 */
#include "construction/assembly.h"

#include "construction/edits/module_edits.h"
#include "construction_samples.h"
#include "core/json.h"
#include "samples/sample_assemblies.h"

#include <gtest/gtest.h>

namespace assembly_test {

using namespace Qt::StringLiterals;

namespace {

// The stored x_mm is a text with a decimal comma, and it disagrees with the places expected below:
// where connectors join the modules, those decide and not the stored value.
QJsonObject moduleJson(const QJsonValue& index, double width, double height, int number = 7)
{
    const QJsonObject item{{u"id"_s, u"item"_s}, {u"position_number"_s, number},
        {u"completion_status"_s, u"complete"_s}, {u"configuration"_s, windowOf(pane(u"P"_s), width, height).toJson()}};
    return {{u"id"_s, u"m"_s}, {u"module_index"_s, index}, {u"x_mm"_s, u"12,5"_s}, {u"item"_s, item}};
}

// The gap is a QJsonValue so that a test can also pass it as text, which is accepted just like the
// number 20.
QJsonObject connectionJson(int from, int to, const QString& side, const QJsonValue& gap = 20)
{
    return {{u"from_module_index"_s, from}, {u"to_module_index"_s, to}, {u"side"_s, side}, {u"joint_gap_mm"_s, gap},
        {u"profile_system_element_id"_s, u"connector"_s}, {u"start_policy"_s, u"frame_edge"_s}};
}

QJsonObject groupJson(const QJsonArray& modules, const QJsonArray& connections = {})
{
    return {
        {u"schema_version"_s, 2}, {u"quantity"_s, u"3"_s}, {u"modules"_s, modules}, {u"connections"_s, connections}};
}

QStringList places(const AssemblyGroup& group)
{
    QStringList texts;
    for (const AssemblyModule& module : group.modules)
        texts.append(u"%1: %2 %3"_s.arg(module.moduleIndex).arg(module.x).arg(module.y));
    return texts;
}

} // namespace

TEST(Assembly, modulesStandWhereTheirConnectorsHoldThem)
{
    // A chain that is listed from its far end: the third module stands on the second, that one beside the first.
    const AssemblyGroup group = AssemblyGroup::fromJson(groupJson(
        {moduleJson(3, 800, 600, 9), moduleJson(1, 1000, 1400, 7), moduleJson(2, 1200, 1300, 8)},
        {connectionJson(2, 3, u"top"_s), connectionJson(1, 2, u"right"_s, u"20"_s), connectionJson(1, 9, u"left"_s)}));
    // Module 2 stands right of module 1 at 1000 + 20 = 1020. Module 3 stands on module 2, at -(600
    // + 20) = -620. Everything is then moved down by 620 so that the smallest coordinate is 0. The
    // connector to module 9, which does not exist, changes nothing.
    EXPECT_EQ(places(group), (QStringList{u"1: 0 620"_s, u"2: 1020 620"_s, u"3: 1020 0"_s}));
    // The shorter of the two joined sides counts: min(1200, 800) for the widths here, min(1400,
    // 1300) for the heights in the next one.
    EXPECT_EQ(group.connections[0].lengthMm, 800);
    EXPECT_EQ(group.connections[1].lengthMm, 1300);
    EXPECT_EQ(group.quantity, 3);
    EXPECT_EQ(assemblyRootModuleIndex(group.modules, group.connections), 1);
    // Width 1020 + 1200, height 620 + 1400.
    EXPECT_EQ(assemblyOverallSize(group.modules).widthMm, 2220);
    EXPECT_EQ(assemblyOverallSize(group.modules).heightMm, 2020);

    const AssemblyModule& module = group.modules.first();
    EXPECT_EQ(module.positionNumber, 7);
    EXPECT_EQ(module.orderItemId, u"item"_s);
    EXPECT_TRUE(module.isReady);
}

TEST(Assembly, itsSizeIncludesTheExtenders)
{
    using enum AdditionalProfileSide;
    AssemblyGroup group = AssemblyGroup::fromJson(
        groupJson({moduleJson(1, 1000, 1000), moduleJson(2, 500, 1000)}, {connectionJson(1, 2, u"right"_s)}));
    group.modules[0].construction.additionalProfiles.items = {
        {.side = top, .widthMmSnapshot = 60}, {.side = left, .widthMmSnapshot = 40}};
    // The modules alone measure 1000 + 20 + 500 = 1520 by 1000. The left extender adds 40 to the
    // width and the top one 60 to the height.
    EXPECT_EQ(assemblyOverallSize(group.modules).widthMm, 1560);
    EXPECT_EQ(assemblyOverallSize(group.modules).heightMm, 1060);
}

// Its profile is cut to this length.
TEST(Assembly, aConnectorIsAsLongAsTheSidesThatItJoins)
{
    const QMap<QString, int> lengths{{u"gable"_s, 1092}, {u"tower"_s, 1300}};
    for (const SampleAssembly& sample : rareAssemblies()) {
        const AssemblyConnection& connector = sample.group.connections.first();
        // Samples without an entry in the map are expected to have connectors of 1400.
        const int length = lengths.value(sample.name, 1400);
        EXPECT_EQ(connector.lengthMm, length) << qPrintable(sample.name);
        // The length is held in the connector and can also be calculated from a draft. Both ways
        // must agree, or the drawing and the cut would differ.
        const PositionDraft draft{.modules = sample.group.modules, .connections = sample.group.connections};
        EXPECT_EQ(calculatedConnectorLength(draft, connector), length) << qPrintable(sample.name);
    }
}

// "Позиция 7" three times would not say which one is deleted.
TEST(Assembly, modulesWithOneNumberAreToldApartByTheirPlace)
{
    // Both modules get the helper's default number 7. A number that occurs twice is dropped on
    // reading, while the different numbers in the first test are kept.
    const AssemblyGroup group =
        AssemblyGroup::fromJson(groupJson({moduleJson(1, 700, 1400), moduleJson(2, 1400, 1400)}));
    for (const AssemblyModule& module : group.modules)
        EXPECT_FALSE(module.positionNumber);
}

TEST(Assembly, connectorsInACircleEnd)
{
    // Each module stands left of the other, so neither is free of an incoming connector. Placing
    // must still come to an end, and module 1 serves as the root.
    AssemblyGroup group = AssemblyGroup::fromJson(groupJson({moduleJson(1, 1000, 1000), moduleJson(2, 1000, 1000)},
        {connectionJson(1, 2, u"left"_s), connectionJson(2, 1, u"left"_s)}));
    EXPECT_EQ(group.modules.size(), 2);
    EXPECT_EQ(assemblyRootModuleIndex(group.modules, group.connections), 1);
}

TEST(Assembly, connectorsOfTheOldSchemeAreChosenAgain)
{
    QJsonObject json = groupJson({moduleJson(QJsonValue::Null, 1000, 1000)}, {connectionJson(1, 2, u"right"_s)});
    EXPECT_EQ(AssemblyGroup::fromJson(json).connections.first().profileSystemElementId, u"connector"_s);
    // Without the version the group counts as legacy. Its connectors lose their profile, so that
    // one has to be chosen again, but the connectors themselves stay.
    json.remove("schema_version"_L1);
    const AssemblyGroup old = AssemblyGroup::fromJson(json);
    EXPECT_TRUE(old.isLegacy);
    EXPECT_TRUE(old.connections.first().profileSystemElementId.isEmpty());
    EXPECT_EQ(old.modules.first().moduleIndex, 1); // its place in the list
}

TEST(Assembly, wrongIndicesAndMissingItemsAreRefused)
{
    QJsonObject withoutItem = moduleJson(1, 1000, 1000);
    withoutItem["item"_L1] = u"?"_s;
    QJsonObject oddConnection = connectionJson(1, 2, u"right"_s);
    oddConnection["to_module_index"_L1] = u"2"_s;
    // Three refusals: an item that is no object, an index that is not whole, and an index given as
    // text. Texts that pass for a gap or a quantity are not accepted for an index, because it
    // decides what is joined.
    for (const QJsonObject& json : {groupJson({withoutItem}), groupJson({moduleJson(1.5, 1000, 1000)}),
             groupJson({moduleJson(1, 1000, 1000)}, {oddConnection})})
        EXPECT_THROW(AssemblyGroup::fromJson(json), FormatError);
    EXPECT_TRUE(AssemblyGroup::fromJson({}).modules.isEmpty());
}

// Read as a connector it would join module 0 with itself, and saving would send it on.
TEST(Assembly, whatIsNoConnectorIsSkipped)
{
    // Entries that are not objects are passed over. An object with a wrong index is still an
    // error, as the test above shows.
    const QJsonArray connections{QJsonValue(), connectionJson(1, 2, u"right"_s), u"?"_s};
    const AssemblyGroup group =
        AssemblyGroup::fromJson(groupJson({moduleJson(1, 1000, 1000), moduleJson(2, 500, 1000)}, connections));
    ASSERT_EQ(group.connections.size(), 1);
    EXPECT_EQ(group.connections.first().toModuleIndex, 2);
}

TEST(Assembly, isSavedWithWhatTheServerNeeds)
{
    AssemblyGroup group = AssemblyGroup::fromJson(
        groupJson({moduleJson(1, 1000, 1000), moduleJson(2, 500.4, 1000)}, {connectionJson(1, 2, u"right"_s)}));
    group.modules[1].orderItemId.clear(); // not saved yet
    // An empty profile id must leave its key out of the saved connector; the exact comparison
    // below would show an empty text.
    group.connections[0].profileSystemElementId.clear();
    const QJsonObject json = group.toJson(false, u"data:"_s);
    EXPECT_EQ(textOf(json, u"name"), u"Сборная позиция"_s);
    EXPECT_EQ(textOf(json, u"save_mode"), u"draft"_s);
    // 1000 + 20 + 500.4 = 1520.4, saved as the whole number 1520. The module's own width is
    // rounded in the same way, from 500.4 to 500.
    EXPECT_EQ(json["width_mm"_L1], 1520);

    const QJsonArray modules = listOf(json, u"modules");
    EXPECT_EQ(modules[0]["item_id"_L1], u"item"_s);
    // The group's quantity of 3 is not passed down: the item inside a module counts once.
    EXPECT_EQ(modules[0]["item"_L1]["quantity"_L1], 1);
    EXPECT_FALSE(modules[1].toObject().contains("item_id"_L1));
    EXPECT_EQ(modules[1]["width_mm"_L1], 500);
    // The source JSON named neither a finish nor an end policy, so "white" and "mounting_edge" are
    // the defaults being written out.
    EXPECT_EQ(listOf(json, u"connections").first().toObject(),
        (QJsonObject{{u"from_module_index"_s, 1}, {u"to_module_index"_s, 2}, {u"side"_s, u"right"_s},
            {u"finish_mode"_s, u"white"_s}, {u"start_policy"_s, u"frame_edge"_s},
            {u"end_policy"_s, u"mounting_edge"_s}}));

    QJsonObject stored = listOf(json, u"connections").first().toObject();
    stored.insert("start_policy"_L1, u"wall_edge"_s); // which a newer client knows
    AssemblyConnection connection = AssemblyConnection::fromJson(stored);
    // The unknown policy comes back word for word, so saving here does not destroy a newer
    // client's choice.
    EXPECT_EQ(connection.toJson(), stored);
    // Once a policy is set by hand, it takes the place of the unknown text that was kept.
    connection.startPolicy = AssemblyPortPolicy::frameEdge;
    EXPECT_EQ(textOf(connection.toJson(), u"start_policy"), u"frame_edge"_s);
}

} // namespace assembly_test
