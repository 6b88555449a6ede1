#pragma once

#include "assistant/contracts/order_action_requests.h"
#include "core/newest_load.h"
#include "core/state.h"

// The orders that a draft of this production may be added to: found by number or client, page by page.
class EligibleOrders : public State {
    Q_OBJECT

public:
    EligibleOrders(ApiClient& api, QString productionId);

    const QList<AiEligibleOrder>& orders() const { return orders_; }
    bool isLoading() const { return load_.isRunning(); } // with orders: the next page of them
    bool hasMore() const { return nextOffset_ < total_; }
    QString error() const { return load_.isRunning() ? QString() : load_.error(); } // of the last page

    Task<> search(QString text); // from the beginning; an answer that is still awaited counts no more
    Task<> loadMore();

private:
    Task<> loadPage(QString whatFailed);
    Task<AiEligibleOrdersPage> fetchPage();
    void append(const AiEligibleOrdersPage& page);

    ApiClient& api_;
    QString productionId_;
    QString searched_;
    QList<AiEligibleOrder> orders_;
    int nextOffset_ = 0, total_ = 0;
    NewestLoad load_;
};
