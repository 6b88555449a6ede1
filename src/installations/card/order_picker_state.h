#pragma once

#include "core/newest_load.h"
#include "core/state.h"
#include "core/task.h"
#include "installations/records/order_awaiting_installation.h"

class ApiClient;

// The ready orders that wait for an installation. The server lists all ready ones, page by page; the others are left
// out here.
class OrderPickerState : public State {
    Q_OBJECT

public:
    explicit OrderPickerState(ApiClient& api) : api_(api) { }

    const QList<OrderAwaitingInstallation>& orders() const { return orders_; }
    bool isLoading() const { return load_.isRunning() && isFirstPage_; }
    bool isLoadingMore() const { return load_.isRunning() && !isFirstPage_ && !isSearchPending_; }
    bool isSearchPending() const { return isSearchPending_; } // typed, but not asked for yet
    bool hasMore() const { return hasMore_; }
    QString error() const { return load_.isRunning() ? QString() : load_.error(); } // of the last load

    Task<> loadOrdersAwaitingInstallation(bool reset); // from the first page on, or the next one
    void onOrderSearchChanged(); // with each key: an answer under way is for another text
    void searchOrders(const QString& text);

private:
    void add(const QList<OrderAwaitingInstallation>& orders);

    ApiClient& api_;
    QString search_;
    QList<OrderAwaitingInstallation> orders_;
    int nextOffset_ = 0; // in the server's list
    NewestLoad load_;
    bool isFirstPage_ = true; // is loaded, not another one
    bool isSearchPending_ = false;
    bool hasMore_ = false;
};
