#pragma once

#include "api/api_client.h"

// Whether the positions of an order are checked against wind, and where the building stands.

Task<QJsonObject> fetchStaticsSettings(ApiClient& api, QString orderId); // a revision in them is not the order's
// Also moves the order's revision.
Task<QJsonObject> putOrderStaticsSettings(
    ApiClient& api, QString orderId, QJsonObject settings, std::optional<int> revision);
// The same, but looks before it calls a write lost whose answer did not come.
Task<QJsonObject> saveOrderStaticsSettings(
    ApiClient& api, QString orderId, QJsonObject settings, std::optional<int> revision);
