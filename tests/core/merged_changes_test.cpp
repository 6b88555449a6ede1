#include "core/merged_changes.h"

#include "core/json.h"

#include <gtest/gtest.h>

namespace merged_changes_test {

using namespace Qt::StringLiterals;

QJsonObject json(const char* text)
{
    return decodeJson(text).toObject();
}

// Only what a member changed is changed, and what he would replace unseen is named.
TEST(MergedChanges, carryWhatTheMemberChangedOnTopOfWhatStandsThere)
{
    const struct {
        const char *what, *opened, *mine, *now, *merged;
        QString replaced = {};
    } cases[] = {
        {"nobody changed it: as it came", R"({"a": 5, "b": null})", R"({"a": "5"})", R"({"a": 5, "b": null})",
            R"({"a": 5, "b": null})"},
        {"each his own field", R"({"a": 1, "b": 1})", R"({"a": 2, "b": 1})", R"({"a": 1, "b": 3})",
            R"({"a": 2, "b": 3})"},
        {"both the same field", R"({"a": 1})", R"({"a": 2})", R"({"a": 3})", R"({"a": 2})", u"a: 3"_s},
        {"both alike", R"({"a": 1})", R"({"a": 2})", R"({"a": 2})", R"({"a": 2})"},
        {"a field that he cleared", R"({"a": 1, "b": 1})", R"({"b": 1})", R"({"a": 1, "b": 1})", R"({"b": 1})"},
        {"what only the server knows", R"({"a": 1})", R"({"a": 2})", R"({"a": 1, "new": [1]})",
            R"({"a": 2, "new": [1]})"},
        {"an object within", R"({"o": {"a": 1, "b": 1}})", R"({"o": {"a": 2, "b": 1}})", R"({"o": {"a": 1, "b": 3}})",
            R"({"o": {"a": 2, "b": 3}})"},
        {"one line, two fields", R"({"l": [{"id": 7, "price": 600, "n": 1}]})",
            R"({"l": [{"id": 7, "price": 600, "n": 2}]})", R"({"l": [{"id": 7, "price": 9999, "n": 1}]})",
            R"({"l": [{"id": 7, "price": 9999, "n": 2}]})"},
        {"a line that the colleague removed stays away", R"({"l": [{"id": 1}, {"id": 2}]})",
            R"({"l": [{"id": 1, "n": 2}, {"id": 2}]})", R"({"l": [{"id": 1}]})", R"({"l": [{"id": 1, "n": 2}]})"},
        {"one that the member changed is his to decide", R"({"l": [{"id": 1}, {"id": 2}]})",
            R"({"l": [{"id": 1, "n": 2}, {"id": 2}]})", R"({"l": [{"id": 2}]})",
            R"({"l": [{"id": 2}, {"id": 1, "n": 2}]})", u"l 1: "_s},
        {"one that he removed and the colleague repriced", R"({"l": [{"id": 1, "n": 1}, {"id": 2}]})",
            R"({"l": [{"id": 2}]})", R"({"l": [{"id": 1, "n": 5}, {"id": 2}]})", R"({"l": [{"id": 2}]})",
            u"l 1: {id: 1, n: 5}"_s},
        {"both added one", R"({"l": []})", R"({"l": [{"name": "his"}]})", R"({"l": [{"id": 1}]})",
            R"({"l": [{"id": 1}, {"name": "his"}]})"},
        {"his order of the lines, and a new one", R"({"l": [{"id": 1}, {"id": 2}]})",
            R"({"l": [{"id": 2}, {"id": 1}]})", R"({"l": [{"id": 1}, {"id": 2}, {"id": 3}]})",
            R"({"l": [{"id": 2}, {"id": 1}, {"id": 3}]})"},
        {"a list without ids is one value", R"({"l": [1, 2]})", R"({"l": [1]})", R"({"l": [1, 2, 3]})", R"({"l": [1]})",
            u"l: [1, 2, 3]"_s},
        {"so is one in which an id comes twice", R"({"l": [{"id": 1, "n": 1}, {"id": 1, "n": 2}]})",
            R"({"l": [{"id": 1, "n": 1}, {"id": 1, "n": 5}]})", R"({"l": [{"id": 1, "n": 7}, {"id": 1, "n": 2}]})",
            R"({"l": [{"id": 1, "n": 1}, {"id": 1, "n": 5}]})", u"l: [{id: 1, n: 7}, {id: 1, n: 2}]"_s},
    };
    for (const auto& [what, opened, mine, now, wanted, replaced] : cases) {
        const MergedChanges merged = mergedChanges({.opened = json(opened), .mine = json(mine), .now = json(now)});
        EXPECT_EQ(merged.document, json(wanted)) << what << ": " << encodeJson(merged.document).constData();
        QStringList texts;
        for (const ReplacedValue& value : merged.replaced)
            texts.append(value.path.join(u' ') + u": "_s + textOf(value.theirs));
        EXPECT_EQ(texts.join(u"; "_s), replaced) << what;
    }
}

TEST(MergedChanges, whoWasToldReplacesOnlyThat)
{
    EditedVersions versions{
        .opened = json(R"({"a": 1, "b": 1})"), .mine = json(R"({"a": 2, "b": 1})"), .now = json(R"({"a": 3, "b": 3})")};
    versions.told = mergedChanges(versions).replaced;
    EXPECT_EQ(versions.told.size(), 1);
    const MergedChanges again = mergedChanges(versions);
    EXPECT_TRUE(again.replaced.isEmpty());
    EXPECT_EQ(again.document, json(R"({"a": 2, "b": 3})")) << "the colleague's other field stays his";
    versions.mine = versions.opened;
    EXPECT_EQ(mergedChanges(versions).document, json(R"({"a": 1, "b": 3})")) << "he decided for what he had opened";
    versions.now = json(R"({"a": 4, "b": 3})");
    EXPECT_EQ(mergedChanges(versions).replaced.size(), 1) << "changed once more, he is told once more";
}

TEST(MergedChanges, anEarlierAttemptOfHisOwnIsNoColleague)
{
    const QJsonObject opened = json(R"({"a": 1, "b": 1})"), first = json(R"({"a": 2, "b": 1})");
    for (const char* mine : {R"({"a": 3, "b": 1})", R"({"a": 1, "b": 1})"}) {
        const MergedChanges merged = mergedChanges(
            {.opened = opened, .mine = json(mine), .now = json(R"({"a": 2, "b": 3})"), .attempts = {first}});
        EXPECT_TRUE(merged.replaced.isEmpty());
        EXPECT_EQ(merged.document.value("a"_L1), json(mine).value("a"_L1)) << mine;
        EXPECT_EQ(merged.document.value("b"_L1), QJsonValue(3));
    }
}

// The attempt arrived, and a colleague has changed something beside it, or the same value once more.
TEST(MergedChanges, whatHeTookBackAfterAnAttemptDoesNotStay)
{
    const QJsonObject opened = json(R"({"o": {"a": 1, "b": 1}})"), first = json(R"({"o": {"a": 2, "b": 1}})");
    EditedVersions versions{
        .opened = opened, .mine = opened, .now = json(R"({"o": {"a": 2, "b": 3}})"), .attempts = {first}};
    EXPECT_EQ(mergedChanges(versions).document, json(R"({"o": {"a": 1, "b": 3}})"));
    EXPECT_TRUE(mergedChanges(versions).replaced.isEmpty());
    versions.now = json(R"({"o": {"a": 5, "b": 3}})");
    EXPECT_EQ(mergedChanges(versions).replaced.size(), 1) << "nobody but he knows which one holds";
}

TEST(MergedChanges, whatAFormWouldWriteOtherwiseStaysAsItCame)
{
    const QJsonObject record =
        json(R"({"markup": null, "mode": "unknown", "note": "old", "list": [{"id": 1, "x": 5}]})");
    const QJsonObject form = json(R"({"markup": 0, "mode": "usual", "note": "old", "list": [{"id": 1}]})");
    QJsonObject typed = form;
    EXPECT_EQ(withChanges(record, form, typed), record);
    typed.insert("note"_L1, u"new"_s);
    QJsonObject wanted = record;
    wanted.insert("note"_L1, u"new"_s);
    EXPECT_EQ(withChanges(record, form, typed), wanted);
}

} // namespace merged_changes_test
