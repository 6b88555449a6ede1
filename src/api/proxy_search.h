#pragma once

#include <QFuture>
#include <QNetworkProxy>

#include <functional>
#include <memory>

// Which proxy leads to a server. With its usual settings Windows searches the network for one, 5 s long and longer, and
// Qt would have it do so on the thread of the window. Here a thread of its own searches, and everybody gets the answer
// that is known.
class ProxySearch : public QNetworkProxyFactory {
public:
    using Search = std::function<QList<QNetworkProxy>(const QNetworkProxyQuery&)>; // slow; on another thread

    explicit ProxySearch(Search search = &QNetworkProxyFactory::systemProxyForQuery);

    QFuture<void> begin(const QUrl& server); // ends when the way there is known
    // Never waits. An answer of more than a minute ago is renewed for the next time: the computer may have moved to
    // another network.
    QList<QNetworkProxy> queryProxy(const QNetworkProxyQuery& query) override;

private:
    struct Known;

    Search search_;
    std::shared_ptr<Known> known_; // with the threads that still search, also when the program ends
};
