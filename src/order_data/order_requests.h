#pragma once

#include "api/api_client.h"
#include "order_data/order_status.h"

// What the server can do with an order as a whole. Writes carry a revision: the one of the order that the member sees,
// or nothing for the highest one seen anywhere. Each answer's revision is remembered.

Task<QJsonObject> fetchOrder(ApiClient& api, QString orderId); // without positions
Task<QJsonObject> fetchOrderFull(ApiClient& api, QString orderId);

Task<QJsonObject> postOrder(ApiClient& api, QJsonObject order);
Task<QJsonObject> putOrder(ApiClient& api, QString orderId, QJsonObject changes, std::optional<int> revision);
Task<QJsonObject> postClient(ApiClient& api, QJsonObject client);
Task<QJsonObject> putClient(ApiClient& api, QString clientId, QJsonObject client);

// The way through the stages.
Task<QList<OrderStatusTransition>> fetchAvailableTransitions(ApiClient& api, QString orderId);
Task<QJsonObject> patchOrderStatus(
    ApiClient& api, QString orderId, QString status, std::optional<QString> reason, std::optional<int> revision);
Task<> deleteOrderRequest(ApiClient& api, QString orderId, std::optional<int> revision); // cancels it
Task<QJsonObject> postOrderReopen(ApiClient& api, QString orderId, QString reason, std::optional<int> revision);
Task<QJsonObject> postOrderRelease(ApiClient& api, QString orderId, QString note, std::optional<int> revision);
Task<QJsonObject> postOrderReleaseRevoke(ApiClient& api, QString orderId, QString reason, std::optional<int> revision);

// The archive.
Task<> postOrderRestore(ApiClient& api, QString orderId, std::optional<int> revision);
Task<> deleteArchivedOrderRequest(ApiClient& api, QString orderId); // for good

// Who is responsible.
Task<QList<QJsonObject>> fetchResponsibleManagers(ApiClient& api);
Task<QJsonObject> putResponsibleManager(
    ApiClient& api, QString orderId, QString managerId, std::optional<int> revision);

// Prices. The preview changes nothing on the server: it shows what an order with an issued offer would cost now.
Task<QJsonObject> postRecalculate(ApiClient& api, QString orderId, std::optional<int> revision);
Task<QJsonObject> postRecalculatePreview(ApiClient& api, QString orderId);

// "/api/orders/7/items", with ids fit for a path.
QString orderPath(const QString& orderId, const QString& rest = {});
