/*
 * Reads hardware systems of the master catalog through the cache and those of a production with
 * getWholeList, and takes ids and labels from the JSON. A production's entry holds its switches
 * and may nest the system itself, so ids and labels go through unwrapHardwareSystem. Changing a
 * production's entry purges nothing here; invalidateHardwareCatalogCache concerns the master
 * catalog.
 */
#include "catalog_data/hardware_systems.h"

#include "api/cached_reads.h"
#include "api/whole_lists.h"
#include "construction/hardware/hardware_rules.h"
#include "core/strict_json.h"

#include <algorithm>

using namespace Qt::StringLiterals;

static QString ofProduction(const QString& productionId, QStringView list)
{
    // Both places are filled by one call to arg, which does not search inserted text again. An id
    // "a/b" is encoded as "a%2Fb", and a second call would take its "%2" for the place of the
    // list.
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
    // Systems switched off in the master catalog are not asked for, whatever the filter says. The
    // filter's own conditions are added only when set, so an unset one is absent from the query
    // and not sent as false.
    QUrlQuery query{{u"master_is_active"_s, u"true"_s}};
    if (!filter.applicationScope.isEmpty())
        query.addQueryItem(u"application_scope"_s, filter.applicationScope);
    if (filter.isEnabledOnly)
        query.addQueryItem(u"enabled_only"_s, u"true"_s);
    return getWholeList(api, ofProduction(productionId, u"hardware-systems"), query);
}

Task<QJsonObject> putProductionHardwareSystem(
    ApiClient& api, QString productionId, QString hardwareSystemId, QJsonObject changes)
{
    // The list name ends with a slash here, since ofProduction inserts it unencoded and the system
    // id follows directly.
    const QString path = ofProduction(productionId, u"hardware-systems/") + encodeUriComponent(hardwareSystemId);
    co_return requiredAnswer(co_await api.put(path, changes));
}

QString hardwareSystemIdOfEntry(const QJsonObject& entry)
{
    // The entry's own field comes first, and the id inside the system is the fallback.
    return textOr(entry.value("hardware_system_id"_L1), textOf(unwrapHardwareSystem(entry), u"id"));
}

QJsonObject hardwareEntryWithId(const QList<QJsonObject>& entries, const QString& systemId)
{
    // The first entry with this id wins if there are several.
    const auto entry = std::ranges::find(entries, systemId, &hardwareSystemIdOfEntry);
    return entry == entries.end() ? QJsonObject() : *entry;
}

static QString brandAndSeries(const QJsonObject& system)
{
    QStringList words{trimmedTextOf(system, u"brand"), trimmedTextOf(system, u"series")};
    // Empty words go before joining, so a system with a brand but no series gets no trailing
    // blank, and one with neither gives an empty text that callers can test.
    words.removeAll(QString());
    return words.join(u' ');
}

QString hardwareSystemLabel(const QJsonObject& entry)
{
    const QJsonObject system = unwrapHardwareSystem(entry);
    const QString name = brandAndSeries(system);
    return name.isEmpty() ? textOf(system, u"system_code") : name;
}

// Takes the system itself: unlike hardwareSystemLabel it does not unwrap, so the caller has to do
// that for an entry.
QString hardwareEntryTitle(const QJsonObject& system)
{
    const QString name = brandAndSeries(system);
    return name.isEmpty() ? u"Фурнитурная система"_s : name;
}

bool isPreviewableHardwareSystem(const QJsonObject& entry)
{
    static const QStringList codes{u"accado-v1"_s, u"maco-multi-matic-v1"_s, u"futuruss-v1"_s,
        u"winkhaus-activpilot-concept-v1"_s, u"roto-nx-pvc-v1"_s};
    // The whole code has to match, including case and the ending "-v1". It is read from the nested
    // system, not from the entry.
    return codes.contains(textOf(objectOf(entry, u"hardware_system"), u"system_code"));
}

QString previewStatusOfHardwareEntry(const QJsonObject& entry)
{
    // Only the entry's switch decides; whether the system is previewable at all is for
    // isPreviewableHardwareSystem to tell.
    return isTrue(entry, u"is_enabled") ? u"configured_for_preview"_s : u"not_enabled"_s;
}

Task<QList<QJsonObject>> fetchDoorHardwareComponents(ApiClient& api, QString productionId)
{
    return getWholeList(api, ofProduction(productionId, u"door-hardware-components"), {{u"is_active"_s, u"true"_s}});
}
