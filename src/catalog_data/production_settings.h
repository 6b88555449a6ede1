#pragma once

#include "api/api_client.h"

// The company's rules for production: what `parseNonstandardProductionRules`, `parseHandleModeSettings` and
// `hingeCoverFinishesByLamination` read.

Task<QJsonObject> fetchProductionSettings(ApiClient& api); // lists of {key, value} by the name of their section
Task<QJsonArray> fetchProfileOverrides(ApiClient& api, QString systemId); // {setting_key, value} of a profile system
