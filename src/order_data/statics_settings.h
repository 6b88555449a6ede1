#pragma once

#include "api/api_client.h"

// Whether the positions of an order are checked against wind, and where the building stands.

Task<QJsonObject> fetchStaticsSettings(ApiClient& api, QString orderId);
// Also moves the order's revision.
Task<QJsonObject> putOrderStaticsSettings(
    ApiClient& api, QString orderId, QJsonObject settings, std::optional<int> revision);
