#include "api/cache_file.h"

#include "api/private_file.h"

#include <QFile>
#include <QSqlDatabase>
#include <QSqlError>
#include <QSqlQuery>

using namespace Qt::StringLiterals;

namespace {

constexpr int schemaVersion = 1;

// SQLite's result codes; the higher bits hold details.
constexpr int damaged = 11;
constexpr int noDatabase = 26;

QVariant orNull(const QByteArray& bytes)
{
    return bytes.isEmpty() ? QVariant(QMetaType::fromType<QByteArray>()) : QVariant(bytes);
}

} // namespace

QString CacheFile::path() const
{
    return folder_ + u"/desktop-cache-v1.sqlite"_s;
}

bool CacheFile::open()
{
    if (state_ == State::closed) {
        if (prepareSchema()) {
            state_ = State::open;
        } else if (isDamaged_) {
            deleteFile();
            state_ = prepareSchema() ? State::open : State::unusable;
        } else {
            state_ = State::unusable;
        }
        if (state_ == State::unusable)
            qWarning("The response cache cannot be used; the client works without it");
    }
    return state_ == State::open;
}

bool CacheFile::prepareSchema()
{
    QSqlDatabase database = QSqlDatabase::addDatabase(u"QSQLITE"_s, connection_);
    database.setDatabaseName(path());
    makePrivate(path()); // the files that SQLite puts beside it take over its rights
    database.setConnectOptions(u"QSQLITE_BUSY_TIMEOUT=500"_s); // another client on this computer may be writing
    if (!database.open())
        return false;
    auto version = run(u"PRAGMA user_version"_s);
    if (!version || !version->next() || version->value(0).toInt() > schemaVersion)
        return false;
    version->finish();
    run(u"PRAGMA journal_mode=WAL"_s); // readers do not wait for a writer
    run(u"PRAGMA synchronous=NORMAL"_s);
    return run(u"CREATE TABLE IF NOT EXISTS cache_entries ("
               "cache_key TEXT PRIMARY KEY, namespace TEXT NOT NULL, user_id TEXT NOT NULL, company_id TEXT NOT NULL, "
               "body BLOB NOT NULL, nonce BLOB, mac BLOB, encrypted INTEGER NOT NULL DEFAULT 0, etag TEXT, "
               "revision INTEGER, cached_at TEXT NOT NULL)"_s)
        && run(u"CREATE INDEX IF NOT EXISTS cache_entries_namespace_idx "
               "ON cache_entries (user_id, company_id, namespace)"_s)
        && run(u"PRAGMA user_version=%1"_s.arg(schemaVersion));
}

void CacheFile::close()
{
    QSqlDatabase::removeDatabase(connection_);
    state_ = State::closed;
    isDamaged_ = false;
}

// Everything in it can be asked from the server again.
void CacheFile::deleteFile()
{
    close();
    for (const auto& ending : {""_L1, "-wal"_L1, "-shm"_L1})
        QFile::remove(path() + ending);
}

std::optional<QSqlQuery> CacheFile::run(const QString& statement, const QVariantList& values)
{
    QSqlQuery query(QSqlDatabase::database(connection_, false));
    query.setForwardOnly(true);
    bool isDone = query.prepare(statement);
    for (const QVariant& value : values)
        query.addBindValue(value);
    isDone = isDone && query.exec();
    if (isDone)
        return query;
    const int code = query.lastError().nativeErrorCode().toInt() & 0xff;
    isDamaged_ = code == damaged || code == noDatabase;
    if (isDamaged_ && state_ == State::open)
        deleteFile();
    return std::nullopt;
}

std::optional<CacheRow> CacheFile::read(const QString& key, const CacheOwner& owner)
{
    if (!open())
        return std::nullopt;
    auto found = run(u"SELECT namespace, body, nonce, mac, encrypted, etag, revision, cached_at FROM cache_entries "
                     "WHERE cache_key = ? AND user_id = ? AND company_id = ? LIMIT 1"_s,
        {key, owner.userId, owner.companyId});
    if (!found || !found->next())
        return std::nullopt;
    const QVariant revision = found->value(6);
    return CacheRow{.key = key,
        .cacheNamespace = found->value(0).toString(),
        .owner = owner,
        .body = {found->value(1).toByteArray(), found->value(2).toByteArray(), found->value(3).toByteArray()},
        .isEncrypted = found->value(4).toInt() == 1,
        .etag = found->value(5).toByteArray(),
        .revision = revision.isNull() ? std::nullopt : std::optional(revision.toInt()),
        .cachedAt = QDateTime::fromString(found->value(7).toString(), Qt::ISODateWithMs)};
}

void CacheFile::write(const CacheRow& row)
{
    if (!open())
        return;
    run(u"INSERT OR REPLACE INTO cache_entries (cache_key, namespace, user_id, company_id, body, nonce, mac, "
        u"encrypted, "
        "etag, revision, cached_at) VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)"_s,
        {row.key, row.cacheNamespace, row.owner.userId, row.owner.companyId, row.body.text, orNull(row.body.nonce),
            orNull(row.body.mac), row.isEncrypted ? 1 : 0,
            row.etag.isEmpty() ? QVariant(QMetaType::fromType<QString>()) : QVariant(QString::fromUtf8(row.etag)),
            row.revision ? QVariant(*row.revision) : QVariant(QMetaType::fromType<int>()),
            row.cachedAt.toUTC().toString(Qt::ISODateWithMs)});
}

void CacheFile::remove(const QString& key)
{
    if (open())
        run(u"DELETE FROM cache_entries WHERE cache_key = ?"_s, {key});
}

void CacheFile::removeEncrypted(const CacheOwner& owner)
{
    if (open())
        run(u"DELETE FROM cache_entries WHERE user_id = ? AND company_id = ? AND encrypted = 1"_s,
            {owner.userId, owner.companyId});
}

void CacheFile::removeNamespace(const QString& cacheNamespace, const CacheOwner& owner)
{
    if (open())
        run(u"DELETE FROM cache_entries WHERE user_id = ? AND company_id = ? AND namespace = ?"_s,
            {owner.userId, owner.companyId, cacheNamespace});
}
