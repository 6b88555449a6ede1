#include "api/proxy_search.h"

#include "core/answer.h"

#include <QElapsedTimer>
#include <QHash>
#include <QMutex>
#include <QNetworkInterface>
#include <QSettings>
#include <QtConcurrentRun>
#include <QThreadPool>
#include <QUrl>

using namespace Qt::StringLiterals;

struct ProxySearch::Known {
    struct Way {
        QList<QNetworkProxy> proxies;
        QElapsedTimer since; // invalid: not known yet
        int staysKnown = 0; // ms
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

// After a failed search Qt asks Windows for no automatic proxy any more, until a new thread makes it read the system's
// settings again; the handle that each thread leaves open is the smaller evil. The pool is never deleted, as that waits
// for a search, and the program may end meanwhile.
ProxySearch::ProxySearch(Search search)
    : search_(std::move(search)), known_(std::make_shared<Known>()), thread_(new QThreadPool)
{
    thread_->setMaxThreadCount(1);
    thread_->setExpiryTimeout(0);
}

QFuture<QList<QNetworkProxy>> ProxySearch::begin(const QUrl& server)
{
    const QMutexLocker lock(&known_->mutex);
    known_->ways[serverOf(server)].isSearched = true;
    return QtConcurrent::run(thread_, [known = known_, search = search_, server] {
        const QList<QNetworkProxy> proxies = search(QNetworkProxyQuery(server));
        const QMutexLocker changing(&known->mutex);
        Known::Way& way = known->ways[serverOf(server)];
        way.isSearched = false;
        const bool isOther = proxies != (way.since.isValid() ? way.proxies : known->last);
        way.staysKnown = isOther ? 5'000 : 60'000;
        way.since.start();
        way.proxies = known->last = proxies;
        return proxies;
    });
}

void ProxySearch::assume(const QNetworkProxy& proxy)
{
    const QMutexLocker lock(&known_->mutex);
    known_->last = {proxy};
}

QList<QNetworkProxy> ProxySearch::queryProxy(const QNetworkProxyQuery& query)
{
    if (query.queryType() != QNetworkProxyQuery::UrlRequest)
        return {QNetworkProxy::NoProxy};
    QMutexLocker lock(&known_->mutex);
    const Known::Way way = known_->ways.value(serverOf(query.url()));
    const QList<QNetworkProxy> proxies = way.since.isValid() ? way.proxies : known_->last;
    lock.unlock();
    if (!way.isSearched && (!way.since.isValid() || way.since.hasExpired(way.staysKnown)))
        begin(query.url());
    return proxies;
}

namespace {

constexpr auto wayOfLastRun = "rivton.proxy"; // the network, then the proxy's type, host and port

// As far as this computer's own addresses tell: a laptop takes no office's proxy home.
QString presentNetwork()
{
    QStringList parts;
    for (const QNetworkInterface& one : QNetworkInterface::allInterfaces())
        for (const QNetworkAddressEntry& entry : one.addressEntries())
            if (const QHostAddress address = entry.ip(); address.protocol() == QHostAddress::IPv4Protocol)
                parts.append(QHostAddress(address.toIPv4Address() & entry.netmask().toIPv4Address()).toString());
    parts.sort();
    return parts.join(u' ');
}

Task<bool> searchAndRemember(
    QSettings& preferences, ProxySearch& proxies, QUrl server, QString network, QNetworkProxy assumed)
{
    const QList<QNetworkProxy> found = co_await proxies.begin(server);
    const QNetworkProxy proxy = found.value(0, QNetworkProxy::NoProxy);
    if (proxy.password().isEmpty()) // else it is none to write down
        preferences.setValue(wayOfLastRun, QVariantList{network, int(proxy.type()), proxy.hostName(), proxy.port()});
    co_return proxy != assumed;
}

} // namespace

WayToServer findWayToServer(
    QSettings& preferences, ProxySearch& proxies, QUrl server, std::chrono::milliseconds longest)
{
    const QString network = presentNetwork();
    const QVariantList last = preferences.value(wayOfLastRun).toList();
    const bool isKnown = last.size() == 4 && last[0] == network;
    QNetworkProxy assumed(QNetworkProxy::NoProxy);
    if (isKnown)
        assumed = {QNetworkProxy::ProxyType(last[1].toInt()), last[2].toString(), quint16(last[3].toUInt())};
    proxies.assume(assumed);
    const Task<bool> search = searchAndRemember(preferences, proxies, server, network, assumed);
    if (!isKnown)
        co_await within(longest, search);
    co_return search;
}
