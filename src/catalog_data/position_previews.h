#pragma once

#include "api/api_client.h"

// What the server says about a construction while it is edited. `payload` is the position as it would be saved; nothing
// is stored.

constexpr std::chrono::seconds previewPatience{15};

Task<QJsonObject> postHardwarePreview(ApiClient& api, QJsonObject payload, QString productionId); // the kits
Task<QJsonObject> postOpeningApplicability(ApiClient& api, QJsonObject payload, QString productionId);
Task<QJsonObject> postPositionStatusPreview(ApiClient& api, QString orderId, QJsonObject payload);
