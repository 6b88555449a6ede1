/*
 * Checks how extra profiles around a frame are read from JSON, put in order and written back.
 * Reading is lenient about entries that make no usable profile and strict about a width of the
 * wrong type. Normalizing sorts and renumbers the profiles side by side and limits how many a side
 * may hold.
 */
#include "construction/profiles/additional_profiles.h"
#include "core/json.h"

#include <gtest/gtest.h>

namespace additional_profiles_test {

using namespace Qt::StringLiterals;

namespace {

AdditionalProfiles read(const QByteArray& items)
{
    return AdditionalProfiles::fromJson({{u"items"_s, decodeJson(items)}});
}

AdditionalProfileItem extender(AdditionalProfileSide side, int sequence, const QString& name, double width = 30)
{
    return {.side = side, .sequence = sequence, .elementId = u"e"_s, .nameSnapshot = name, .widthMmSnapshot = width};
}

} // namespace

TEST(AdditionalProfiles, keepsTheFiveNearestOfASideInOrder)
{
    // The left profile is listed first but comes out last, so sides have an order of their own.
    // Its sequence 7 becomes 0, as numbering restarts on each side.
    QList<AdditionalProfileItem> items{extender(AdditionalProfileSide::left, 7, u"left"_s)};
    // Sorted by sequence, the top side has 0, 1, 3, 3, 5 and 9. The sixth is dropped and the rest
    // are renumbered 0 to 4. The two with 3 keep the order in which they were listed, "c" before
    // "d".
    for (const auto& [sequence, name] :
        {std::pair(5, u"e"_s), {0, u"a"_s}, {3, u"c"_s}, {3, u"d"_s}, {9, u"dropped"_s}, {1, u"b"_s}})
        items.append(extender(AdditionalProfileSide::top, sequence, name));

    QStringList names;
    QList<int> sequences;
    for (const AdditionalProfileItem& item : normalizeAdditionalProfiles(items)) {
        names.append(item.nameSnapshot);
        sequences.append(item.sequence);
    }
    EXPECT_EQ(names, (QStringList{u"a"_s, u"b"_s, u"c"_s, u"d"_s, u"e"_s, u"left"_s}));
    EXPECT_EQ(sequences, (QList<int>{0, 1, 2, 3, 4, 0}));
}

TEST(AdditionalProfiles, skipsEntriesThatAreNoExtenders)
{
    // The first five entries fail for one reason each: not an object, a side in the wrong case, a
    // blank id, a width of zero, no width. Only the last one is usable.
    const AdditionalProfiles profiles = read(R"([5,
        {"side": "Top", "elementId": "e", "widthMmSnapshot": 30},
        {"side": "top", "elementId": " ", "widthMmSnapshot": 30},
        {"side": "top", "elementId": "e", "widthMmSnapshot": 0},
        {"side": "top", "elementId": "e"},
        {"side": "top", "elementId": 12, "widthMmSnapshot": 30, "sequence": -2, "nameSnapshot": "  ",
         "useReinforcement": "true", "reinforcementElementId": "r"}])");
    ASSERT_EQ(profiles.items.size(), 1);
    // The number 12 is accepted as an id and becomes text. It also stands in for the blank name,
    // and the negative sequence is raised to 0.
    EXPECT_EQ(profiles.items[0].nameSnapshot, u"12"_s);
    EXPECT_EQ(profiles.items[0].sequence, 0);
    // The text "true" does not switch the reinforcement on, and without it the reinforcement's id
    // is not written.
    EXPECT_FALSE(profiles.toJson()[u"items"][0].toObject().contains(u"reinforcementElementId"));

    // A missing width only drops the entry, but a width given as text is an error for the whole
    // list.
    EXPECT_THROW(read(R"([{"side": "top", "elementId": "e", "widthMmSnapshot": "30"}])"), FormatError);
    EXPECT_EQ(read(R"("none")"), AdditionalProfiles());
}

TEST(AdditionalProfiles, comeBackAsTheyWereWritten)
{
    AdditionalProfileItem item = extender(AdditionalProfileSide::bottom, 0, u"Расширитель"_s, 42.5);
    item.articleSnapshot = u"A-1"_s;
    item.finishMode = AdditionalProfileFinishMode::matchingFrame;
    // Has to be set for the round trip, because the reinforcement's id is left out of the JSON
    // when it is off.
    item.useReinforcement = true;
    item.reinforcementElementId = u"r"_s;
    const AdditionalProfiles profiles{.items = {item},
        .cornerJoints = {.topLeft = AdditionalProfileCornerJointPolicy::horizontalExtends,
            .bottomRight = AdditionalProfileCornerJointPolicy::verticalExtends}};
    EXPECT_EQ(AdditionalProfiles::fromJson(profiles.toJson()), profiles);
}

} // namespace additional_profiles_test
