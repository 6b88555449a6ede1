#pragma once

#include "api/api_client.h"

// The hardware that a production works with, as the server sends it.

struct HardwareSystemsFilter {
    QString applicationScope = {}; // "window", "door"; empty: all
    bool isEnabledOnly = false;
};
Task<QList<QJsonObject>> fetchProductionHardwareSystems(
    ApiClient& api, QString productionId, HardwareSystemsFilter filter);
QString hardwareSystemLabel(const QJsonObject& entry); // brand and series, else the code

Task<QList<QJsonObject>> fetchDoorHardwareComponents(ApiClient& api, QString productionId); // active ones
