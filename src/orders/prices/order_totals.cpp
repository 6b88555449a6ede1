#include "orders/prices/order_totals.h"

#include "core/text.h"
#include "order_data/order_record.h"

#include <QSet>

using namespace Qt::StringLiterals;

namespace {

double parseDoubleOrZero(const QJsonValue& value)
{
    return textOf(value).toDouble();
}

QSet<QString> moduleItemIdsOf(const QJsonObject& order)
{
    QSet<QString> ids;
    for (const QJsonObject& group : assemblyGroupsOf(order))
        for (const QJsonObject& module : objectsOf(listOf(group, u"modules")))
            if (const QString id = moduleItemIdOf(module); !id.isEmpty())
                ids.insert(id);
    return ids;
}

} // namespace

OrderTotals orderTotalsOf(const QJsonObject& order, const std::function<int(const QJsonObject&)>& quantityOf)
{
    const QList<QJsonObject> items = orderItemsOf(order);
    const QSet<QString> moduleItemIds = moduleItemIdsOf(order);
    OrderTotals totals{.positions = assemblyGroupsOf(order).size(),
        .cost = parseDoubleOrZero(order.value("total_cost"_L1)),
        .discount = parseDoubleOrZero(order.value("discount_amount"_L1)),
        .total = parseDoubleOrZero(order.value("total_price"_L1))};
    double sum = 0;
    for (const QJsonObject& item : items) {
        const int quantity = quantityOf(item);
        totals.products += quantity;
        totals.positions += moduleItemIds.contains(textOf(item, u"id")) ? 0 : 1;
        sum += parseDoubleOrZero(item.value("unit_price"_L1)) * quantity;
    }
    if (totals.total == 0)
        totals.total = sum * taxMultiplierOf(order); // as the rows show their prices
    return totals;
}

QString OrderTotals::totalText(const QString& unknown) const
{
    const QString text = total > 0 ? formatMoney(total) : unknown;
    return isSettled ? text : text + u" · уточняется"_s;
}

QString OrderTotals::countsText() const
{
    return u"%1 (%2)"_s.arg(russianCountPhrase(positions, u"позиция", u"позиции", u"позиций"),
        russianCountPhrase(products, u"изделие", u"изделия", u"изделий"));
}
