#pragma once

#include "api/api_client.h"
#include "api/desktop_cache.h"

#include <any>
#include <functional>

// A list that changes rarely, is read often and must be on the screen at once.
struct CachedList {
    QString cacheNamespace; // "catalog:profiles"
    QString key; // names the request within the program: "hardware-systems"
    QString path;
    QUrlQuery query = {};
    bool forceNetwork = false; // waits for the server even when the list is known
    CacheRowKind kind = CacheRowKind::plain; // encrypted: it tells purchase prices
};

// Asks for what the caller may know already, under the tag that came with it. 304: that still holds, and nothing else
// was sent. Any other answer has arrived well.
Task<ApiReply> askWhetherChanged(ApiClient& api, QString path, QUrlQuery query, QByteArray knownTag);

// The list as this computer knows it, while the server is asked whether it still holds; the next read has the answer.
// What is not known yet comes from the server.
Task<QJsonArray> getCachedList(ApiClient& api, CachedList list);
// The same without a copy on this computer, for what is read again each time its page comes into sight: while the
// answer stays as it was, the server does not send it a second time, and what `read` made of it is still there. `read`
// runs on another thread.
Task<std::any> readUnlessKnown(
    ApiClient& api, QString path, QUrlQuery query, std::function<std::any(const QJsonValue&)> read);
template <typename Value>
Task<Value> getAgain(ApiClient& api, QString path, QUrlQuery query, Value (*read)(const QJsonValue&))
{
    co_return std::any_cast<Value>(co_await readUnlessKnown(api, path, query, read));
}
// After a write: the next reads of the namespace go to the server.
Task<> purgeCacheNamespace(ApiClient& api, QString cacheNamespace);

// An object from the cache with a member "_desktop_cache" that says how far it can be trusted: "offline", "checking",
// "validated" or "fresh".
QJsonObject withOfflineMarker(const DesktopCacheEntry& entry, const QString& state);
// For the handler of a failed check with the server: the known object, marked "offline". A refusal (401, 403) is thrown
// on, since what the member may not see must not be shown from the cache.
QJsonObject offlineFallback(const std::exception& failure, const DesktopCacheEntry& entry);
