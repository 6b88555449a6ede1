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
    bool operator==(const OrderForm&) const = default;

    // What the member left as it was `shown` takes the value that the order has now.
    OrderForm onTopOf(const QJsonObject& order, const OrderForm& shown) const;
    // What both changed since then, as it stands in the order: "Адрес монтажа: ...".
    QString replacedIn(const QJsonObject& order, const OrderForm& shown) const;
};

// The texts of the form, in the order in which they stand there.
struct OrderFormField {
    QString OrderForm::*value;
    QStringView key; // in the order, or in its client
    bool isOfClient;
    QStringView label;
    QStringView missing = {}; // what is said where nothing was typed; nothing: it may be empty
};
inline constexpr OrderFormField orderFormFields[]{
    {&OrderForm::clientName, u"name", true, u"Клиент", u"Введите имя клиента"},
    {&OrderForm::address, u"address", false, u"Адрес монтажа"},
    {&OrderForm::clientPhone, u"phone", true, u"Мобильный телефон", u"Введите мобильный телефон"},
    {&OrderForm::notes, u"notes", false, u"Примечания"},
};

// An order whose client nobody can tell: there is nothing to write the name and phone to.
struct UnknownClientError : std::runtime_error {
    UnknownClientError() : std::runtime_error("The order names no client") { }
};

// What a form has made so far. Its next attempt goes on from there: one form makes one client and one order.
struct OrderInMaking {
    QJsonValue clientId = {}; // as the server sent it; null: no client yet
    OrderForm sent = {};
    bool isUnanswered = false; // the server may have the order or not
};

// A new client comes before his order, a changed one after it. What the first of the two writes changed stays when the
// second is refused. The program does not end between them.
Task<> createOrderWithClient(ApiClient& api, std::shared_ptr<OrderInMaking> made, OrderForm form);
Task<> updateOrderWithClient(ApiClient& api, QJsonObject order, OrderForm form); // an emptied field is emptied

// The same for a form that stays open when it is refused. If a colleague was faster, `order` is brought up to date, and
// the next attempt leaves his changes alone where the member has made none.
Task<> saveEditedOrder(ApiClient& api, std::shared_ptr<QJsonObject> order, OrderForm shown, OrderForm form);
