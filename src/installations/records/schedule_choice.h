#pragma once

#include "core/merged_changes.h"
#include "installations/records/installation_assignee.h"
#include "installations/records/planning_settings.h"

// When an installation takes place, and who does it: what the card, the schedule dialog and the scheduling panel fill
// in.
struct ScheduleChoice {
    QDate startDate, endDate; // no end: one day. In the panel the server decides then, so one day has an end, too
    QString startTime, endTime; // "HH:MM"; empty: none
    AssigneeRef assignee;

    bool operator==(const ScheduleChoice&) const = default;
};

// It takes as long as before. What is longer than usual and would go on after the company's day ends with that day, or
// when it did, if that is later: people go home then.
ScheduleChoice movedTo(ScheduleChoice schedule, QDate day, const QString& time, const PlanningSettings& usual);
bool endsBeforeItStarts(const ScheduleChoice& schedule); // on its only day
QString periodText(const ScheduleChoice& schedule); // "12.03.2026 — 13.03.2026"; empty: no date

// Whether a write whose answer got lost has arrived. The server fills in an end that was left open, and gives one day
// an end, too.
bool isStoredAs(const ScheduleChoice& stored, const ScheduleChoice& sent);

// The fields that people change one by one, for `mergedChanges`. The days are one value: the first day of one person
// and the last day of the other would make a period that nobody chose.
QJsonObject fieldsOf(const ScheduleChoice& schedule);
// The schedule with these fields. Whatever stands in one of both versions is taken from there as it is.
ScheduleChoice scheduleWith(const QJsonObject& fields, const ScheduleChoice& now, const ScheduleChoice& mine);

struct MergedSchedule {
    ScheduleChoice schedule;
    QList<ReplacedValue> replaced = {}; // of the colleague's: the member has to be told before it is written
};
// What a colleague has planned since the form was opened stays where the member has chosen nothing else. `attempts` are
// his own, whose answers got lost; `told` is what he replaces knowingly.
MergedSchedule mergedSchedule(const ScheduleChoice& opened, const ScheduleChoice& mine, const ScheduleChoice& now,
    const QList<ScheduleChoice>& attempts = {}, const QList<ReplacedValue>& told = {});
