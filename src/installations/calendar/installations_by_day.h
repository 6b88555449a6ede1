#pragma once

#include "installations/records/installation_display.h"

#include <QMap>

// The installations of a month under their days, and what the calendar says about them.

// One of several days stands under each of them that lies in the month; one without a day stands nowhere.
using InstallationsByDay = QMap<QDate, QList<InstallationSummary>>;
InstallationsByDay groupInstallationsByDay(const QList<InstallationSummary>& installations, QDate month);
// Whether a comes first on that day.
bool compareByStartTimeThenOrder(const InstallationSummary& a, const InstallationSummary& b, QDate day);

// Each tone once, the most urgent first.
QList<InstallationCalendarTone> tonesOf(const QList<InstallationSummary>& installations);

QString installationCountText(qsizetype count); // "3 монтажа"
QString longDayText(QDate day); // "12 марта, четверг"
QString timeRangeText(const InstallationSummary& installation, QDate day); // "10:00–12:30", "до 02:00", "Весь день"
