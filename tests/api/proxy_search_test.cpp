#include "api/proxy_search.h"
#include "tests/support/wait_for.h"

#include <gtest/gtest.h>
#include <QSemaphore>
#include <QThread>
#include <QUrl>

namespace proxy_search_test {

using namespace Qt::StringLiterals;

TEST(ProxySearch, neverHoldsUpWhoAsks)
{
    const auto mayEnd = std::make_shared<QSemaphore>();
    const QThread* window = QThread::currentThread();
    ProxySearch proxies([mayEnd, window](const QNetworkProxyQuery& query) {
        EXPECT_NE(QThread::currentThread(), window);
        mayEnd->acquire();
        return QList{QNetworkProxy(QNetworkProxy::HttpProxy, u"proxy-of-"_s + query.url().host(), 3128)};
    });
    const QUrl server(u"https://server/api/orders"_s), drawings(u"https://drawings/1.png"_s);
    const auto answer = [&](const QUrl& url) { return proxies.queryProxy(QNetworkProxyQuery(url)).first().hostName(); };
    const QFuture<void> known = proxies.begin(server);
    EXPECT_EQ(answer(server), QString());
    EXPECT_FALSE(known.isFinished());
    mayEnd->release();
    EXPECT_TRUE(waitFor([&] { return known.isFinished(); }));
    EXPECT_EQ(answer(server), u"proxy-of-server"_s);
    EXPECT_EQ(answer(drawings), u"proxy-of-server"_s) << "mostly one proxy leads everywhere";
    mayEnd->release();
    EXPECT_TRUE(waitFor([&] { return answer(drawings) == u"proxy-of-drawings"_s; }));
}

} // namespace proxy_search_test
