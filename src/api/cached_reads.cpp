#include "api/cached_reads.h"

#include <QCache>
#include <QtConcurrentRun>

using namespace Qt::StringLiterals;

Task<ApiReply> askWhetherChanged(ApiClient& api, QString path, QUrlQuery query, QByteArray knownTag)
{
    ApiHeaders headers = api.sessionHeaders();
    if (!knownTag.isEmpty())
        headers.append({"If-None-Match", knownTag});
    const ApiReply reply = co_await api.send({.path = path, .query = query, .headers = headers});
    api.ensureCurrentAuthContext(reply);
    if (reply.status == 304 && !knownTag.isEmpty())
        api.adoptRotatedToken(reply);
    else
        api.checkApiResponse(reply);
    co_return reply;
}

namespace {

struct Revalidations {
    QHash<QString, Task<QJsonArray>> running; // by row key
};

struct CachedRead {
    QString rowKey;
    int generation; // of the namespace
    std::optional<DesktopCacheEntry> known;
};

QJsonArray arrayOf(const QJsonValue& json)
{
    if (!json.isArray())
        throw FormatError(u"Сервер прислал не список"_s);
    return json.toArray();
}

Task<QJsonArray> revalidateCachedList(ApiClient& api, CachedList list, CachedRead read)
{
    const ApiReply reply =
        co_await askWhetherChanged(api, list.path, list.query, read.known ? read.known->etag : QByteArray());
    if (reply.status == 304)
        co_return read.known->json.toArray();
    const QJsonArray answer =
        arrayOf(co_await api.readAnswer(reply)); // before it is kept: what cannot be read must not stay
    DesktopCache* cache = api.desktopCache();
    if (cache && cache->generationOf(list.cacheNamespace) == read.generation)
        co_await cache->writeDesktopCacheEntry({.rowKey = read.rowKey,
            .cacheNamespace = list.cacheNamespace,
            .body = responseUtf8(reply),
            .etag = reply.header("etag"),
            .kind = list.kind});
    api.ensureCurrentAuthContext(reply);
    co_return answer;
}

// Also waits for a check that nobody else waits for, so that its failure is nobody's error.
Task<> forgetWhenDone(std::shared_ptr<Revalidations> checks, QString rowKey, Task<QJsonArray> check)
{
    try {
        co_await check;
    } catch (...) {
    }
    checks->running.remove(rowKey);
}

// Two reads of one row share one request.
Task<QJsonArray> coalescedRevalidation(ApiClient& api, const CachedList& list, const CachedRead& read)
{
    const auto checks = api.memory<Revalidations>();
    if (const auto running = checks->running.constFind(read.rowKey); running != checks->running.constEnd())
        return *running;
    const auto check = revalidateCachedList(api, list, read);
    checks->running.insert(read.rowKey, check);
    forgetWhenDone(checks, read.rowKey, check);
    return check;
}

} // namespace

Task<QJsonArray> getCachedList(ApiClient& api, CachedList list)
{
    DesktopCache* cache = api.desktopCache();
    if (!cache) {
        const ApiReply reply =
            co_await api.send({.path = list.path, .query = list.query, .headers = api.sessionHeaders()});
        api.checkApiResponse(reply);
        co_return arrayOf(co_await api.readAnswer(reply));
    }
    const int session = api.authContextGeneration();
    const int generation = cache->generationOf(list.cacheNamespace);
    const QString request = list.key + u"|generation:"_s + QString::number(generation);
    CachedRead read{.rowKey = cache->rowKeyOf(request, api.urlOf(list.path, list.query).toString(QUrl::FullyEncoded)),
        .generation = generation};
    read.known = co_await cache->readDesktopCacheEntry(read.rowKey, list.kind);
    api.ensureGeneration(session);
    if (read.known && !read.known->json.isArray())
        read.known.reset();

    const auto check = coalescedRevalidation(api, list, read);
    if (!read.known || list.forceNetwork)
        co_return co_await check;
    co_return read.known->json.toArray();
}

namespace {

struct LastAnswer {
    QByteArray tag;
    std::any value;
};

constexpr int mostBytes = 20'000'000; // as they came

struct LastAnswers {
    QCache<QString, LastAnswer> byAddress{mostBytes};
};

} // namespace

Task<std::any> readUnlessKnown(
    ApiClient& api, QString path, QUrlQuery query, std::function<std::any(const QJsonValue&)> read)
{
    const auto answers = api.memory<LastAnswers>();
    const QString address = api.urlOf(path, query).toString(QUrl::FullyEncoded);
    const LastAnswer* kept = answers->byAddress.object(address);
    const LastAnswer last = kept ? *kept : LastAnswer();
    const ApiReply reply = co_await askWhetherChanged(api, path, query, last.tag);
    if (reply.status == 304)
        co_return last.value;
    // Ten years of installations would hold the window up for 250 ms.
    const std::any value = co_await QtConcurrent::run([read, reply] { return read(responseJson(reply)); });
    api.ensureCurrentAuthContext(reply); // the session may have ended meanwhile
    // The largest is kept, too, and leaves room for others.
    if (const QByteArray tag = reply.header("etag"); !tag.isEmpty())
        answers->byAddress.insert(
            address, new LastAnswer{tag, value}, std::min<qsizetype>(reply.body.size(), mostBytes / 2));
    co_return value;
}

Task<> purgeCacheNamespace(ApiClient& api, QString cacheNamespace)
{
    if (DesktopCache* cache = api.desktopCache())
        co_await cache->purgeCacheNamespace(cacheNamespace);
}

QJsonObject withOfflineMarker(const DesktopCacheEntry& entry, const QString& state)
{
    QJsonObject marked = entry.json.toObject();
    marked.insert("_desktop_cache"_L1,
        QJsonObject{{u"state"_s, state}, {u"cached_at"_s, entry.cachedAt.toUTC().toString(Qt::ISODateWithMs)},
            {u"revision"_s, entry.revision ? QJsonValue(*entry.revision) : QJsonValue()}});
    return marked;
}

QJsonObject offlineFallback(const std::exception& failure, const DesktopCacheEntry& entry)
{
    const auto* answer = dynamic_cast<const ApiException*>(&failure);
    if (answer && (answer->statusCode == 401 || answer->statusCode == 403))
        throw *answer;
    return withOfflineMarker(entry, u"offline"_s);
}
