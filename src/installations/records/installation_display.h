#pragma once

#include "installations/records/installation_record.h"
#include "ui/theme/colors.h"

// What the calendar, the lists, the card and the panels say of an installation.

QString installationStatusLabel(const QString& status); // "Запланирован"; a word that we don't know stays as it is
QColor installationStatusColor(const QString& status, const UiColors& colors); // on the card

// The colour family in which the calendar and the lists draw it, the most urgent last.
enum class InstallationCalendarTone { muted, planned, inProgress, overdue };
InstallationCalendarTone calendarToneOf(const InstallationSummary& installation);
InstallationCalendarTone calendarToneOf(const InstallationSummary& installation, QDate today);
bool canBeMoved(const InstallationSummary& installation); // nobody has begun, ended or cancelled it
QColor toneColor(InstallationCalendarTone tone, const UiColors& colors); // as a text it wants `legible`
QString toneStatusLabel(const InstallationSummary& installation, InstallationCalendarTone tone); // or "Просрочен"

// "12.03.2026 — 13.03.2026, 09:30–12:00"
QString installationDateText(const InstallationSummary& installation);

// Whether its assignment and its materials are confirmed.
QString confirmationText(const InstallationSummary& installation);
QColor confirmationColor(const InstallationSummary& installation, const UiColors& colors);
