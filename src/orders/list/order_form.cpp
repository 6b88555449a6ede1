#include "orders/list/order_form.h"

#include "order_data/lost_write.h"
#include "order_data/order_errors.h"
#include "order_data/order_record.h"
#include "order_data/order_requests.h"
#include "order_data/orders_page.h"

#include <algorithm>

using namespace Qt::StringLiterals;

OrderForm OrderForm::of(const QJsonObject& order)
{
    const QJsonObject client = clientMapOfOrder(order);
    OrderForm form{.productionId = textOf(order, u"production_id")};
    for (const OrderFormField& field : orderFormFields)
        form.*field.value = trimmedTextOf(field.isOfClient ? client : order, field.key);
    return form;
}

OrderForm OrderForm::onTopOf(const QJsonObject& order, const OrderForm& shown) const
{
    const OrderForm now = of(order);
    OrderForm form = *this;
    for (const OrderFormField& field : orderFormFields)
        if (form.*field.value == shown.*field.value)
            form.*field.value = now.*field.value;
    return form;
}

QString OrderForm::replacedIn(const QJsonObject& order, const OrderForm& shown) const
{
    const OrderForm now = of(order);
    QStringList lines;
    for (const OrderFormField& field : orderFormFields) {
        const QString &typed = this->*field.value, &before = shown.*field.value, &theirs = now.*field.value;
        if (theirs != before && typed != before && theirs != typed)
            lines << field.label.toString() + u": "_s + (theirs.isEmpty() ? u"—"_s : theirs);
    }
    return lines.join(u'\n');
}

// The client's part of the form, or the order's; an empty text is null.
static QJsonObject partOf(const OrderForm& form, bool isOfClient)
{
    QJsonObject part;
    for (const OrderFormField& field : orderFormFields)
        if (field.isOfClient == isOfClient)
            part.insert(field.key, textOrNull(form.*field.value));
    return part;
}

static QJsonObject clientOf(const OrderForm& form)
{
    return partOf(form, true);
}

static Task<> makeClient(ApiClient& api, std::shared_ptr<OrderInMaking> made, OrderForm form)
{
    if (made->clientId.isNull())
        made->clientId = (co_await postClient(api, clientOf(form))).value("id"_L1);
    else if (clientOf(form) != clientOf(made->sent))
        co_await putClient(api, textOf(made->clientId), clientOf(form));
    made->sent.clientName = form.clientName;
    made->sent.clientPhone = form.clientPhone;
}

static Task<> makeOrder(ApiClient& api, std::shared_ptr<OrderInMaking> made, OrderForm form)
{
    QJsonObject order{{u"client_id"_s, made->clientId}};
    insertIfSet(order, u"production_id", form.productionId);
    const QJsonObject texts = partOf(form, false);
    for (auto text = texts.begin(); text != texts.end(); ++text)
        insertIfSet(order, text.key(), textOf(*text));
    made->sent = form;
    made->isUnanswered = true;
    try {
        co_await postOrder(api, order);
    } catch (const std::exception& failure) {
        made->isUnanswered = mayHaveArrived(failure);
        throw;
    }
}

// Nobody else has orders for a client that this form has just made.
static Task<bool> hasOrderArrived(ApiClient& api, std::shared_ptr<OrderInMaking> made, OrderForm form)
{
    const OrdersPage page = co_await fetchOrdersPage(api, {.search = form.clientName});
    const auto order = std::ranges::find(page.items, textOf(made->clientId), &clientIdOf);
    if (order == page.items.end()) {
        made->isUnanswered = false;
        co_return false;
    }
    if (form != made->sent) // it was changed before the second attempt
        co_await updateOrderWithClient(api, *order, form);
    co_return true;
}

Task<> createOrderWithClient(ApiClient& api, std::shared_ptr<OrderInMaking> made, OrderForm form)
{
    const auto bothWrites = api.announceWrite();
    co_await makeClient(api, made, form);
    if (made->isUnanswered && co_await hasOrderArrived(api, made, form))
        co_return;
    std::exception_ptr failure;
    try {
        co_await makeOrder(api, made, form);
        co_return;
    } catch (const std::exception&) {
        failure = std::current_exception();
    }
    if (!made->isUnanswered || !co_await hasOrderArrived(api, made, form))
        std::rethrow_exception(failure);
}

Task<> updateOrderWithClient(ApiClient& api, QJsonObject order, OrderForm form)
{
    const QString clientId = clientIdOf(order);
    if (clientId.isEmpty())
        throw UnknownClientError();
    const auto bothWrites = api.announceWrite();
    QJsonObject changes = partOf(form, false);
    insertIfSet(changes, u"production_id", form.productionId);
    co_await putOrder(
        api, orderIdOf(order), changes, api.revisions().afterOwnWrites(orderIdOf(order), readRevision(order)));
    // Afterwards, and only when changed: the server refuses an order that a colleague has saved meanwhile, but takes
    // every client, also one with a phone number that was replaced in another of his orders.
    const OrderForm shown = OrderForm::of(order);
    if (clientOf(form) != clientOf(shown))
        co_await putClient(api, clientId, clientOf(form.onTopOf(co_await fetchOrder(api, orderIdOf(order)), shown)));
}

Task<> saveEditedOrder(ApiClient& api, std::shared_ptr<QJsonObject> order, OrderForm shown, OrderForm form)
{
    const OrderForm wanted = form.onTopOf(*order, shown);
    std::exception_ptr failure;
    try {
        co_await updateOrderWithClient(api, *order, wanted);
        co_return;
    } catch (const UnknownClientError&) {
        throw;
    } catch (const std::exception& other) {
        const auto* refusal = dynamic_cast<const ApiException*>(&other);
        if (!mayHaveArrived(other) && orderWriteRefusalOf(*refusal) != OrderWriteRefusal::conflict)
            throw;
        failure = std::current_exception();
    }
    *order = co_await fetchOrder(api, orderIdOf(*order));
    if (OrderForm::of(*order) != wanted) // else it is saved, and only the answer was lost
        std::rethrow_exception(failure);
}
