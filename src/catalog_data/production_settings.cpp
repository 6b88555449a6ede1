#include "catalog_data/production_settings.h"

using namespace Qt::StringLiterals;

Task<QJsonObject> fetchProductionSettings(ApiClient& api)
{
    return api.get(u"/api/settings/production"_s);
}

Task<QJsonArray> fetchProfileOverrides(ApiClient& api, QString systemId)
{
    return api.getList(u"/api/settings/profile-overrides/"_s + encodeUriComponent(systemId));
}
