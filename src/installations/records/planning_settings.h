#pragma once

#include "core/json.h"

#include <QDate>

// The hours in which a company installs. The server proposes free periods by them.
struct PlanningSettings {
    QList<int> workingDays{1, 2, 3, 4, 5, 6}; // 1: Monday
    QString dayStart = QStringLiteral("09:00");
    QString dayEnd = QStringLiteral("18:00");
    int defaultDurationMinutes = 240;
    int slotStepMinutes = 30;

    bool operator==(const PlanningSettings&) const = default;
};
PlanningSettings parsePlanningSettings(const QJsonObject& json); // throws FormatError when the days are no list
QJsonObject planningSettingsToJson(const PlanningSettings& settings);

// A free period.
struct AvailabilitySlot {
    QDate startDate, endDate;
    QString startTime, endTime; // "HH:MM"
};
AvailabilitySlot parseAvailabilitySlot(const QJsonObject& json);
