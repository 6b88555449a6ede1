#include "api/proxy_search.h"
#include "tests/support/finished.h"

#include <gtest/gtest.h>
#include <QSemaphore>
#include <QSettings>
#include <QTemporaryDir>
#include <QThread>
#include <QUrl>

namespace proxy_search_test {

using namespace Qt::StringLiterals;

namespace {

// What the system answers, when it may.
struct SlowSystem {
    ProxySearch::Search search()
    {
        return [mayEnd = mayEnd, thread = thread](const QNetworkProxyQuery& query) {
            if (!*thread)
                *thread = QThread::currentThread();
            EXPECT_EQ(QThread::currentThread(), *thread) << "one search at a time";
            mayEnd->acquire();
            return QList{QNetworkProxy(QNetworkProxy::HttpProxy, u"proxy-of-"_s + query.url().host(), 3128)};
        };
    }

    std::shared_ptr<QSemaphore> mayEnd = std::make_shared<QSemaphore>();
    std::shared_ptr<QThread*> thread = std::make_shared<QThread*>();
};

QString answer(ProxySearch& proxies, const QUrl& url)
{
    return proxies.queryProxy(QNetworkProxyQuery(url)).first().hostName();
}

const QUrl server(u"https://server/api/orders"_s);

} // namespace

TEST(ProxySearch, neverHoldsUpWhoAsks)
{
    SlowSystem system;
    ProxySearch proxies(system.search());
    const QUrl drawings(u"https://drawings/1.png"_s);
    const auto known = proxies.begin(server);
    EXPECT_EQ(answer(proxies, server), QString());
    EXPECT_FALSE(known.isFinished());
    system.mayEnd->release();
    EXPECT_TRUE(waitFor([&] { return known.isFinished(); }));
    EXPECT_NE(*system.thread, QThread::currentThread());
    EXPECT_EQ(answer(proxies, server), u"proxy-of-server"_s);
    EXPECT_EQ(answer(proxies, drawings), u"proxy-of-server"_s) << "mostly one proxy leads everywhere";
    system.mayEnd->release();
    EXPECT_TRUE(waitFor([&] { return answer(proxies, drawings) == u"proxy-of-drawings"_s; }));
}

// On Windows a failed one would be the last.
TEST(ProxySearch, aLaterSearchHasANewThread)
{
    SlowSystem system;
    ProxySearch proxies(system.search());
    for (int i = 0; i < 2; ++i) {
        const auto known = proxies.begin(server);
        system.mayEnd->release();
        EXPECT_TRUE(waitFor([&] { return known.isFinished() && (*system.thread)->isFinished(); }));
    }
}

// Some searches take 45 s.
TEST(ProxySearch, holdsUpOnlyTheFirstStartInANetworkAndNotForLong)
{
    const QTemporaryDir folder;
    QSettings preferences(folder.filePath(u"preferences.ini"_s), QSettings::IniFormat);
    const auto isRemembered = [&] { return preferences.contains("rivton.proxy"); };
    SlowSystem system, next;
    ProxySearch atFirst(system.search()), later(next.search());

    const WayToServer start = findWayToServer(preferences, atFirst, server, std::chrono::milliseconds(50));
    EXPECT_FALSE(start.isReady());
    const Task<bool> isOtherWay = finished(start);
    EXPECT_EQ(answer(atFirst, server), QString());
    EXPECT_FALSE(isRemembered());
    system.mayEnd->release();
    EXPECT_TRUE(waitFor(isRemembered));
    EXPECT_EQ(answer(atFirst, server), u"proxy-of-server"_s);
    EXPECT_TRUE(finished(isOtherWay));

    const WayToServer again = findWayToServer(preferences, later, server);
    EXPECT_TRUE(again.isReady());
    EXPECT_EQ(answer(later, server), u"proxy-of-server"_s);
    next.mayEnd->release();
    EXPECT_FALSE(finished(finished(again)));
}

} // namespace proxy_search_test
