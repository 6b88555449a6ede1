#include "orders/list/order_form.h"

#include "core/replaced_words.h"
#include "core/whole_body.h"
#include "order_data/order_errors.h"
#include "order_data/order_record.h"
#include "order_data/order_requests.h"
#include "order_data/orders_page.h"

#include <algorithm>

using namespace Qt::StringLiterals;

OrderForm OrderForm::of(const QJsonObject& order)
{
    const QJsonObject client = clientMapOfOrder(order);
    OrderForm form;
    for (const OrderFormField& field : orderFormFields)
        form.*field.value = trimmedTextOf(field.isOfClient ? client : order, field.key);
    return form;
}

// The texts of the form as one document; an empty one is null.
static QJsonObject textsOf(const OrderForm& form)
{
    QJsonObject texts;
    for (const OrderFormField& field : orderFormFields)
        texts.insert(field.key, textOrNull(form.*field.value));
    return texts;
}

// Those of them that belong to the client, or to the order.
static QJsonObject partOf(const QJsonObject& texts, bool isOfClient)
{
    QJsonObject part;
    for (const OrderFormField& field : orderFormFields)
        if (field.isOfClient == isOfClient)
            part.insert(field.key, texts.value(field.key));
    return part;
}

static QJsonObject clientOf(const OrderForm& form)
{
    return partOf(textsOf(form), true);
}

static Task<> makeClient(ApiClient& api, std::shared_ptr<OrderInMaking> made, QJsonObject client)
{
    if (made->clientId.isNull())
        made->clientId = (co_await postClient(api, client)).value("id"_L1);
    else if (client != made->client)
        co_await putClient(api, textOf(made->clientId), client);
    made->client = client;
}

static Task<QJsonObject> postNewOrder(ApiClient& api, QJsonObject texts)
{
    QJsonObject order;
    for (auto text = texts.begin(); text != texts.end(); ++text)
        if (!text->isNull())
            order.insert(text.key(), *text);
    return postOrder(api, order);
}

static Task<QList<QJsonObject>> newestOrders(ApiClient& api)
{
    co_return (co_await fetchOrdersPage(api, {})).items;
}

static std::shared_ptr<RecordCreation> creationOfOrder(ApiClient& api)
{
    return std::make_shared<RecordCreation>(
        RecordCreation{.create = [&api](const QJsonObject& order) { return postNewOrder(api, order); },
            .update = [&api](const QString& id,
                          const QJsonObject& order) { return putOrder(api, id, partOf(order, false), {}); },
            .read = [&api] { return newestOrders(api); },
            // Nobody else has orders for a client that this form has just made.
            .isMade = [](const QJsonObject& there,
                          const QJsonObject& sent) { return clientIdOf(there) == clientIdOf(sent); }});
}

// Over all forms of the session: whoever closes one after a lost answer and types the same again makes no second order.
// Other words for the same client are another order.
struct UnansweredOrders {
    QHash<QJsonObject, std::shared_ptr<OrderInMaking>> byTexts;
};

Task<> createOrderWithClient(ApiClient& api, std::shared_ptr<OrderInMaking> made, OrderForm form)
{
    const auto bothWrites = api.announceWrite();
    const auto unanswered = api.memory<UnansweredOrders>();
    const auto earlier = unanswered->byTexts.value(textsOf(form));
    if (!made->order && earlier && earlier->isUnanswered()) {
        made->clientId = earlier->clientId;
        made->client = earlier->client;
        made->order = earlier->order;
    }
    co_await makeClient(api, made, clientOf(form));
    if (!made->order)
        made->order = creationOfOrder(api);
    unanswered->byTexts.insert(textsOf(form), made);
    QJsonObject order = partOf(textsOf(form), false);
    order.insert("client_id"_L1, made->clientId);
    order.insert("production_id"_L1, textOrNull(form.productionId));
    co_await createOnce(api, made->order, order);
    made->isDone = true;
}

void forgetSeenOrders(ApiClient& api, const QList<QJsonObject>& orders)
{
    api.memory<UnansweredOrders>()->byTexts.removeIf([&orders](const auto& made) {
        return std::ranges::find(orders, textOf(made.value()->clientId), &clientIdOf) != orders.end();
    });
}

Task<> updateOrderWithClient(ApiClient& api, QJsonObject order, OrderForm form)
{
    return saveEditedOrder(api, std::make_shared<OrderEditing>(OrderEditing{order}), form);
}

// What changes in the order, or in its client; nothing: no write is needed. Whatever nobody touched goes as it came.
static std::optional<QJsonObject> changesOf(const QJsonObject& order, const QJsonObject& wanted, bool isOfClient)
{
    const QJsonObject now = partOf(textsOf(OrderForm::of(order)), isOfClient), then = partOf(wanted, isOfClient);
    if (isSameValue(now, then))
        return std::nullopt;
    const QJsonObject empty = partOf(textsOf(OrderForm()), isOfClient);
    return withChanges(wholeBody(empty, isOfClient ? clientMapOfOrder(order) : order), now, then);
}

static Task<> writeTexts(ApiClient& api, QJsonObject order, QJsonObject wanted)
{
    if (const auto changes = changesOf(order, wanted, false))
        co_await putOrder(api, orderIdOf(order), *changes, readRevision(order));
    if (const auto changes = changesOf(order, wanted, true)) // the server takes every one, whatever it replaces
        co_await putClient(api, clientIdOf(order), *changes);
}

static QString wordsOf(const QList<ReplacedValue>& replaced)
{
    QHash<QString, QString> labels;
    for (const OrderFormField& field : orderFormFields)
        labels.insert(field.key.toString(), field.label.toString());
    return replacedTexts(replaced, labels).join(u'\n');
}

Task<> saveEditedOrder(ApiClient& api, std::shared_ptr<OrderEditing> editing, OrderForm form)
{
    if (clientIdOf(editing->opened).isEmpty())
        throw UnknownClientError();
    const auto allOfIt = api.announceWrite(orderIdOf(editing->opened));
    const QJsonObject typed = textsOf(form);
    std::exception_ptr lost;
    for (int attempt = 1;; ++attempt) {
        const QJsonObject order = co_await fetchOrder(api, orderIdOf(editing->opened));
        const MergedChanges merged = mergedChanges({.opened = textsOf(OrderForm::of(editing->opened)),
            .mine = typed,
            .now = textsOf(OrderForm::of(order)),
            .attempts = editing->attempts,
            .told = editing->told});
        if (!merged.replaced.isEmpty()) {
            editing->told += merged.replaced;
            editing->colleaguesText = wordsOf(merged.replaced);
            throw ColleagueWasFaster();
        }
        if (lost && changesOf(order, merged.document, false))
            std::rethrow_exception(lost); // it has not arrived
        editing->attempts.append(typed);
        try {
            co_await writeTexts(api, order, merged.document);
            co_return;
        } catch (const std::exception& failure) {
            const bool isLost = mayHaveArrived(failure);
            if (attempt == 3 || lost || !(isLost || isOrderRevisionConflict(failure)))
                throw;
            if (isLost)
                lost = std::current_exception();
        }
    }
}
