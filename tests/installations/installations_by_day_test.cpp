/*
 * Checks the plain functions behind the calendar: which days an installation stands under, how a
 * day is sorted, which tones it shows and how dates, hours and records are put into words. No
 * window or server takes part; records are built by hand or from short JSON texts. Dates are fixed
 * in spring 2026 except where the tone depends on today.
 */
#include "installations/calendar/installations_by_day.h"

#include "core/clock.h"
#include "installations/calendar/installation_summary_rows.h"

#include <gtest/gtest.h>

namespace installations_by_day_test {

using namespace Qt::StringLiterals;

static InstallationSummary installationOn(const QString& number, QDate from, QDate to = {}, const QString& start = {})
{
    return {.orderNumber = number, .schedule = {.startDate = from, .endDate = to, .startTime = start}};
}

// Begins at 22:00 on the 12th and ends at 02:00 on the 13th, so on the 13th it counts as begun
// before the day.
static const InstallationSummary night{.orderNumber = u"night"_s,
    .schedule = {.startDate = {2026, 3, 12}, .endDate = {2026, 3, 13}, .startTime = u"22:00"_s, .endTime = u"02:00"_s}};

TEST(InstallationsByDay, standUnderEachOfTheirDaysInTheMonth)
{
    // The first lies across the end of the month: March gets its 30th and 31st, April its 1st and
    // 2nd. An end before the start, like a missing day, leaves the installation out of both
    // months.
    const QList<InstallationSummary> installations{installationOn(u"a"_s, {2026, 3, 30}, {2026, 4, 2}),
        installationOn(u"b"_s, {2026, 3, 31}), installationOn(u"ends before it starts"_s, {2026, 3, 5}, {2026, 3, 4}),
        installationOn(u"no day"_s, {})};
    const auto march = groupInstallationsByDay(installations, {2026, 3, 1});
    const auto april = groupInstallationsByDay(installations, {2026, 4, 1});
    EXPECT_EQ(march.keys(), (QList{QDate(2026, 3, 30), QDate(2026, 3, 31)}));
    EXPECT_EQ(march.value({2026, 3, 31}).size(), 2);
    EXPECT_EQ(april.keys(), (QList{QDate(2026, 4, 1), QDate(2026, 4, 2)}));
}

TEST(InstallationsByDay, comeByHourAndThenByOrder)
{
    QList<InstallationSummary> day{installationOn(u"1"_s, {}), installationOn(u"3"_s, {}, {}, u"10:00"_s),
        installationOn(u"2"_s, {}, {}, u"10:00"_s), installationOn(u"4"_s, {}, {}, u"09:00"_s), night};
    // On the 13th the night job comes first although 22:00 is its start, then 09:00, then the two
    // at 10:00 by order, 2 before 3, and last the one without an hour.
    std::ranges::sort(day, [](const auto& a, const auto& b) {
        return compareByStartTimeThenOrder(a, b, {2026, 3, 13});
    });
    QStringList numbers;
    for (const InstallationSummary& one : day)
        numbers << one.orderNumber;
    EXPECT_EQ(numbers, (QStringList{u"night"_s, u"4"_s, u"2"_s, u"3"_s, u"1"_s}));
}

TEST(InstallationsByDay, showTheMostUrgentToneFirst)
{
    using enum InstallationCalendarTone;
    const QDate today = currentTime().toLocalTime().date();
    // Two planned for today give one tone. Yesterday's, still without a status, is overdue, and
    // the completed one, though added before the one in progress, comes last as muted.
    QList<InstallationSummary> day{
        installationOn({}, today), installationOn({}, today), installationOn({}, today.addDays(-1))};
    for (const QString& status : {u"completed"_s, u"in_progress"_s})
        day.append({.schedule = {.startDate = today}, .status = status});
    EXPECT_EQ(tonesOf(day), (QList{overdue, inProgress, planned, muted}));
}

TEST(InstallationsByDay, areToldInWords)
{
    EXPECT_EQ(longDayText({2026, 3, 12}), u"12 марта, четверг"_s);
    const QDate day(2026, 3, 12);
    EXPECT_EQ(timeRangeText({.schedule = {.startTime = u"10:00"_s, .endTime = u"12:30"_s}}, day), u"10:00–12:30"_s);
    EXPECT_EQ(timeRangeText({.schedule = {.startTime = u"10:00"_s}}, day), u"10:00"_s);
    EXPECT_EQ(timeRangeText({.schedule = {.endTime = u"10:00"_s}}, day), u"Весь день"_s);
    EXPECT_EQ(timeRangeText(night, day), u"22:00–02:00"_s);
    EXPECT_EQ(timeRangeText(night, day.addDays(1)), u"до 02:00"_s);
}

TEST(InstallationPanel, tellsWhatTheRecordHolds)
{
    // Floor 0 is a real floor and must not be taken for a missing one.
    InstallationRecord record{.summary = {.address = u"Казань"_s, .floor = 0}};
    EXPECT_EQ(siteText(record.summary), u"Казань · этаж 0"_s);
    record.summary.raw = decodeJson(R"({"order":{"product_units":3}})").toObject();
    EXPECT_EQ(orderProductRows(record.summary).value(0).text, u"Изделий: 3"_s);
    // A missing height becomes a dash and a missing quantity 0, while the half millimetre of the
    // width is kept.
    record.summary.raw = decodeJson(R"({"order":{"products":[{"position_number":2,"width_mm":1200.5}]}})").toObject();
    EXPECT_EQ(orderProductRows(record.summary).value(0).text, u"Поз. 2 · 1200.5×— мм · 0 шт."_s);

    // A blank scope and a check without a label count as nothing, though the check is done.
    record.technicalAssignment = decodeJson(R"({"work_scope":" ","checklist":[{"is_done":true}]})").toObject();
    EXPECT_EQ(assignmentSectionRows(record).value(0).text, u"Техническое задание не заполнено"_s);
    // Done is only what is true as a JSON boolean; the text "true" leaves the box empty.
    record.technicalAssignment = decodeJson(
        R"({"work_scope":" Монтаж ","preparation":"Ключи","checklist":[{"label":"Уровень","is_done":true},{"label":"Пена","is_done":"true"}]})")
                                     .toObject();
    EXPECT_EQ(assignmentSectionRows(record),
        (QList<InstallationSummaryRow>{{u"assignment"_s, u"Доступ и подготовка: Ключи"_s}, // under its older key
            {u"assignment"_s, u"Состав работ: Монтаж"_s}, {u"check_box"_s, u"Уровень"_s},
            {u"check_box_outline_blank"_s, u"Пена"_s}}));
}

} // namespace installations_by_day_test
