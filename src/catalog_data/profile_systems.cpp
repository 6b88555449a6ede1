#include "catalog_data/profile_systems.h"

#include "api/whole_lists.h"
#include "catalog_data/catalog_write.h"
#include "catalog_data/constructor_requests.h"
#include "catalog_data/long_list.h"

using namespace Qt::StringLiterals;

static const QString systemsPath = u"/api/profile-systems/"_s;

static QString systemsOfProduction(const QString& productionId)
{
    return u"/api/productions/%1/profile-systems"_s.arg(encodeUriComponent(productionId));
}

Task<QList<QJsonObject>> fetchProfileSystemCatalog(ApiClient& api)
{
    return getAllParts(api, {u"profile-systems"_s, 200, [&api](int skip) {
                                 QUrlQuery query{{u"limit"_s, u"200"_s}};
                                 addSkip(query, skip);
                                 return getWholeList(api, systemsPath, query);
                             }});
}

Task<QList<QJsonObject>> fetchProductionProfileSystems(
    ApiClient& api, QString productionId, ProductionSystemsFilter filter)
{
    QUrlQuery query{{u"system_type"_s, filter.systemType}, {u"master_is_active"_s, u"true"_s}};
    if (filter.isEnabledOnly)
        query.addQueryItem(u"enabled_only"_s, u"true"_s);
    return getWholeList(api, systemsOfProduction(productionId), query);
}

Task<QJsonObject> putProductionProfileSystem(
    ApiClient& api, QString productionId, QString systemId, QJsonObject changes)
{
    const QString path = systemsOfProduction(productionId) + u'/' + encodeUriComponent(systemId);
    return writeToCatalog(api, api.put(path, changes), &invalidateProfileCatalogCache);
}

Task<QJsonObject> createMasterProfileSystem(ApiClient& api, QJsonObject system)
{
    return writeToCatalog(api, api.post(systemsPath, system), &invalidateProfileCatalogCache);
}

Task<QJsonObject> updateMasterProfileSystem(ApiClient& api, QString systemId, QJsonObject changes)
{
    return writeToCatalog(
        api, api.put(systemsPath + encodeUriComponent(systemId), changes), &invalidateProfileCatalogCache);
}

QString profileSystemIdOf(const QJsonObject& productionEntry)
{
    const QString id = textOf(productionEntry, u"profile_system_id");
    return id.isEmpty() ? textOf(objectOf(productionEntry, u"profile_system"), u"id") : id;
}

QString profileSystemDisplayName(const QJsonObject& system)
{
    QStringList words{trimmedTextOf(system, u"brand"), trimmedTextOf(system, u"series")};
    words.removeAll(QString());
    return words.isEmpty() ? u"Профильная система"_s : words.join(u' ');
}
