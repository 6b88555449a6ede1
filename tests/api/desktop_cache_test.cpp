#include "api/credential_store.h"
#include "api/desktop_cache.h"
#include "tests/support/finished.h"

#include <gtest/gtest.h>
#include <QJsonArray>
#include <QSqlDatabase>
#include <QSqlQuery>
#include <QTemporaryDir>

namespace desktop_cache_test {

using namespace Qt::StringLiterals;

namespace {

constexpr auto plain = CacheRowKind::plain;
constexpr auto encrypted = CacheRowKind::encrypted;
const QString keyEntry = u"rivton.finance.cache-key.v1.anna"_s;

class DesktopCacheTest : public testing::Test {
protected:
    DesktopCacheTest() { cache.openDesktopCache(u"windows-ltd"_s, u"anna"_s); }

    void write(const QByteArray& body, CacheRowKind kind = plain, const QString& cacheNamespace = u"catalog:glass"_s)
    {
        finished(cache.writeDesktopCacheEntry(
            {.rowKey = u"row"_s, .cacheNamespace = cacheNamespace, .body = body, .etag = "\"7\"", .kind = kind}));
    }
    QByteArray read(CacheRowKind kind = plain)
    {
        const auto entry = finished(cache.readDesktopCacheEntry(u"row"_s, kind));
        return entry ? entry->body : QByteArray();
    }
    QString path() const { return folder.filePath(u"desktop-cache-v1.sqlite"_s); }
    // As another program would see it.
    void execute(const QString& statement)
    {
        {
            QSqlDatabase other = QSqlDatabase::addDatabase(u"QSQLITE"_s, u"other"_s);
            other.setDatabaseName(path());
            ASSERT_TRUE(other.open());
            ASSERT_TRUE(QSqlQuery(other).exec(statement));
        }
        QSqlDatabase::removeDatabase(u"other"_s);
    }

    QTemporaryDir folder;
    MemoryCredentialStore credentials;
    DesktopCache cache{credentials, folder.path()};
};

} // namespace

TEST_F(DesktopCacheTest, keepsTheLastAnswerOfARequest)
{
    EXPECT_EQ(read(), "");
    write("[1]");
    write("[2]");
    const auto entry = finished(cache.readDesktopCacheEntry(u"row"_s, plain));
    ASSERT_TRUE(entry);
    EXPECT_EQ(entry->json, QJsonValue(QJsonArray{2}));
    EXPECT_EQ(entry->etag, "\"7\"");
    EXPECT_LT(entry->cachedAt.secsTo(QDateTime::currentDateTimeUtc()), 60);
}

TEST_F(DesktopCacheTest, pricesNeverStandOnTheDiskInTheClear)
{
    write(R"(["purchase price"])", encrypted);
    EXPECT_EQ(read(encrypted), R"(["purchase price"])");
    EXPECT_EQ(read(plain), "") << "a row of the other kind is not there";
    const auto files = QDir(folder.path()).entryInfoList(QDir::Files);
    EXPECT_FALSE(files.isEmpty());
    for (const QFileInfo& info : files) {
        QFile file(info.filePath());
        ASSERT_TRUE(file.open(QIODevice::ReadOnly));
        EXPECT_FALSE(file.readAll().contains("purchase")) << qPrintable(info.fileName());
    }
}

TEST_F(DesktopCacheTest, anAlteredRowIsDroppedAndAMissingKeyIsNot)
{
    write("[1]", encrypted);
    const QString key = finished(credentials.read(keyEntry));
    cache.openDesktopCache(u"other"_s, u"boris"_s); // the key goes with the session, and so do the rows
    cache.openDesktopCache(u"windows-ltd"_s, u"anna"_s);
    EXPECT_EQ(finished(credentials.read(keyEntry)), u""_s);
    EXPECT_EQ(read(encrypted), "");

    write("[2]", encrypted);
    EXPECT_NE(finished(credentials.read(keyEntry)), key);
    execute(u"UPDATE cache_entries SET mac = zeroblob(16)"_s);
    EXPECT_EQ(read(encrypted), "");
    execute(u"UPDATE cache_entries SET encrypted = 0, body = '[3]'"_s);
    EXPECT_EQ(read(plain), "") << "the altered row was still there";
}

TEST_F(DesktopCacheTest, nobodyReadsTheRowsOfAnotherMemberOrCompany)
{
    write("[1]");
    for (const auto& [company, user] : {std::pair(u"windows-ltd"_s, u"boris"_s), std::pair(u"other"_s, u"anna"_s)}) {
        cache.openDesktopCache(company, user);
        EXPECT_EQ(read(), "") << qPrintable(company + u' ' + user);
        finished(cache.purgeCacheNamespace(u"catalog:glass"_s));
    }
    cache.closeDesktopCache();
    EXPECT_EQ(read(), "") << "signed out";
    cache.openDesktopCache(u"windows-ltd"_s, u"anna"_s);
    EXPECT_EQ(read(), "[1]");
    finished(cache.purgeCacheNamespace(u"catalog:glass"_s));
    EXPECT_EQ(read(), "");
}

TEST_F(DesktopCacheTest, whatWaitsForTheKeyWhenTheSessionEndsWritesNothing)
{
    const auto writing = cache.writeDesktopCacheEntry(
        {.rowKey = u"row"_s, .cacheNamespace = u"finance:1"_s, .body = "[1]", .kind = encrypted});
    cache.closeDesktopCache();
    finished(writing);
    cache.openDesktopCache(u"windows-ltd"_s, u"anna"_s);
    EXPECT_EQ(read(encrypted), "");
}

TEST_F(DesktopCacheTest, aDamagedFileIsReplaced)
{
    QFile file(path());
    ASSERT_TRUE(file.open(QIODevice::WriteOnly));
    file.write(QByteArray(5000, 'x'));
    file.close();
    EXPECT_EQ(read(), "");
    write("[1]");
    EXPECT_EQ(read(), "[1]");

    // Damage during the work costs one answer, not the cache.
    ASSERT_TRUE(file.open(QIODevice::ReadWrite));
    file.write(QByteArray(file.size(), 'x'));
    file.close();
    write("[2]");
    write("[3]");
    EXPECT_EQ(read(), "[3]");
}

TEST_F(DesktopCacheTest, twoClientsShareTheFile)
{
    DesktopCache other(credentials, folder.path());
    other.openDesktopCache(u"windows-ltd"_s, u"anna"_s);
    for (int i = 0; i < 20; ++i) {
        const DesktopCacheWrite entry{
            .rowKey = u"row"_s, .cacheNamespace = u"n"_s, .body = "[" + QByteArray::number(i) + "]"};
        const auto first = cache.writeDesktopCacheEntry(entry);
        finished(other.writeDesktopCacheEntry(entry));
        finished(first);
    }
    EXPECT_EQ(read(), "[19]");
}

TEST_F(DesktopCacheTest, worksWhileAnotherProgramLocksTheFile)
{
    {
        QSqlDatabase other = QSqlDatabase::addDatabase(u"QSQLITE"_s, u"lock"_s);
        other.setDatabaseName(path());
        ASSERT_TRUE(other.open());
        QSqlQuery lock(other);
        ASSERT_TRUE(lock.exec(u"BEGIN EXCLUSIVE"_s));
        write("[1]");
        EXPECT_EQ(read(), "");
    }
    QSqlDatabase::removeDatabase(u"lock"_s);
    cache.openDesktopCache(u"windows-ltd"_s, u"boris"_s);
    write("[2]");
    EXPECT_EQ(read(), "[2]") << "the next session has its cache";
}

TEST(DesktopCache, worksWithoutAFile)
{
    MemoryCredentialStore credentials;
    DesktopCache cache(credentials, u"/dev/null/nowhere"_s);
    cache.openDesktopCache(u"windows-ltd"_s, u"anna"_s);
    finished(cache.writeDesktopCacheEntry({.rowKey = u"row"_s, .cacheNamespace = u"n"_s, .body = "[1]"}));
    EXPECT_FALSE(finished(cache.readDesktopCacheEntry(u"row"_s, plain)));
    finished(cache.purgeCacheNamespace(u"n"_s));
}

} // namespace desktop_cache_test
