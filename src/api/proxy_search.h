#pragma once

#include "core/task.h"

#include <QNetworkProxy>

#include <chrono>
#include <functional>
#include <memory>

class QSettings;
class QThreadPool;

// Which proxy leads to a server. With its usual settings Windows searches the network for one, 5 s long and longer, and
// Qt would have it do so on the thread of the window. Here a thread of its own searches, and everybody gets the answer
// that is known.
class ProxySearch : public QNetworkProxyFactory {
public:
    using Search = std::function<QList<QNetworkProxy>(const QNetworkProxyQuery&)>; // slow; on another thread

    explicit ProxySearch(Search search = &QNetworkProxyFactory::systemProxyForQuery);

    QFuture<QList<QNetworkProxy>> begin(const QUrl& server);
    void assume(const QNetworkProxy& proxy); // until a search has ended
    // Never waits. An answer of more than a minute ago is renewed for the next time: the computer may have moved to
    // another network. One that says something else than the last is renewed soon: there may have been no network.
    QList<QNetworkProxy> queryProxy(const QNetworkProxyQuery& query) override;

private:
    struct Known;

    Search search_;
    std::shared_ptr<Known> known_; // with the thread that still searches, also when the program ends
    QThreadPool* thread_;
};

// Ends when requests may begin; the task inside when the search has, and tells whether it has found another way than
// they went until then.
using WayToServer = Task<Task<bool>>;

// For the start of the program. In the network of the last run requests begin at once, by the way that was found then.
// Elsewhere it is when the search ends, or after a while without a proxy. What the search finds counts from then on.
WayToServer findWayToServer(QSettings& preferences, ProxySearch& proxies, QUrl server,
    std::chrono::milliseconds longest = std::chrono::seconds(2));
