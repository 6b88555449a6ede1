#pragma once

#include "api/api_client.h"

// Where a production stands with a hardware system: what it has decided, and what the server makes of it. "status" is
// that of the whole system.
Task<QJsonObject> getHardwareOnboarding(ApiClient& api, QString productionId, QString hardwareSystemId);
Task<QJsonObject> putHardwareOnboarding(
    ApiClient& api, QString productionId, QString hardwareSystemId, QJsonObject body);
