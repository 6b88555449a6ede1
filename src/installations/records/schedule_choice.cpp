#include "installations/records/schedule_choice.h"

bool isStoredAs(const ScheduleChoice& stored, const ScheduleChoice& sent)
{
    const auto lastDay = [](const ScheduleChoice& one) { return one.endDate.isValid() ? one.endDate : one.startDate; };
    const bool isEndOpen = sent.endTime.isEmpty();
    return stored.startDate == sent.startDate && stored.startTime == sent.startTime
        && stored.assignee.id == sent.assignee.id // an order does not tell the kind
        && (isEndOpen || stored.endTime == sent.endTime)
        && ((isEndOpen && !sent.endDate.isValid()) || lastDay(stored) == lastDay(sent));
}
