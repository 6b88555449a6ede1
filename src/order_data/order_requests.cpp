#include "order_data/order_requests.h"

using namespace Qt::StringLiterals;

QString orderPath(const QString& orderId, const QString& rest)
{
    return u"/api/orders/"_s + encodeUriComponent(orderId) + rest;
}

Task<QJsonObject> fetchOrder(ApiClient& api, QString orderId)
{
    return api.getRevisioned(orderPath(orderId), orderId);
}

Task<QJsonObject> fetchOrderFull(ApiClient& api, QString orderId)
{
    return api.getRevisioned(orderPath(orderId, u"/full"_s), orderId, {{u"include_item_previews"_s, u"false"_s}});
}

Task<QJsonObject> postOrder(ApiClient& api, QJsonObject order)
{
    const QJsonObject created = co_await api.post(u"/api/orders/"_s, order);
    const QString id = textOf(created, u"id");
    co_return id.isEmpty() ? created : api.revisions().apply(id, created);
}

Task<QJsonObject> putOrder(ApiClient& api, QString orderId, QJsonObject changes, std::optional<int> revision)
{
    return api.write("PUT", orderPath(orderId), {orderId, revision}, changes);
}

Task<QJsonObject> postClient(ApiClient& api, QJsonObject client)
{
    return api.post(u"/api/clients/"_s, client);
}

Task<QJsonObject> putClient(ApiClient& api, QString clientId, QJsonObject client)
{
    return api.put(u"/api/clients/"_s + encodeUriComponent(clientId), client);
}

Task<QList<OrderStatusTransition>> fetchAvailableTransitions(ApiClient& api, QString orderId)
{
    co_return parseStatusTransitions(co_await api.get(orderPath(orderId, u"/available-transitions"_s)));
}

Task<QJsonObject> patchOrderStatus(
    ApiClient& api, QString orderId, QString status, std::optional<QString> reason, std::optional<int> revision)
{
    QJsonObject body{{u"new_status"_s, status}};
    insertIfSet(body, u"reason", reason);
    return api.write("PATCH", orderPath(orderId, u"/status"_s), {orderId, revision}, body);
}

Task<> deleteOrderRequest(ApiClient& api, QString orderId, std::optional<int> revision)
{
    co_await api.write("DELETE", orderPath(orderId), {orderId, revision});
}

Task<QJsonObject> postOrderReopen(ApiClient& api, QString orderId, QString reason, std::optional<int> revision)
{
    return api.write(
        "POST", orderPath(orderId, u"/reopen"_s), {orderId, revision}, QJsonObject{{u"reason"_s, reason.trimmed()}});
}

Task<QJsonObject> postOrderRelease(ApiClient& api, QString orderId, QString note, std::optional<int> revision)
{
    QJsonObject body;
    insertIfSet(body, u"note", note);
    return api.write("POST", orderPath(orderId, u"/release"_s), {orderId, revision}, body);
}

Task<QJsonObject> postOrderReleaseRevoke(ApiClient& api, QString orderId, QString reason, std::optional<int> revision)
{
    return api.write("POST", orderPath(orderId, u"/release/revoke"_s), {orderId, revision},
        QJsonObject{{u"reason"_s, reason.trimmed()}});
}

Task<> postOrderRestore(ApiClient& api, QString orderId, std::optional<int> revision)
{
    co_await api.write("POST", orderPath(orderId, u"/restore"_s), {orderId, revision});
}

Task<> deleteArchivedOrderRequest(ApiClient& api, QString orderId)
{
    co_await api.write("DELETE", orderPath(orderId, u"/archive"_s), {orderId});
}

Task<QList<QJsonObject>> fetchResponsibleManagers(ApiClient& api)
{
    co_return objectsOf(co_await api.getList(u"/api/orders/responsible-managers"_s));
}

Task<QJsonObject> putResponsibleManager(ApiClient& api, QString orderId, QString managerId, std::optional<int> revision)
{
    return api.write("PUT", orderPath(orderId, u"/responsible-manager"_s), {orderId, revision},
        QJsonObject{{u"manager_id"_s, managerId}});
}

Task<QJsonObject> postRecalculate(ApiClient& api, QString orderId, std::optional<int> revision)
{
    return api.write("POST", orderPath(orderId, u"/recalculate"_s), {orderId, revision});
}

Task<QJsonObject> postRecalculatePreview(ApiClient& api, QString orderId)
{
    const QJsonObject preview = co_await api.calculate(orderPath(orderId, u"/recalculate/preview"_s));
    co_return api.revisions().apply(orderId, preview);
}
