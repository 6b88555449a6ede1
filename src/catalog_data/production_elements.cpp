#include "catalog_data/production_elements.h"

#include "api/whole_lists.h"
#include "catalog_data/catalog_write.h"
#include "catalog_data/constructor_requests.h"

using namespace Qt::StringLiterals;

static QString pathInProduction(const QString& productionId, QLatin1StringView kind, const QString& id)
{
    return u"/api/productions/%1/%2/%3"_s.arg(encodeUriComponent(productionId), kind, encodeUriComponent(id));
}

Task<QList<QJsonObject>> fetchProductionProfileElements(ApiClient& api, QString productionId, QString profileSystemId)
{
    return getWholeList(api, pathInProduction(productionId, "profile-systems"_L1, profileSystemId) + u"/elements"_s,
        {{u"master_is_active"_s, u"true"_s}});
}

Task<QList<QJsonObject>> fetchProductionElementLinks(ApiClient& api, QString productionId, QString elementId)
{
    return getWholeList(api, pathInProduction(productionId, "profile-elements"_L1, elementId) + u"/links"_s);
}

Task<QJsonObject> putProductionProfileElement(
    ApiClient& api, QString productionId, QString elementId, QJsonObject changes)
{
    const QString path = pathInProduction(productionId, "profile-elements"_L1, elementId);
    return writeToCatalog(api, api.put(path, changes), &invalidateProfileCatalogCache);
}

Task<QJsonObject> putProductionProfileElementLink(
    ApiClient& api, QString productionId, QString linkId, QJsonObject changes)
{
    const QString path = pathInProduction(productionId, "profile-element-links"_L1, linkId);
    return writeToCatalog(api, api.put(path, changes), &invalidateProfileCatalogCache);
}

static QString strikePlatesPath(const QString& productionId, const QString& profileSystemId)
{
    return pathInProduction(productionId, "profile-systems"_L1, profileSystemId) + u"/strike-plates"_s;
}

Task<QJsonObject> fetchProfileStrikePlates(ApiClient& api, QString productionId, QString profileSystemId)
{
    return api.get(strikePlatesPath(productionId, profileSystemId));
}

Task<QJsonObject> putProfileStrikePlates(
    ApiClient& api, QString productionId, QString profileSystemId, QJsonArray selections)
{
    return api.put(strikePlatesPath(productionId, profileSystemId), QJsonObject{{u"selections"_s, selections}});
}
