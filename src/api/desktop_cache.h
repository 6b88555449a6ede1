#pragma once

#include "api/cache_file.h"
#include "core/task.h"

#include <QJsonValue>
#include <QThreadPool>

class CredentialStore;

// What the cache knows of one request.
struct DesktopCacheEntry {
    QByteArray body; // the text as it was kept
    QJsonValue json; // the same, read
    QByteArray etag; // empty: none
    std::optional<int> revision; // of purchase prices, where the caller keeps one
    QDateTime cachedAt;
};

// Rows with purchase prices are encrypted. Their key is in the credential store and goes when the session ends.
enum class CacheRowKind { plain, encrypted };

struct DesktopCacheWrite {
    QString rowKey;
    QString cacheNamespace; // what an invalidation removes together
    QByteArray body;
    QByteArray etag = {};
    CacheRowKind kind = CacheRowKind::plain;
    std::optional<int> revision = {};
};

// Answers of the server that stay on this computer, so that screens show the last known data at once. It is open for
// one member in one company and never reads or touches rows of another pair. All work on the file is done on a thread
// of its own; what goes wrong there reads as "not in the cache".
class DesktopCache : public QObject {
public:
    // Without a folder it is the usual one of this system. The credential store outlives the cache.
    explicit DesktopCache(CredentialStore& credentials, QString folder = {}, QObject* parent = nullptr);
    static QString usualFolder();
    ~DesktopCache() override;

    void openDesktopCache(const QString& companyId, const QString& userId); // does nothing when it is open for them
    void closeDesktopCache(); // the member's encrypted rows and their key go
    bool isOpen() const { return !owner_.userId.isEmpty(); }

    Task<std::optional<DesktopCacheEntry>> readDesktopCacheEntry(QString rowKey, CacheRowKind kind);
    Task<> writeDesktopCacheEntry(DesktopCacheWrite entry);
    Task<> purgeEncryptedCacheEntries();
    Task<> purgeCacheNamespace(QString cacheNamespace);

    // Tells the rows of one member in one company from all others.
    QString rowKeyOf(const QString& request, const QString& url) const;
    // Counts the purges of a namespace: an answer that was asked for before one must not be kept after it.
    int generationOf(const QString& cacheNamespace) const { return generations_.value(cacheNamespace); }

private:
    Task<QByteArray> desktopCacheKey(bool mayCreate);
    QString keyEntry() const;
    template <typename Work> auto onFile(Work work);

    CredentialStore& credentials_;
    std::shared_ptr<CacheFile> file_; // used on thread_ only
    QThreadPool thread_; // of one thread, so that everything happens in its order
    CacheOwner owner_;
    QByteArray key_;
    int keyGeneration_ = 0; // what waits for the key of a session that is over stops
    QHash<QString, int> generations_;
};
