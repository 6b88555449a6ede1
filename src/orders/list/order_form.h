#pragma once

#include "api/created_record.h"
#include "core/merged_changes.h"

#include <memory>
#include <stdexcept>

// What a member fills in about an order and its client.
struct OrderForm {
    QString clientName = {};
    QString clientPhone = {};
    QString address = {};
    QString notes = {};
    QString productionId = {}; // of a new order; empty: the server decides

    static OrderForm of(const QJsonObject& order);
    bool operator==(const OrderForm&) const = default;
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
    QJsonObject client = {}; // as it was sent
    std::shared_ptr<RecordCreation> order = {};
    bool isDone = false;
    std::optional<Task<>> attempt = {}; // the last one; it goes on although its form is closed

    bool isUnanswered() const { return order && order->earlier->find; } // the server may have the order or not
};

// A new client comes before his order, a changed one after it. What the first of the two writes changed stays when the
// second is refused. The program does not end between them.
Task<> createOrderWithClient(ApiClient& api, std::shared_ptr<OrderInMaking> made, OrderForm form);
// The list shows them: whoever types the same as for a late one then wants another order.
void forgetSeenOrders(ApiClient& api, const QList<QJsonObject>& orders);
Task<> updateOrderWithClient(ApiClient& api, QJsonObject order, OrderForm form); // an emptied field is emptied

// A form that stays open until everything is saved.
struct OrderEditing {
    QJsonObject opened; // the order that it was filled with
    QList<QJsonObject> attempts = {}; // what was typed and sent
    QList<ReplacedValue> told = {};
    QString colleaguesText = {}; // what both changed, in words
};

struct ColleagueWasFaster : std::runtime_error {
    ColleagueWasFaster() : std::runtime_error("Somebody else has changed the same text") { }
};

// What a colleague changed in the order, or in another order of the client, stays where the member has changed nothing.
// Where both did it throws ColleagueWasFaster once, and the next attempt replaces the colleague's text.
Task<> saveEditedOrder(ApiClient& api, std::shared_ptr<OrderEditing> editing, OrderForm form);
