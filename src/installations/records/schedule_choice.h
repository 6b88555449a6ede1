#pragma once

#include "installations/records/installation_assignee.h"

#include <QDate>

// When an installation takes place, and who does it: what the card, the schedule dialog and the scheduling panel fill
// in.
struct ScheduleChoice {
    QDate startDate, endDate; // no end: one day. In the panel the server decides then, so one day has an end, too
    QString startTime, endTime; // "HH:MM"; empty: none
    AssigneeRef assignee;

    bool operator==(const ScheduleChoice&) const = default;
};

QString periodText(const ScheduleChoice& schedule); // "12.03.2026 — 13.03.2026"; empty: no date

// Whether a write whose answer got lost has arrived. The server fills in an end that was left open, and gives one day
// an end, too.
bool isStoredAs(const ScheduleChoice& stored, const ScheduleChoice& sent);
