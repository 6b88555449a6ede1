/*
 * Reads the fillings of a production part by part through the cache, and sends their changes to
 * the server. Creating, changing, copying, importing and deleting fillings hand over
 * invalidateGlassCatalogCache, which purges the namespace that readGlassTypes fills. Filling types
 * and colours are read with getWholeList instead, and createFillingType purges nothing. The name
 * from nameOfList links the cached list with the later question whether it was cut.
 */
#include "catalog_data/glass_types.h"

#include "api/cached_reads.h"
#include "api/whole_lists.h"
#include "catalog_data/catalog_write.h"
#include "catalog_data/long_list.h"

using namespace Qt::StringLiterals;

static const QString glassTypesPath = u"/api/glass-types/"_s;

// Only the id is encoded. The rest is appended as it is, so it has to bring its own leading slash.
static QString pathOfGlassType(const QString& fillingId, const QString& rest = {})
{
    return glassTypesPath + encodeUriComponent(fillingId) + rest;
}

static Task<QJsonObject> writeOfFillings(ApiClient& api, Task<QJsonObject> write)
{
    return writeToCatalog(api, std::move(write), &invalidateGlassCatalogCache);
}

// Serves as cache key and as the name under which a cut is remembered. Production "7" gives
// "glass-types:7:all:500"; if reader and mayLackGlassTypes built it differently, a cut would go
// unnoticed.
static QString nameOfList(const QString& productionId)
{
    return u"glass-types:%1:all:500"_s.arg(productionId);
}

static Task<QList<QJsonObject>> readGlassTypes(ApiClient& api, QString productionId, bool isFresh, int skip)
{
    CachedList list{.cacheNamespace = u"catalog:glass"_s,
        .key = nameOfList(productionId),
        .path = glassTypesPath,
        .query = {{u"limit"_s, u"500"_s}, {u"production_id"_s, productionId}},
        .forceNetwork = isFresh};
    // The key is the same for each part, and only the query tells them apart: the first has no
    // skip, the next after 500 entries has skip=500.
    addSkip(list.query, skip);
    co_return objectsOf(co_await getCachedList(api, list));
}

Task<QList<QJsonObject>> fetchGlassTypes(
    ApiClient& api, QString productionId, bool isFresh, std::function<void(QList<QJsonObject>)> showFirstPart)
{
    // A part of 500 leads to another read; if that brings 137, which is neither full nor a
    // multiple of 50, the list ends with 637. The part size must equal the limit in
    // readGlassTypes, for a repeated part of just that size marks the list as cut. The production
    // is captured by value because later parts are read after this call has returned, while the
    // client is held by reference and must outlive the task.
    return getAllParts(api,
        {.name = nameOfList(productionId),
            .partSize = 500,
            .readPart = [&api, productionId, isFresh](
                            int skip) { return readGlassTypes(api, productionId, isFresh, skip); },
            .showFirstPart = std::move(showFirstPart)});
}

bool mayLackGlassTypes(ApiClient& api, const QString& productionId)
{
    // Tells of the last reading that ran to its end in getAllParts; before one has, the answer is
    // false.
    return isListCut(api, nameOfList(productionId));
}

Task<QList<QJsonObject>> fetchFillingTypes(ApiClient& api, QString productionId)
{
    return getWholeList(api, glassTypesPath + u"filling-types"_s, {{u"production_id"_s, productionId}});
}

Task<QList<QJsonObject>> fetchFillingColors(ApiClient& api, QString productionId)
{
    return getWholeList(api, glassTypesPath + u"filling-colors"_s, {{u"production_id"_s, productionId}});
}

Task<QJsonObject> fetchGlassTypeUsage(ApiClient& api, QString fillingId)
{
    co_return co_await api.get(pathOfGlassType(fillingId, u"/usage"_s));
}

Task<QJsonObject> createGlassType(ApiClient& api, QJsonObject filling)
{
    return writeOfFillings(api, api.post(glassTypesPath, filling));
}

Task<QJsonObject> updateGlassType(ApiClient& api, QString fillingId, QJsonObject changes)
{
    return writeOfFillings(api, api.put(pathOfGlassType(fillingId), changes));
}

Task<> deleteGlassType(ApiClient& api, QString fillingId)
{
    return removeFromCatalog(api, pathOfGlassType(fillingId), &invalidateGlassCatalogCache);
}

Task<QJsonObject> duplicateGlassType(ApiClient& api, QString fillingId)
{
    return writeOfFillings(api, api.post(pathOfGlassType(fillingId, u"/duplicate"_s)));
}

Task<QJsonObject> importGlassPriceListFile(ApiClient& api, QByteArray file, QString fileName, QString productionId)
{
    return writeOfFillings(api,
        api.upload(glassTypesPath + u"import-price-list"_s,
            {{.name = u"production_id"_s, .value = productionId.toUtf8()},
                {.name = u"file"_s, .value = file, .fileName = fileName}}));
}

Task<QJsonObject> createFillingType(ApiClient& api, QString productionId, QString name)
{
    co_return requiredAnswer(co_await api.post(glassTypesPath + u"filling-types"_s,
        QJsonObject{{u"production_id"_s, productionId}, {u"name"_s, name}, {u"is_active"_s, true}}));
}

Task<QJsonObject> suggestGlassFeatures(ApiClient& api, QString formula)
{
    co_return co_await api.calculate(glassTypesPath + u"suggest-features"_s, QJsonObject{{u"formula"_s, formula}});
}

Task<> invalidateGlassCatalogCache(ApiClient& api)
{
    return purgeCacheNamespace(api, u"catalog:glass"_s);
}
