#include "api/desktop_cache.h"

#include "api/credential_store.h"
#include "core/clock.h"
#include "core/json.h"

#include <QCoreApplication>
#include <QStandardPaths>
#include <QtConcurrentRun>

using namespace Qt::StringLiterals;

namespace {

std::optional<DesktopCacheEntry> readEntry(
    CacheFile& file, const QString& rowKey, const CacheOwner& owner, CacheRowKind kind, const QByteArray& key)
{
    const auto row = file.read(rowKey, owner);
    if (!row || row->isEncrypted != (kind == CacheRowKind::encrypted))
        return std::nullopt;
    const auto body = row->isEncrypted ? unseal(row->body, key) : row->body.text;
    try {
        if (body)
            return DesktopCacheEntry{.body = *body,
                .json = decodeJson(*body),
                .etag = row->etag,
                .revision = row->revision,
                .cachedAt = row->cachedAt};
    } catch (const FormatError&) {
    }
    file.remove(rowKey); // of an older key, or damaged
    return std::nullopt;
}

} // namespace

template <typename Work> auto DesktopCache::onFile(Work work)
{
    return QtConcurrent::run(&thread_, [file = file_, work = std::move(work)]() mutable { return work(*file); });
}

DesktopCache::DesktopCache(CredentialStore& credentials, QString folder, QObject* parent)
    : QObject(parent), credentials_(credentials),
      file_(std::make_shared<CacheFile>(folder.isEmpty() ? usualFolder() : folder))
{
    thread_.setMaxThreadCount(1);
    thread_.setExpiryTimeout(-1); // a database connection belongs to the thread that opened it
}

QString DesktopCache::usualFolder()
{
    return QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation) + u'/'
        + QCoreApplication::organizationName();
}

DesktopCache::~DesktopCache()
{
    onFile([](CacheFile& file) { file.close(); });
    thread_.waitForDone();
}

void DesktopCache::openDesktopCache(const QString& companyId, const QString& userId)
{
    const CacheOwner owner{userId, companyId};
    if (owner == owner_)
        return;
    closeDesktopCache();
    owner_ = owner;
}

void DesktopCache::closeDesktopCache()
{
    if (!isOpen())
        return;
    purgeEncryptedCacheEntries();
    onFile([](CacheFile& file) { file.close(); });
    owner_ = {};
}

Task<std::optional<DesktopCacheEntry>> DesktopCache::readDesktopCacheEntry(QString rowKey, CacheRowKind kind)
{
    if (!isOpen())
        co_return std::nullopt;
    const CacheOwner owner = owner_;
    QByteArray key;
    if (kind == CacheRowKind::encrypted) {
        key = co_await desktopCacheKey(false);
        if (key.isEmpty())
            co_return std::nullopt; // the row may belong to a key that comes back
    }
    co_return co_await onFile([=](CacheFile& file) { return readEntry(file, rowKey, owner, kind, key); });
}

Task<> DesktopCache::writeDesktopCacheEntry(DesktopCacheWrite entry)
{
    CacheRow row{.key = entry.rowKey,
        .cacheNamespace = entry.cacheNamespace,
        .owner = owner_,
        .body = {.text = entry.body},
        .isEncrypted = entry.kind == CacheRowKind::encrypted,
        .etag = entry.etag,
        .revision = entry.revision,
        .cachedAt = currentTime()};
    const QByteArray key = row.isEncrypted ? co_await desktopCacheKey(true) : QByteArray();
    if (row.owner != owner_ || !isOpen() || (row.isEncrypted && key.isEmpty()))
        co_return;
    co_await onFile([row = std::move(row), key](CacheFile& file) mutable {
        if (row.isEncrypted)
            row.body = seal(row.body.text, key);
        file.write(row);
    });
}

Task<> DesktopCache::purgeEncryptedCacheEntries()
{
    if (!isOpen())
        co_return;
    ++keyGeneration_;
    key_.clear();
    const auto keyGone = credentials_.write(keyEntry(), {});
    co_await onFile([owner = owner_](CacheFile& file) { file.removeEncrypted(owner); });
    co_await keyGone;
}

Task<> DesktopCache::purgeCacheNamespace(QString cacheNamespace)
{
    ++generations_[cacheNamespace];
    if (isOpen())
        co_await onFile([=, owner = owner_](CacheFile& file) { file.removeNamespace(cacheNamespace, owner); });
}

// Empty: there is none, or the session that asked for it is over.
Task<QByteArray> DesktopCache::desktopCacheKey(bool mayCreate)
{
    if (key_.isEmpty()) {
        const int generation = keyGeneration_;
        const QString stored = co_await credentials_.read(keyEntry());
        if (generation != keyGeneration_)
            co_return QByteArray();
        const QByteArray key = QByteArray::fromBase64(stored.toLatin1());
        if (key_.isEmpty() && key.size() == cipherKeySize) // another reader may have been faster
            key_ = key;
    }
    if (key_.isEmpty() && mayCreate) {
        key_ = randomBytes(cipherKeySize);
        credentials_.write(keyEntry(), QString::fromLatin1(key_.toBase64()));
    }
    co_return key_;
}

QString DesktopCache::keyEntry() const
{
    return u"rivton.finance.cache-key.v1."_s + owner_.userId;
}

QString DesktopCache::rowKeyOf(const QString& request, const QString& url) const
{
    return QStringList{u"v1"_s, owner_.userId, owner_.companyId, request, url}.join(u'|');
}
