#include "installations/card/colleagues_text.h"
#include "installations/card/installation_draft.h"

#include "core/text.h"

#include <gtest/gtest.h>

namespace installation_draft_test {

using namespace Qt::StringLiterals;

static InstallationLine line(const QString& id, const QString& name, double quantity = 1)
{
    return {.id = id, .name = name, .quantity = quantity};
}

static InstallationLine material(const QString& id, const QString& name, double quantity)
{
    return {.id = id,
        .catalogItemId = u"of "_s + name,
        .kind = InstallationLineKind::material,
        .name = name,
        .quantity = quantity};
}

static QString namesOf(const InstallationDraft& draft)
{
    QStringList names;
    for (const InstallationLine& each : draft.lines)
        names << each.id + u':' + each.name + u'×' + QString::number(each.quantity);
    return names.join(u' ');
}

TEST(InstallationDraft, takesWhatIsNewWhereTheMemberChangedNothing)
{
    const InstallationDraft shown{.schedule = {.startDate = QDate(2026, 3, 12), .startTime = u"09:00"_s},
        .address = u"Лесная, 1"_s,
        .notes = u"Собака"_s};
    InstallationDraft mine = shown, newest = shown;
    mine.notes = u"Злая собака"_s;
    mine.schedule.endDate = QDate(2026, 3, 13);
    newest.notes = u"Кот"_s;
    newest.address = u"Лесная, 2"_s;
    newest.schedule = {.startDate = QDate(2026, 3, 20), .startTime = u"10:00"_s, .assignee = {.id = u"4"_s}};

    InstallationDraft expected = newest;
    expected.notes = mine.notes;
    expected.schedule.startDate = mine.schedule.startDate; // a period stays as it was chosen
    expected.schedule.endDate = mine.schedule.endDate;
    EXPECT_EQ(mergedDraft({shown, mine, newest}).draft, expected);
    EXPECT_EQ(mergedDraft({shown, shown, newest}).draft, newest);
}

TEST(InstallationDraft, mergesLinesByTheirId)
{
    const QList<InstallationLine> shown{line(u"1"_s, u"Демонтаж"_s), line(u"2"_s, u"Монтаж"_s)};
    const struct {
        QList<InstallationLine> mine, newest;
        QString merged;
    } cases[] = {
        // The member's order and numbers, and what a colleague added.
        {{line(u"2"_s, u"Монтаж"_s, 5), shown[0]}, shown + QList{line(u"3"_s, u"Пена"_s)},
            u"2:Монтаж×5 1:Демонтаж×1 3:Пена×1"_s},
        {{shown[1]}, {line(u"1"_s, u"Демонтаж"_s, 7), shown[1]}, u"2:Монтаж×1"_s}, // deleted
        // The answer got lost: the new line is there already, and a second one like it is not.
        {shown + QList{line({}, u"Уборка"_s), line({}, u"Уборка"_s)}, shown + QList{line(u"3"_s, u"Уборка"_s)},
            u"1:Демонтаж×1 2:Монтаж×1 3:Уборка×1 :Уборка×1"_s},
        // Both have added it.
        {shown + QList{material({}, u"Пена"_s, 2)}, shown + QList{material(u"3"_s, u"Пена"_s, 5)},
            u"1:Демонтаж×1 2:Монтаж×1 3:Пена×2"_s},
        // A colleague removed both. The one that the member was working on becomes a new one.
        {{line(u"1"_s, u"Демонтаж"_s, 2), shown[1]}, {}, u":Демонтаж×2"_s},
    };
    for (const auto& [mine, newest, merged] : cases)
        EXPECT_EQ(namesOf(mergedDraft({{.lines = shown}, {.lines = mine}, {.lines = newest}}).draft), merged);
}

// The member's quantity and the colleague's price are no conflict. What is one, the card tells by its own names.
TEST(InstallationDraft, namesWhatOfAColleaguesLinesItWouldReplace)
{
    const InstallationLine opened{.id = u"1"_s, .name = u"Демонтаж"_s, .unitSalePrice = 600, .saleAmount = 600};
    const auto with = [&](double quantity, double price) {
        InstallationLine line = opened;
        line.quantity = quantity;
        line.unitSalePrice = price;
        return QList{withSums(line, opened)};
    };
    const QString name = u"Работы и материалы, Демонтаж"_s;
    const struct {
        QList<InstallationLine> mine, theirs, merged;
        QString told;
    } cases[] = {
        {with(3, 600), with(1, 9999), with(3, 9999), {}},
        {with(1, 700), with(1, 9999), with(1, 700),
            name + u", Цена клиенту за единицу, ₽: 9999, у вас 700"_s},
        {{}, with(1, 9999), {}, name + u": изменено, у вас удалено"_s},
        {{}, with(1, 600), {}, {}},
        {with(3, 600), {}, with(3, 600), name + u": удалено, у вас изменено"_s},
        {with(1, 600), {}, {}, {}},
    };
    for (const auto& [mine, theirs, merged, told] : cases) {
        MergedDraft result = mergedDraft({{.lines = {opened}}, {.lines = mine}, {.lines = theirs}});
        EXPECT_EQ(colleaguesText(result.replaced, {}, {.lines = theirs}), told);
        for (InstallationLine& line : result.draft.lines)
            line.id = u"1"_s;
        EXPECT_EQ(result.draft.lines, merged) << qPrintable(told);
    }
}

TEST(InstallationDraft, mergesTheAssignmentByKeys)
{
    const auto draft = [](const char* assignment) {
        return InstallationDraft{.assignment = decodeJson(assignment).toObject()};
    };
    const MergedDraft merged = mergedDraft(
        {draft(R"({"work_scope":"","own":1,"notes":"x","checklist":[{"id":"a","label":"Ключи"},{"id":"b"}]})"),
            draft(R"({"work_scope":"Мы","own":1,"checklist":[{"id":"a","label":"Ключи от 5"},{"id":"b"}]})"),
            draft(R"({"work_scope":"Они","access_conditions":"Лифт","own":2,
                "checklist":[{"id":"a","label":"Ключи","is_done":true},{"id":"b","is_done":true},{"id":"c"}]})")});
    EXPECT_EQ(merged.draft, draft(R"({"work_scope":"Мы","access_conditions":"Лифт","own":2,
        "checklist":[{"id":"a","label":"Ключи от 5","is_done":true},{"id":"b","is_done":true},{"id":"c"}]})"));
    EXPECT_EQ(colleaguesText(merged.replaced, {}), u"Состав задания: Они, у вас Мы");
}

TEST(InstallationDraft, sendsWhatItHoldsAndNothingForWhatIsEmpty)
{
    const InstallationDraft draft{.orderId = u"7"_s,
        .schedule = {.startDate = QDate(2026, 3, 12),
            .startTime = u"09:00"_s,
            .endTime = u"24:00"_s,
            .assignee = {u"external"_s, u"4"_s}},
        .address = u" "_s,
        .floor = u"-1"_s,
        .hasElevator = false,
        .notes = u" Собака "_s};
    const QJsonObject expected = decodeJson(R"({"order_id":"7","assignee":{"kind":"external","id":"4"},
        "scheduled_start_date":"2026-03-12","scheduled_end_date":null,"scheduled_start_time":"09:00",
        "scheduled_end_time":"24:00","address_override":null,"floor_override":-1,"has_elevator_override":false,
        "contact_phone_override":null,"technical_assignment":{"version":1},"notes":"Собака","allow_conflict":true})")
                                     .toObject();
    EXPECT_EQ(installationToJson(draft, true, true), expected);
    EXPECT_FALSE(installationToJson(draft, false, true).contains("order_id"_L1));
}

} // namespace installation_draft_test
