#include "order_data/order_routes.h"

using namespace Qt::StringLiterals;

QJsonObject orderSummaryForEditor(const QJsonObject& order)
{
    QJsonObject summary;
    for (const QLatin1StringView key : {"id"_L1, "production_id"_L1, "access"_L1, "revision"_L1, "address"_L1}) {
        const QJsonValue value = order.value(key);
        summary.insert(key, value.isUndefined() ? QJsonValue() : value);
    }
    return summary;
}

QString orderLocation(const QString& orderId)
{
    return u"/orders/"_s + orderId;
}

QString orderItemLocation(const QString& orderId, const QString& itemId)
{
    return orderLocation(orderId) + u"/items/"_s + itemId;
}

QString assemblyGroupLocation(const QString& orderId, const QString& groupId, std::optional<int> moduleIndex)
{
    const QString location = orderLocation(orderId) + u"/assembly-groups/"_s + groupId;
    return moduleIndex ? location + u"?module=%1"_s.arg(*moduleIndex) : location;
}

QString newPositionLocation(const QString& orderId)
{
    return orderLocation(orderId) + u"/add-item"_s;
}
