#pragma once

#include "api/api_client.h"

// What the server says about a construction while it is edited. `payload` is the position as it would be saved; nothing
// is stored. The question is taken back when `asker` goes.

inline std::chrono::milliseconds previewPatience{15000}; // tests shorten it

Task<QJsonObject> postHardwarePreview(
    ApiClient& api, QJsonObject payload, QString productionId, const QObject* asker = nullptr); // the kits
Task<QJsonObject> postOpeningApplicability(
    ApiClient& api, QJsonObject payload, QString productionId, const QObject* asker = nullptr);
Task<QJsonObject> postPositionStatusPreview(
    ApiClient& api, QString orderId, QJsonObject payload, const QObject* asker = nullptr);
