#pragma once

#include <QJsonObject>

#include <array>

// What is to be done, and under which conditions. It stays the map that the server sent, so that nothing in it is lost:
// "version", the texts below and "checklist", a list of {"label", "required", "is_done"}.

constexpr std::array assignmentTextKeys{QLatin1StringView("work_scope"), QLatin1StringView("access_conditions"),
    QLatin1StringView("special_requirements"), QLatin1StringView("additional_notes"),
    QLatin1StringView("acceptance_requirements")};

// Texts that an older program wrote under other names, under those that count now.
QJsonObject withPresentKeys(QJsonObject assignment);
QJsonObject technicalAssignmentToJson(QJsonObject assignment); // as it is saved: trimmed, without empty texts

QList<QJsonObject> checklistOf(const QJsonObject& assignment);
