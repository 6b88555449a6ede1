#pragma once

#include "api/api_client.h"

// The aluminium thresholds of a production's office doors, one record for each of its profile systems.

Task<QList<QJsonObject>> fetchAluminumThresholdSettings(ApiClient& api, QString productionId);
// Answers the record as the server now has it. The constructor reads its rules with the profile system.
Task<QJsonObject> putAluminumThresholdSettings(
    ApiClient& api, QString productionId, QString profileSystemId, QJsonObject settings);
