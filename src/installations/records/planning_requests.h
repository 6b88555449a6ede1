#pragma once

#include "api/api_client.h"
#include "installations/records/installation_assignee.h"
#include "installations/records/planning_settings.h"

// Who installs, and when they can.

Task<QList<InstallationAssignee>> fetchInstallationAssignees(ApiClient& api);
Task<QList<AvailabilitySlot>> fetchAvailabilitySlots(ApiClient& api, AssigneeRef assignee, QDate from); // at most five

Task<PlanningSettings> fetchPlanningSettings(ApiClient& api);
Task<QJsonObject> fetchPlanningRecord(ApiClient& api);
Task<QJsonObject> savePlanningSettings(ApiClient& api, QJsonObject settings);

// People and crews outside the system. They stay JSON objects: their form writes them back whole.
Task<QList<QJsonObject>> fetchExternalInstallers(ApiClient& api); // also those that are switched off
Task<QJsonObject> createExternalInstaller(ApiClient& api, QJsonObject installer);
Task<QJsonObject> updateExternalInstaller(ApiClient& api, QString id, QJsonObject installer);
