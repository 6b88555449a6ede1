#include "api/cached_reads.h"
#include "api/credential_store.h"
#include "demo/demo_service.h"
#include "tests/support/finished.h"

#include <gtest/gtest.h>
#include <QTemporaryDir>
#include <QTest>
#include <QThread>

namespace cached_reads_test {

using namespace Qt::StringLiterals;

namespace {

const QString path = u"/api/glass"_s;

class CachedReadsTest : public testing::Test {
protected:
    CachedReadsTest()
    {
        service.on("GET", path, [this](const DemoRequest&) { return DemoReply{.json = glass}; });
        api.useDesktopCache(&cache);
        signIn(u"owner@rivton.test"_s);
    }
    void signIn(const QString& email)
    {
        const QJsonObject answer =
            finished(api.post(u"/auth/login"_s, QJsonObject{{u"email"_s, email}, {u"password"_s, u"rivton"_s}}));
        api.beginSession(textOf(answer, u"access_token"));
        api.switchClientContext(u"windows-ltd"_s, true, email);
    }
    bool isPriceKept()
    {
        return finished(cache.readDesktopCacheEntry(u"prices"_s, CacheRowKind::encrypted)).has_value();
    }
    Task<QJsonArray> read(bool forceNetwork = false)
    {
        return getCachedList(
            api, {.cacheNamespace = u"catalog:glass"_s, .key = u"glass"_s, .path = path, .forceNetwork = forceNetwork});
    }
    qsizetype requests() const { return service.requests("GET", path).size(); }

    DemoService service;
    QJsonArray glass{QJsonObject{{u"formula"_s, u"4-16-4"_s}}};
    QTemporaryDir folder;
    MemoryCredentialStore credentials;
    DesktopCache cache{credentials, folder.path()};
    ApiClient api{service.url()};
};

} // namespace

TEST_F(CachedReadsTest, aKnownListIsThereAtOnceAndIsCheckedMeanwhile)
{
    const QJsonArray old = glass;
    EXPECT_EQ(finished(read()), old);
    glass.append(QJsonObject{{u"formula"_s, u"4-10-4"_s}});
    const auto held = service.hold("GET", path);
    EXPECT_EQ(finished(read()), old) << "without waiting for the server";
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    EXPECT_TRUE(service.requests("GET", path).last().headers.contains("if-none-match"));

    const auto forced = read(true);
    QTest::qWait(50);
    EXPECT_EQ(requests(), 2) << "a read that waits joins the check";
    held->letGo();
    EXPECT_EQ(finished(forced), glass);
    EXPECT_EQ(finished(read()), glass);
}

TEST_F(CachedReadsTest, anUnreachableServerMattersOnlyForWhatIsNotKnown)
{
    service.answer("GET", path, 503, QJsonObject{{u"detail"_s, u"Занято"_s}});
    EXPECT_THROW(finished(read()), ApiException);
    finished(read());
    service.answer("GET", path, 503, QJsonObject{{u"detail"_s, u"Занято"_s}});
    EXPECT_EQ(finished(read()), glass);
    try {
        finished(read(true)); // perhaps joins the check that fails
    } catch (const ApiException&) {
    }
    service.answer("GET", path, 200, QJsonObject{{u"what"_s, u"no list"_s}});
    EXPECT_THROW(finished(read(true)), FormatError);
    EXPECT_EQ(finished(read()), glass) << "an answer that cannot be read was kept";
}

TEST_F(CachedReadsTest, anAnswerAskedForBeforeAPurgeIsNotKept)
{
    const auto held = service.hold("GET", path);
    const auto early = read();
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    finished(purgeCacheNamespace(api, u"catalog:glass"_s));
    held->letGo();
    finished(early);
    glass = {};
    EXPECT_EQ(finished(read()), glass);

    DesktopCache ofNextStart(credentials, folder.path());
    api.useDesktopCache(&ofNextStart);
    api.switchClientContext(u"windows-ltd"_s, true, u"owner@rivton.test"_s);
    EXPECT_EQ(finished(read()), glass);
    api.useDesktopCache(nullptr);
}

TEST_F(CachedReadsTest, theNextMemberSeesNothingOfTheOneBefore)
{
    finished(read());
    const QJsonArray old = std::exchange(glass, {});
    const auto held = service.hold("GET", path);
    const auto late = read();
    finished(late);
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    const auto waiting = read(true);

    api.resetAuthentication();
    signIn(u"manager@rivton.test"_s);
    held->letGo();
    EXPECT_EQ(finished(read()), glass);
    EXPECT_THROW(finished(waiting), Abandoned);
    signIn(u"owner@rivton.test"_s);
    EXPECT_EQ(finished(read()), old) << "the first member's list was replaced by an answer of after the session";
}

TEST_F(CachedReadsTest, purchasePricesStayNoLongerThanTheRightToSeeThem)
{
    const QString owner = u"owner@rivton.test"_s;
    const std::pair<const char*, std::function<void()>> endings[] = {
        {"the right has gone", [&] { api.switchClientContext(u"windows-ltd"_s, false, owner); }},
        {"signed out", [&] { api.resetAuthentication(); }},
        {"another company", [&] { api.switchClientContext(u"other"_s, true, owner); }},
    };
    for (const auto& [what, end] : endings) {
        signIn(owner);
        finished(cache.writeDesktopCacheEntry(
            {.rowKey = u"prices"_s, .cacheNamespace = u"finance:1"_s, .body = "[1]", .kind = CacheRowKind::encrypted}));
        ASSERT_TRUE(isPriceKept());
        const QString keyEntry = u"rivton.finance.cache-key.v1."_s + owner;
        const QString key = finished(credentials.read(keyEntry));
        EXPECT_FALSE(key.isEmpty());
        end();
        EXPECT_EQ(finished(credentials.read(keyEntry)), QString()) << what;
        finished(credentials.write(keyEntry, key)); // so that only the row itself can be missing
        api.switchClientContext(u"windows-ltd"_s, true, owner);
        EXPECT_FALSE(isPriceKept()) << what;
    }
}

// Ten years of installations are more than 20 MB.
TEST_F(CachedReadsTest, aHugeAnswerIsReadOnAnotherThreadAndNotSentTwice)
{
    glass = {QJsonObject{{u"note"_s, QString(21'000'000, u'x')}}};
    const auto read = [](const QJsonValue& answer) {
        return std::pair(answer.toArray().size(), QThread::currentThread() == qApp->thread());
    };
    for (int visit = 0; visit < 2; ++visit) {
        const auto value = finished(getAgain<std::pair<qsizetype, bool>>(api, path, {}, read));
        EXPECT_EQ(value, (std::pair<qsizetype, bool>(1, false)));
    }
    EXPECT_FALSE(service.requests("GET", path).first().headers.contains("if-none-match"));
    EXPECT_TRUE(service.requests("GET", path).last().headers.contains("if-none-match"));
}

TEST_F(CachedReadsTest, aKnownObjectStandsInForTheServerButNotAgainstIt)
{
    const DesktopCacheEntry entry{.json = QJsonObject{{u"total"_s, 3}},
        .revision = 12,
        .cachedAt = QDateTime::fromString(u"2026-03-05T06:07:08.009Z"_s, Qt::ISODateWithMs)};
    const QJsonObject marker{
        {u"state"_s, u"offline"_s}, {u"cached_at"_s, u"2026-03-05T06:07:08.009Z"_s}, {u"revision"_s, 12}};
    EXPECT_EQ(
        offlineFallback(ConnectionError(u"-"_s), entry), (QJsonObject{{u"total"_s, 3}, {u"_desktop_cache"_s, marker}}));
    EXPECT_EQ(offlineFallback(ApiException(500, {}, {}), entry).value(u"total"), 3);
    EXPECT_THROW(offlineFallback(ApiException(403, {}, {}), entry), ApiException);
}

} // namespace cached_reads_test
