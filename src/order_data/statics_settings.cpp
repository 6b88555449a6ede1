#include "order_data/statics_settings.h"

#include "order_data/order_requests.h"

using namespace Qt::StringLiterals;

Task<QJsonObject> fetchStaticsSettings(ApiClient& api, QString orderId)
{
    return api.getRevisioned(orderPath(orderId, u"/statics-settings"_s), orderId);
}

Task<QJsonObject> putOrderStaticsSettings(
    ApiClient& api, QString orderId, QJsonObject settings, std::optional<int> revision)
{
    return api.write("PUT", orderPath(orderId, u"/statics-settings"_s), {orderId, revision}, settings);
}
