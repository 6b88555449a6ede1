#include "price_lists/price_coverage.h"

#include "api/cached_reads.h"
#include "core/answer.h"
#include "core/clock.h"
#include "core/text.h"

using namespace Qt::StringLiterals;

namespace {

struct CoverageRequest {
    QString cacheNamespace; // all coverages of a production go together
    QString key; // names the request within the program
    QString path;
    QUrlQuery query;
};

struct CoverageCheck {
    CoverageRequest request;
    QString rowKey;
    int generation = 0; // of the namespace
    std::optional<DesktopCacheEntry> known = {};
};

std::optional<int> revisionIn(const ApiReply& reply)
{
    bool isNumber = false;
    const int revision = reply.header("x-rivton-purchase-prices-revision").trimmed().toInt(&isNumber);
    return isNumber ? std::optional(revision) : std::nullopt;
}

// Keeps an answer, unless prices were written since it was asked for. Nobody waits for the disk: what is read or
// removed later comes after it.
void keepCoverage(ApiClient& api, const CoverageCheck& check, const DesktopCacheEntry& answer)
{
    DesktopCache* cache = api.desktopCache();
    if (cache && cache->generationOf(check.request.cacheNamespace) == check.generation)
        cache->writeDesktopCacheEntry({.rowKey = check.rowKey,
            .cacheNamespace = check.request.cacheNamespace,
            .body = answer.body,
            .etag = answer.etag,
            .kind = CacheRowKind::encrypted,
            .revision = answer.revision});
}

Task<PriceCoverageMap> revalidateCoverage(ApiClient& api, CoverageCheck check)
{
    const ApiReply reply = co_await askWhetherChanged(
        api, check.request.path, check.request.query, check.known ? check.known->etag : QByteArray());
    const std::optional<int> revision = revisionIn(reply);
    const bool isOtherRevision = check.known && revision && revision != check.known->revision;
    if (reply.status == 304) {
        const PriceCoverageMap confirmed = withOfflineMarker(*check.known, u"validated"_s);
        check.known->revision = revision;
        if (isOtherRevision)
            keepCoverage(api, check, *check.known);
        co_return confirmed;
    }
    const DesktopCacheEntry fresh{.body = responseUtf8(reply),
        .json = requiredObject(co_await api.readAnswer(reply)), // before it is kept: what cannot be read must not stay
        .etag = reply.header("etag"),
        .revision = revision,
        .cachedAt = currentTime()};
    if (isOtherRevision && check.known->revision) { // somebody has changed prices: the other tabs are old as well
        purgeCacheNamespace(api, check.request.cacheNamespace);
        ++check.generation;
    }
    keepCoverage(api, check, fresh);
    co_return withOfflineMarker(fresh, u"fresh"_s);
}

QString coverageCacheKey(const ApiClient& api, const DesktopCache& cache, const CoverageRequest& request)
{
    return cache.rowKeyOf(request.key, api.urlOf(request.path, request.query).toString(QUrl::FullyEncoded));
}

Task<CoverageRead> coverageRevalidationCache(ApiClient& api, CoverageRequest request)
{
    DesktopCache* cache = api.desktopCache();
    if (!cache)
        co_return CoverageRead{.map = co_await api.get(request.path, request.query)};
    const int session = api.authContextGeneration();
    CoverageCheck check{.request = request,
        .rowKey = coverageCacheKey(api, *cache, request),
        .generation = cache->generationOf(request.cacheNamespace)};
    check.known = co_await cache->readDesktopCacheEntry(check.rowKey, CacheRowKind::encrypted);
    api.ensureGeneration(session);
    if (check.known && !check.known->json.isObject())
        check.known.reset();

    const auto confirmation = revalidateCoverage(api, check);
    if (!check.known)
        co_return CoverageRead{.map = co_await confirmation};
    try {
        const auto inTime = co_await within(longestCoverageCheck, confirmation);
        api.ensureGeneration(session);
        if (inTime)
            co_return CoverageRead{.map = *inTime};
    } catch (const std::exception& failure) {
        api.ensureGeneration(session);
        co_return CoverageRead{.map = offlineFallback(failure, *check.known)};
    }
    co_return CoverageRead{.map = withOfflineMarker(*check.known, u"checking"_s), .confirmation = confirmation};
}

// With the system, if the coverage is that of one.
Task<CoverageRead> coverageOf(ApiClient& api, const QString& productionId, const QString& key, const QString& path,
    const QString& systemName = {}, const QString& systemId = {})
{
    QUrlQuery query{{u"production_id"_s, productionId}};
    if (!systemName.isEmpty())
        query.addQueryItem(systemName, systemId);
    return coverageRevalidationCache(api,
        {.cacheNamespace = u"finance:"_s + productionId,
            .key = systemName.isEmpty() ? key : key + u':' + systemId,
            .path = u"/api/finance/"_s + path,
            .query = query});
}

QJsonObject cacheMarkOf(const PriceCoverageMap& coverage)
{
    return objectOf(coverage, u"_desktop_cache");
}

} // namespace

Task<CoverageRead> fetchProfilePriceCoverage(ApiClient& api, QString productionId, QString profileSystemId)
{
    return coverageOf(api, productionId, u"profile-price-coverage"_s, u"profile-price-coverage"_s,
        u"profile_system_id"_s, profileSystemId);
}

Task<CoverageRead> fetchGlassPriceCoverage(ApiClient& api, QString productionId)
{
    return coverageOf(api, productionId, u"glass-price-coverage"_s, u"glass-price-coverage"_s);
}

Task<CoverageRead> fetchHardwarePriceCoverage(ApiClient& api, QString productionId, QString hardwareSystemId)
{
    return coverageOf(api, productionId, u"hardware-price-coverage"_s, u"hardware-price-coverage"_s,
        u"hardware_system_id"_s, hardwareSystemId);
}

Task<CoverageRead> fetchInstallationMaterialCoverage(ApiClient& api, QString productionId)
{
    return coverageOf(
        api, productionId, u"installation-material-price-coverage"_s, u"installation-materials/coverage"_s);
}

Task<PriceCoverageMap> confirmedCoverage(CoverageRead read)
{
    co_return read.confirmation ? co_await *read.confirmation : read.map;
}

std::optional<CoverageCacheState> cacheStateOf(const PriceCoverageMap& coverage)
{
    const QString state = textOf(cacheMarkOf(coverage), u"state");
    for (const auto& [word, known] :
        {std::pair("fresh"_L1, CoverageCacheState::fresh), std::pair("validated"_L1, CoverageCacheState::validated),
            std::pair("checking"_L1, CoverageCacheState::checking),
            std::pair("offline"_L1, CoverageCacheState::offline)})
        if (state == word)
            return known;
    return std::nullopt;
}

bool isCoverageUnconfirmed(const PriceCoverageMap& coverage)
{
    const auto state = cacheStateOf(coverage);
    return state == CoverageCacheState::checking || state == CoverageCacheState::offline;
}

QString unconfirmedCoverageText(const PriceCoverageMap& coverage)
{
    const auto cachedAt = tryParseDateTime(textOf(cacheMarkOf(coverage), u"cached_at"));
    return u"Нет связи — данные от %1. Изменение цен, импорт и откат недоступны до подтверждения сервером."_s.arg(
        cachedAt ? cachedAt->toLocalTime().toString(u"dd.MM HH:mm"_s) : u"последнего успешного обновления"_s);
}
