#pragma once

#include "installations/records/installation_record.h"

// What the installations screen works out from the installations that it has loaded.

QDate firstDayOfMonth(QDate anyDay);
QDate lastDayOfMonth(QDate anyDay);

// It can still take place: it is planned, or under way.
bool isActiveInstallationStatus(const InstallationSummary& installation);

struct FutureMonthCount {
    QDate month; // its first day
    int count = 0; // of active installations that begin in it

    bool operator==(const FutureMonthCount&) const = default;
};
constexpr int mostFutureMonths = 8;
// The next months after the shown one that hold any.
QList<FutureMonthCount> countFutureMonths(const QList<InstallationSummary>& later, QDate shownMonth);

// Those that the known ones lack are added; sorted by name.
QList<InstallationAssignee> mergeAssigneesFromInstallations(
    const QList<InstallationAssignee>& known, const QList<InstallationSummary>& installations);
// What the server lists takes the place of what the installations told.
QList<InstallationAssignee> mergeFetchedAssignees(
    const QList<InstallationAssignee>& known, const QList<InstallationAssignee>& fetched);
