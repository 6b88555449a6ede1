#include "order_data/order_status_requests.h"

using namespace Qt::StringLiterals;

namespace {

QString substatusPath(const QString& id)
{
    return u"/api/order-statuses/substatuses/"_s + encodeUriComponent(id);
}

QJsonObject lookOf(const QString& label, Argb color, int sortOrder)
{
    return {{u"label"_s, label}, {u"color_value"_s, qint64(color)}, {u"sort_order"_s, sortOrder}};
}

} // namespace

Task<OrderStatusCatalog> fetchOrderStatusCatalog(ApiClient& api)
{
    co_return parseOrderStatusCatalog(co_await api.get(u"/api/order-statuses"_s));
}

Task<> putSystemOrderStatuses(ApiClient& api, QList<OrderSystemStatus> statuses)
{
    QJsonArray list;
    for (const OrderSystemStatus& status : statuses) {
        QJsonObject json = lookOf(status.label, status.color, int(list.size()));
        json.insert("status_code"_L1, status.statusCode);
        list.append(json);
    }
    co_await api.put(u"/api/order-statuses/system"_s, QJsonObject{{u"statuses"_s, list}});
}

Task<> createOrderSubstatus(ApiClient& api, OrderSubstatus substatus)
{
    QJsonObject json = lookOf(substatus.label, substatus.color, substatus.sortOrder);
    json.insert("system_status"_L1, substatus.systemStatus);
    co_await api.post(u"/api/order-statuses/substatuses"_s, json);
}

Task<> patchOrderSubstatus(ApiClient& api, OrderSubstatus substatus)
{
    QJsonObject json = lookOf(substatus.label, substatus.color, substatus.sortOrder);
    json.insert("is_active"_L1, substatus.isActive);
    co_await api.patch(substatusPath(substatus.id), json);
}

Task<> deleteOrderSubstatus(ApiClient& api, QString id)
{
    co_await api.remove(substatusPath(id));
}
