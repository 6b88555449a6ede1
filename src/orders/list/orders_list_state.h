#pragma once

#include "order_data/order_status.h"
#include "orders/list/order_form.h"
#include "orders/list/paged_orders_state.h"

class SessionController;

// The company's current orders, with the filters above them.
class OrdersListState : public PagedOrdersState {
    Q_OBJECT

public:
    OrdersListState(ApiClient& api, const SessionController& session, QObject* parent = nullptr)
        : PagedOrdersState(api, parent), session_(session)
    {
    }

    void reloadOrdersScreen(); // the page and the stages
    Task<> loadOrderStatusCatalog(); // a failure leaves the stages as they are

    const OrderStatusCatalog& catalog() const { return catalog_; }
    QList<OrderSystemStatus> statusFilterChoices() const; // cancelled orders lie in the archive
    const QString& statusFilter() const { return statusFilter_; } // a stage; empty: all
    int allOrdersCount() const; // -1: not told yet
    int countOf(const QString& status) const { return page().statusCounts.value(status, -1); } // -1: not told
    bool isMineOnly() const { return isMineOnly_; }

    void selectOrdersStatusFilter(const QString& status);
    void selectOrdersScope(bool isMineOnly);
    // A new order stands first among all of them. Behind a search, a stage or a later page it would be missed, and made
    // once more.
    Task<> showNewOrder();

protected:
    OrdersQuery query() const override;
    void settle() override { forgetSeenOrders(api(), items()); }

private:
    const SessionController& session_;
    OrderStatusCatalog catalog_;
    QString statusFilter_;
    bool isMineOnly_ = true; // counts for those who can choose
};
