#pragma once

#include "api/cipher.h"

#include <QDateTime>
#include <QVariant>

class QSqlQuery;

struct CacheOwner {
    QString userId;
    QString companyId;

    bool operator==(const CacheOwner&) const = default;
};

struct CacheRow {
    QString key; // contains the owner, too
    QString cacheNamespace;
    CacheOwner owner;
    SealedText body; // without nonce and mac the text is plain
    bool isEncrypted = false;
    QByteArray etag;
    std::optional<int> revision;
    QDateTime cachedAt;
};

// The database file with the answers of every member who uses this computer. It is used on one thread, which it need
// not be made on. Nothing here fails: what cannot be read is not there, a damaged file is replaced by a new one, and
// with a file that cannot be used at all the client goes on without.
class CacheFile {
public:
    explicit CacheFile(QString folder) : folder_(std::move(folder)) { }
    CacheFile(const CacheFile&) = delete;
    CacheFile& operator=(const CacheFile&) = delete;

    std::optional<CacheRow> read(const QString& key, const CacheOwner& owner);
    void write(const CacheRow& row);
    void remove(const QString& key);
    void removeEncrypted(const CacheOwner& owner);
    void removeNamespace(const QString& cacheNamespace, const CacheOwner& owner);
    void close(); // the next use opens it again

private:
    enum class State { closed, open, unusable };

    bool open();
    bool prepareSchema();
    void deleteFile();
    std::optional<QSqlQuery> run(const QString& statement, const QVariantList& values = {});

    QString path() const;

    QString folder_;
    QString connection_ = QString::number(quintptr(this)); // two caches in one program stay apart
    State state_ = State::closed;
    bool isDamaged_ = false;
};
