#include "installations/calendar/installation_month.h"

#include "installations/records/installation_display.h"

#include <QMap>
#include <QSet>

#include <algorithm>

using namespace Qt::StringLiterals;

QDate firstDayOfMonth(QDate anyDay)
{
    return {anyDay.year(), anyDay.month(), 1};
}

QDate lastDayOfMonth(QDate anyDay)
{
    return {anyDay.year(), anyDay.month(), anyDay.daysInMonth()};
}

bool isActiveInstallationStatus(const InstallationSummary& installation)
{
    return calendarToneOf(installation) != InstallationCalendarTone::muted;
}

QList<FutureMonthCount> countFutureMonths(const QList<InstallationSummary>& later, QDate shownMonth)
{
    const QDate limit = lastDayOfMonth(shownMonth);
    QMap<QDate, int> counts;
    for (const InstallationSummary& installation : later)
        if (installation.schedule.startDate > limit && isActiveInstallationStatus(installation))
            ++counts[firstDayOfMonth(installation.schedule.startDate)];
    QList<FutureMonthCount> months;
    for (auto month = counts.cbegin(); month != counts.cend() && months.size() < mostFutureMonths; ++month)
        months.append({month.key(), month.value()});
    return months;
}

static QList<InstallationAssignee> sortedByName(QList<InstallationAssignee> assignees)
{
    std::ranges::sort(assignees, {}, [](const InstallationAssignee& one) { return std::tie(one.name, one.id); });
    return assignees;
}

QList<InstallationAssignee> mergeAssigneesFromInstallations(
    const QList<InstallationAssignee>& known, const QList<InstallationSummary>& installations)
{
    QList<InstallationAssignee> all = known;
    QSet<QString> ids;
    for (const InstallationAssignee& one : known)
        ids.insert(one.id);
    for (const InstallationSummary& installation : installations) {
        InstallationAssignee one = installation.assignee();
        one.name = installation.assigneeName.trimmed();
        if (one.id.isEmpty() || one.name.isEmpty() || ids.contains(one.id))
            continue;
        ids.insert(one.id);
        all.append(one);
    }
    return sortedByName(all);
}

QList<InstallationAssignee> mergeFetchedAssignees(
    const QList<InstallationAssignee>& known, const QList<InstallationAssignee>& fetched)
{
    QList<InstallationAssignee> all = fetched;
    for (const InstallationAssignee& one : known)
        if (std::ranges::find(fetched, one.id, &InstallationAssignee::id) == fetched.end())
            all.append(one);
    return sortedByName(all);
}
