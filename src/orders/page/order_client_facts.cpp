#include "orders/page/order_client_facts.h"

#include "core/json.h"
#include "core/text.h"
#include "order_data/order_record.h"

using namespace Qt::StringLiterals;

static QString floorText(const QJsonValue& floor, const QJsonValue& hasElevator)
{
    const QString lift = !hasElevator.isBool() ? QString() : hasElevator.toBool() ? u", есть лифт"_s : u", без лифта"_s;
    return textOf(floor).isEmpty() ? QString() : textOf(floor) + lift;
}

OrderClientFacts clientFactsOf(const QJsonObject& order)
{
    const QJsonObject client = clientMapOfOrder(order);
    const std::optional<QDateTime> created = tryParseDateTime(textOf(order, u"created_at"));
    const QJsonValue discount = firstOf(order, {"discount_percent"_L1});
    const bool hasDiscount = !discount.isUndefined() && discount != QJsonValue("0.00"_L1);
    return {.name = trimmedTextOf(client, u"name"),
        .phone = trimmedTextOf(client, u"phone"),
        .address = trimmedTextOf(order, u"address"),
        .floor = floorText(order.value("floor"_L1), order.value("has_elevator"_L1)),
        .created = created ? formatDate(*created) : u"—"_s,
        .discount = hasDiscount ? textOf(discount) + u'%' : QString(),
        .notes = trimmedTextOf(order, u"notes")};
}

QString clientShortName(const QString& name)
{
    return name.isEmpty() ? u"Клиент не указан"_s : name.simplified().section(u' ', -1);
}
