#pragma once

#include "api/api_client.h"

#include <memory>
#include <stdexcept>

// What a member fills in about an order and its client.
struct OrderForm {
    QString clientName = {};
    QString clientPhone = {};
    QString address = {};
    QString notes = {};
    QString productionId = {}; // empty: the server decides

    static OrderForm of(const QJsonObject& order);
    // What the member left as it was `shown` takes the value that the order has now.
    OrderForm onTopOf(const QJsonObject& order, const OrderForm& shown) const;
};

// An order whose client nobody can tell: there is nothing to write the name and phone to.
struct UnknownClientError : std::runtime_error {
    UnknownClientError() : std::runtime_error("The order names no client") { }
};

// Both write the client first. What that changed stays when the order is refused afterwards.
Task<> createOrderWithClient(ApiClient& api, OrderForm form);
Task<> updateOrderWithClient(ApiClient& api, QJsonObject order, OrderForm form); // an emptied field is emptied

// The same for a form that stays open when it is refused. If a colleague was faster, `order` is brought up to date, and
// the next attempt leaves his changes alone where the member has made none.
Task<> saveEditedOrder(ApiClient& api, std::shared_ptr<QJsonObject> order, OrderForm shown, OrderForm form);
