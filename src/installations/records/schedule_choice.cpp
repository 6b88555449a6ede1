#include "installations/records/schedule_choice.h"

#include "core/text.h"

using namespace Qt::StringLiterals;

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
    const auto lastDay = [](const ScheduleChoice& one) { return one.endDate.isValid() ? one.endDate : one.startDate; };
    const bool isEndOpen = sent.endTime.isEmpty();
    return stored.startDate == sent.startDate && stored.startTime == sent.startTime
        && stored.assignee.id == sent.assignee.id // an order does not tell the kind
        && (isEndOpen || stored.endTime == sent.endTime)
        && ((isEndOpen && !sent.endDate.isValid()) || lastDay(stored) == lastDay(sent));
}
