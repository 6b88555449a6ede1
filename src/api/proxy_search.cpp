#include "api/proxy_search.h"

#include <QElapsedTimer>
#include <QHash>
#include <QMutex>
#include <QPromise>
#include <QUrl>

#include <thread>

using namespace Qt::StringLiterals;

struct ProxySearch::Known {
    struct Way {
        QList<QNetworkProxy> proxies;
        QElapsedTimer since; // invalid: not known yet
        bool isSearched = false; // just now
    };

    QMutex mutex;
    QHash<QString, Way> ways; // by server
    QList<QNetworkProxy> last{QNetworkProxy::NoProxy}; // for a server that nobody has asked about
};

static QString serverOf(const QUrl& url)
{
    return url.scheme() + u"://"_s + url.authority(QUrl::FullyEncoded);
}

ProxySearch::ProxySearch(Search search) : search_(std::move(search)), known_(std::make_shared<Known>()) { }

QFuture<void> ProxySearch::begin(const QUrl& server)
{
    const auto found = std::make_shared<QPromise<void>>();
    found->start();
    const QMutexLocker lock(&known_->mutex);
    known_->ways[serverOf(server)].isSearched = true;
    // Not one that somebody has to wait for: the program may end meanwhile.
    std::thread([known = known_, search = search_, server, found] {
        const QList<QNetworkProxy> proxies = search(QNetworkProxyQuery(server));
        {
            const QMutexLocker changing(&known->mutex);
            Known::Way& way = known->ways[serverOf(server)];
            way.isSearched = false;
            way.since.start();
            way.proxies = known->last = proxies;
        }
        found->finish();
    }).detach();
    return found->future();
}

QList<QNetworkProxy> ProxySearch::queryProxy(const QNetworkProxyQuery& query)
{
    constexpr int staysKnown = 60'000; // ms
    if (query.queryType() != QNetworkProxyQuery::UrlRequest)
        return {QNetworkProxy::NoProxy};
    QMutexLocker lock(&known_->mutex);
    const Known::Way way = known_->ways.value(serverOf(query.url()));
    const QList<QNetworkProxy> proxies = way.since.isValid() ? way.proxies : known_->last;
    lock.unlock();
    if (!way.isSearched && (!way.since.isValid() || way.since.hasExpired(staysKnown)))
        begin(query.url());
    return proxies;
}
