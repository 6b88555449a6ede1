#pragma once

#include "api/api_client.h"

struct PricingProfiles {
    QList<QJsonObject> profiles = {};
    bool canCreateShared = false;
};

// The markup profiles of a production. The two writes answer the profile as it is now.
Task<PricingProfiles> fetchPricingProfiles(ApiClient& api, QString productionId);
Task<QJsonObject> createPricingProfile(ApiClient& api, QJsonObject body);
Task<QJsonObject> updatePricingProfile(ApiClient& api, QString profileId, QJsonObject body);
Task<> deletePricingProfile(ApiClient& api, QString profileId);
