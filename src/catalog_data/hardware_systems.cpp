#include "catalog_data/hardware_systems.h"

#include "api/cached_reads.h"
#include "api/whole_lists.h"
#include "construction/hardware/hardware_rules.h"
#include "core/strict_json.h"

using namespace Qt::StringLiterals;

static QString ofProduction(const QString& productionId, QStringView list)
{
    return u"/api/productions/%1/%2"_s.arg(encodeUriComponent(productionId), list);
}

Task<QList<QJsonObject>> fetchHardwareCatalogSystems(ApiClient& api, QString applicationScope, bool isFresh)
{
    co_return strictObjects(co_await getCachedList(api,
        {.cacheNamespace = u"catalog:hardware"_s,
            .key = u"hardware-systems"_s,
            .path = u"/api/hardware-catalog/systems"_s,
            .query = {{u"application_scope"_s, applicationScope}},
            .forceNetwork = isFresh}));
}

Task<> invalidateHardwareCatalogCache(ApiClient& api)
{
    return purgeCacheNamespace(api, u"catalog:hardware"_s);
}

Task<QList<QJsonObject>> fetchProductionHardwareSystems(
    ApiClient& api, QString productionId, HardwareSystemsFilter filter)
{
    QUrlQuery query{{u"master_is_active"_s, u"true"_s}};
    if (!filter.applicationScope.isEmpty())
        query.addQueryItem(u"application_scope"_s, filter.applicationScope);
    if (filter.isEnabledOnly)
        query.addQueryItem(u"enabled_only"_s, u"true"_s);
    return getWholeList(api, ofProduction(productionId, u"hardware-systems"), query);
}

QString hardwareSystemLabel(const QJsonObject& entry)
{
    const QJsonObject system = unwrapHardwareSystem(entry);
    QStringList words{trimmedTextOf(system, u"brand"), trimmedTextOf(system, u"series")};
    words.removeAll(QString());
    return words.isEmpty() ? textOf(system, u"system_code") : words.join(u' ');
}

Task<QList<QJsonObject>> fetchDoorHardwareComponents(ApiClient& api, QString productionId)
{
    return getWholeList(api, ofProduction(productionId, u"door-hardware-components"), {{u"is_active"_s, u"true"_s}});
}
