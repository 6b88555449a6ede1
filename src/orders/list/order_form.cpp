#include "orders/list/order_form.h"

#include "order_data/order_errors.h"
#include "order_data/order_record.h"
#include "order_data/order_requests.h"

using namespace Qt::StringLiterals;

OrderForm OrderForm::of(const QJsonObject& order)
{
    const QJsonObject client = clientMapOfOrder(order);
    return {.clientName = trimmedTextOf(client, u"name"),
        .clientPhone = trimmedTextOf(client, u"phone"),
        .address = trimmedTextOf(order, u"address"),
        .notes = trimmedTextOf(order, u"notes"),
        .productionId = textOf(order, u"production_id")};
}

OrderForm OrderForm::onTopOf(const QJsonObject& order, const OrderForm& shown) const
{
    const OrderForm now = of(order);
    OrderForm form = *this;
    for (const auto field : {&OrderForm::clientName, &OrderForm::clientPhone, &OrderForm::address, &OrderForm::notes})
        if (form.*field == shown.*field)
            form.*field = now.*field;
    return form;
}

static QJsonObject clientOf(const OrderForm& form)
{
    return {{u"name"_s, form.clientName}, {u"phone"_s, form.clientPhone}};
}

Task<> createOrderWithClient(ApiClient& api, OrderForm form)
{
    const QJsonObject client = co_await postClient(api, clientOf(form));
    QJsonObject order{{u"client_id"_s, client.value("id"_L1)}};
    insertIfSet(order, u"production_id", form.productionId);
    insertIfSet(order, u"address", form.address);
    insertIfSet(order, u"notes", form.notes);
    co_await postOrder(api, order);
}

Task<> updateOrderWithClient(ApiClient& api, QJsonObject order, OrderForm form)
{
    const QString clientId = clientIdOf(order);
    if (clientId.isEmpty())
        throw UnknownClientError();
    co_await putClient(api, clientId, clientOf(form));
    QJsonObject changes{{u"address"_s, textOrNull(form.address)}, {u"notes"_s, textOrNull(form.notes)}};
    insertIfSet(changes, u"production_id", form.productionId);
    co_await putOrder(api, orderIdOf(order), changes, readRevision(order));
}

Task<> saveEditedOrder(ApiClient& api, std::shared_ptr<QJsonObject> order, OrderForm shown, OrderForm form)
{
    std::exception_ptr conflict;
    try {
        co_await updateOrderWithClient(api, *order, form.onTopOf(*order, shown));
        co_return;
    } catch (const ApiException& refusal) {
        if (orderWriteRefusalOf(refusal) != OrderWriteRefusal::conflict)
            throw;
        conflict = std::current_exception();
    }
    *order = co_await fetchOrder(api, orderIdOf(*order));
    std::rethrow_exception(conflict);
}
