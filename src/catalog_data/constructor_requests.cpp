/*
 * Gathers what the constructor offers: profile systems, glass types and, if wanted, window
 * hardware. Profile and glass reads go through fetchList and the cached-list reader, while
 * hardware comes from its own module. loadConstructorCatalogs calls all three, then turns profiles
 * and glass into typed items and leaves hardware as JSON. Reading and purging profiles share one
 * namespace constant, so the purge meets what was stored here.
 */
#include "catalog_data/constructor_requests.h"

#include "api/cached_reads.h"
#include "catalog_data/hardware_systems.h"
#include "catalog_data/profile_elements.h"
#include "core/strict_json.h"

using namespace Qt::StringLiterals;

namespace {

const QString profileNamespace = u"catalog:profiles"_s;
const QString glassNamespace = u"catalog:glass"_s;

// An empty production id is left out of the query altogether. The caller builds the cache key and
// must put the production into it as well, or two productions would share one cached list.
Task<QList<QJsonObject>> fetchList(ApiClient& api, CachedList list, QString productionId)
{
    if (!productionId.isEmpty())
        list.query.addQueryItem(u"production_id"_s, productionId);
    co_return strictObjects(co_await getCachedList(api, list));
}

Task<QList<QJsonObject>> fetchWindowHardware(ApiClient& api, QString productionId, bool isWanted)
{
    // Without the wish for hardware no request is made, and the empty list lets the caller await
    // all three tasks alike.
    if (!isWanted)
        co_return {};
    co_return co_await fetchProductionHardwareSystems(
        api, productionId, {.applicationScope = u"window"_s, .isEnabledOnly = true});
}

template <typename Parse> QList<ConstructorCatalogItem> itemsOf(const QList<QJsonObject>& entries, Parse parse)
{
    QList<ConstructorCatalogItem> items;
    items.reserve(entries.size());
    for (const QJsonObject& entry : entries)
        items.append(parse(entry));
    return items;
}

} // namespace

Task<QList<QJsonObject>> fetchConstructorProfileSystems(ApiClient& api, QString productionId, bool networkFirst)
{
    return fetchList(api,
        {.cacheNamespace = profileNamespace,
            .key = u"constructor-profile-systems:window:"_s + productionId,
            .path = u"/api/constructor/profile-systems"_s,
            .query = {{u"system_type"_s, u"window"_s}},
            .forceNetwork = networkFirst,
            .kind = CacheRowKind::encrypted}, // thresholds carry their prices
        productionId);
}

Task<QList<QJsonObject>> fetchConstructorGlassTypes(ApiClient& api, QString productionId)
{
    // The limit of 5000 stands in the key and in the query, so the two have to be changed
    // together.
    return fetchList(api,
        {.cacheNamespace = glassNamespace,
            .key = u"constructor-glass-types:%1:5000"_s.arg(productionId),
            .path = u"/api/constructor/glass-types"_s,
            .query = {{u"limit"_s, u"5000"_s}},
            .forceNetwork = true},
        productionId);
}

Task<ConstructorCatalogs> loadConstructorCatalogs(ApiClient& api, QString productionId, bool includeHardwareSystems)
{
    // All three reads are called before the first co_await, so none has to wait for the result of
    // another.
    const auto profileSystems = fetchConstructorProfileSystems(api, productionId, true);
    const auto glassTypes = fetchConstructorGlassTypes(api, productionId);
    const auto hardwareSystems = fetchWindowHardware(api, productionId, includeHardwareSystems);
    co_await allEnded(profileSystems, glassTypes, hardwareSystems);
    co_return ConstructorCatalogs{.profileSystems = itemsOf(co_await profileSystems, &parseProfileSystemCatalogItem),
        .glassTypes = itemsOf(co_await glassTypes, &parseGlassTypeCatalogItem),
        .hardwareSystems = co_await hardwareSystems};
}

Task<> invalidateProfileCatalogCache(ApiClient& api)
{
    // This function is no coroutine: the elements are forgotten during the call itself, and only
    // the purge is left to the returned task.
    forgetProfileElements(api);
    return purgeCacheNamespace(api, profileNamespace);
}
