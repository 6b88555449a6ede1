#pragma once

#include "api/api_client.h"

// The company's rules for production: what `parseNonstandardProductionRules`, `parseHandleModeSettings` and
// `hingeCoverFinishesByLamination` read.

Task<QJsonObject> fetchProductionSettings(ApiClient& api); // lists of {key, value} by the name of their section
// What the server warns of, in words, or nothing.
Task<QString> putProductionSettingUpdates(ApiClient& api, QJsonArray updates); // {key, value}

// What a profile system does otherwise: {setting_key, value}. Rows that a write leaves out stay.
Task<QJsonArray> fetchProfileOverrides(ApiClient& api, QString systemId);
Task<> putProfileSettingOverrides(ApiClient& api, QString systemId, QJsonArray rows);
