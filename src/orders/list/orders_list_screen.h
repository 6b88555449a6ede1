#pragma once

#include "orders/cards/order_row_menu.h"
#include "orders/list/orders_list_state.h"
#include "ui/lists/row_source.h"
#include "ui/navigation.h"
#include "ui/services.h"

class FloatingButton;
class LazyRows;
class OrderCard;
class OrderStatusOperations;
class OrdersFilterBar;
class PagedOrdersView;

// The first page of the orders section: the company's current orders.
class OrdersListScreen : public Page {
    Q_OBJECT

public:
    explicit OrdersListScreen(const Services& services);
    void seenAgain() override;

private:
    void reshape();
    void refresh();
    RowSource cards();
    OrderCard* newCard(const QJsonObject& order);

    Task<> openOrderFromList(QJsonObject order);
    Task<> createOrder();
    Task<> editOrder(QJsonObject order);
    Task<> designStatuses();
    Task<> run(OrderRowAction action, QString orderId);

    Services services_;
    OrdersListState state_;
    OrdersFilterBar* filters_;
    LazyRows* rows_;
    PagedOrdersView* view_;
    FloatingButton* create_;
    OrderStatusOperations* actions_;
    bool isOrderOpen_ = false; // its page lies on the list
    NewestLoad press_; // in the rows' menus
};
