#pragma once

#include "api/api_client.h"

#include <stdexcept>

// What a member fills in about an order and its client.
struct OrderForm {
    QString clientName = {};
    QString clientPhone = {};
    QString address = {};
    QString notes = {};
    QString productionId = {}; // empty: the server decides

    static OrderForm of(const QJsonObject& order);
};

// An order whose client nobody can tell: there is nothing to write the name and phone to.
struct UnknownClientError : std::runtime_error {
    UnknownClientError() : std::runtime_error("The order names no client") { }
};

// Both write the client first. What that changed stays when the order is refused afterwards.
Task<> createOrderWithClient(ApiClient& api, OrderForm form);
Task<> updateOrderWithClient(ApiClient& api, QJsonObject order, OrderForm form); // an emptied field is emptied
