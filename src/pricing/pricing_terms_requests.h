#pragma once

#include "api/api_client.h"

// Both answer {"pricing_terms", "preview", "has_active_commercial_offer", "revision"}. Saving prices the order anew.
Task<QJsonObject> fetchPricingTerms(ApiClient& api, QString orderId);
Task<QJsonObject> putPricingTerms(ApiClient& api, QString orderId, QJsonObject body, std::optional<int> revision);
