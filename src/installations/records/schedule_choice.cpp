#include "installations/records/schedule_choice.h"

#include "core/text.h"
#include "installations/records/days_and_hours.h"

using namespace Qt::StringLiterals;

static QDate lastDay(const ScheduleChoice& schedule)
{
    return schedule.endDate.isValid() ? schedule.endDate : schedule.startDate;
}

ScheduleChoice movedTo(ScheduleChoice schedule, QDate day, const QString& time, const PlanningSettings& usual)
{
    constexpr int wholeDay = 24 * 60;
    const int days = int(schedule.startDate.daysTo(lastDay(schedule)));
    if (schedule.endDate.isValid())
        schedule.endDate = day.addDays(days);
    const auto was = minutesOfDay(schedule.startTime), is = minutesOfDay(time), end = minutesOfDay(schedule.endTime);
    const int before = days * wholeDay + end.value_or(0), length = was && end ? before - *was : 0;
    const int dayEnd = minutesOfDay(usual.dayEnd).value_or(0);
    int after = is && length > 0 ? *is + length : before;
    if (length > usual.defaultDurationMinutes && after > dayEnd)
        after = std::max(before, dayEnd);
    if (after != before) {
        schedule.endDate = day.addDays(after / wholeDay);
        schedule.endTime = clockText(after % wholeDay);
    }
    schedule.startDate = day;
    schedule.startTime = time;
    return schedule;
}

bool endsBeforeItStarts(const ScheduleChoice& schedule)
{
    const auto start = parseTimeOfDay(schedule.startTime), end = parseTimeOfDay(schedule.endTime);
    return lastDay(schedule) == schedule.startDate && start && end && *start >= *end;
}

QString periodText(const ScheduleChoice& schedule)
{
    if (!schedule.startDate.isValid())
        return {};
    const QString start = formatDate(schedule.startDate);
    const bool isOneDay = !schedule.endDate.isValid() || schedule.endDate == schedule.startDate;
    return isOneDay ? start : start + u" — "_s + formatDate(schedule.endDate);
}

bool isStoredAs(const ScheduleChoice& stored, const ScheduleChoice& sent)
{
    const bool isEndOpen = sent.endTime.isEmpty();
    return stored.startDate == sent.startDate && stored.startTime == sent.startTime
        && stored.assignee.id == sent.assignee.id // an order does not tell the kind
        && (isEndOpen || stored.endTime == sent.endTime)
        && ((isEndOpen && !sent.endDate.isValid()) || lastDay(stored) == lastDay(sent));
}

QJsonObject fieldsOf(const ScheduleChoice& schedule)
{
    return {{u"days"_s, QJsonArray{formatIsoDate(schedule.startDate), formatIsoDate(lastDay(schedule))}},
        {u"start_time"_s, schedule.startTime}, {u"end_time"_s, schedule.endTime},
        {u"assignee"_s, schedule.assignee.id}}; // an order does not tell the kind
}

ScheduleChoice scheduleWith(const QJsonObject& fields, const ScheduleChoice& now, const ScheduleChoice& mine)
{
    const QJsonObject theirs = fieldsOf(now);
    const auto source = [&](QLatin1StringView field) -> const ScheduleChoice& {
        return fields.value(field) == theirs.value(field) ? now : mine;
    };
    const ScheduleChoice& days = source("days"_L1);
    return {.startDate = days.startDate,
        .endDate = days.endDate,
        .startTime = source("start_time"_L1).startTime,
        .endTime = source("end_time"_L1).endTime,
        .assignee = source("assignee"_L1).assignee};
}

MergedSchedule mergedSchedule(const ScheduleChoice& opened, const ScheduleChoice& mine, const ScheduleChoice& now,
    const QList<ScheduleChoice>& attempts, const QList<ReplacedValue>& told)
{
    EditedVersions versions{.opened = fieldsOf(opened), .mine = fieldsOf(mine), .now = fieldsOf(now), .told = told};
    for (const ScheduleChoice& attempt : attempts)
        versions.attempts.append(fieldsOf(attempt));
    const MergedChanges merged = mergedChanges(versions);
    return {scheduleWith(merged.document, now, mine), merged.replaced};
}
