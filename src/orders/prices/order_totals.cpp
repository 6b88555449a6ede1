#include "orders/prices/order_totals.h"

#include "core/text.h"
#include "order_data/order_record.h"
#include "orders/positions/assembly_texts.h"
#include "pricing/pricing_issues.h"

#include <QSet>

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

double parseDoubleOrZero(const QJsonValue& value)
{
    return textOf(value).toDouble();
}

bool isPartlyPriced(const QJsonObject& position)
{
    return textOf(position, u"pricing_status") == "price_partial"_L1;
}

// The client was told its stored price, which holds until a calculation has found none.
bool lacksPrice(const QJsonObject& item, const PricingResults& results)
{
    return parseDoubleOrZero(item.value("unit_price"_L1)) <= 0 || isPartlyPriced(item)
        || describePricingIssuesLine(results.value(textOf(item, u"id")));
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

OrderTotals orderTotalsOf(
    const QJsonObject& order, const std::function<int(const QJsonObject&)>& quantityOf, const PricingResults& results)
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
        const bool isModule = moduleItemIds.contains(textOf(item, u"id"));
        totals.products += quantity;
        totals.positions += isModule ? 0 : 1;
        totals.unpriced += !isModule && lacksPrice(item, results) ? 1 : 0;
        sum += parseDoubleOrZero(item.value("unit_price"_L1)) * quantity;
    }
    for (const QJsonObject& group : assemblyGroupsOf(order))
        totals.unpriced += !hasConfirmedPrice(group) || isPartlyPriced(group) ? 1 : 0;
    if (totals.total == 0)
        totals.total = sum * taxMultiplierOf(order); // as the rows show their prices
    return totals;
}

static double sumOfPositions(const QJsonObject& order)
{
    double sum = 0;
    for (const QJsonObject& group : assemblyGroupsOf(order))
        sum += parseDoubleOrZero(group.value("total_price"_L1));
    const QSet<QString> moduleItemIds = moduleItemIdsOf(order);
    for (const QJsonObject& item : orderItemsOf(order))
        if (!moduleItemIds.contains(textOf(item, u"id")))
            sum += parseDoubleOrZero(item.value("unit_price"_L1)) * quantityOf(item).value_or(1);
    return sum;
}

static QJsonObject withQuantity(QJsonObject item, int quantity)
{
    if (const double total = parseDoubleOrZero(item.value("total_price"_L1)); total > 0)
        item.insert("total_price"_L1, total / std::max(1, quantityOf(item).value_or(1)) * quantity);
    item.insert("quantity"_L1, quantity);
    return item;
}

std::optional<QJsonObject> withNewTotal(
    QJsonObject order, const QJsonObject& summary, const QHash<QString, int>& quantities)
{
    // The tax and a discount in per cent leave the share of the total as it was.
    const double sum = sumOfPositions(order);
    const double share = sum > 0 ? parseDoubleOrZero(order.value("total_price"_L1)) / sum : 0;
    QJsonArray items = listOf(order, u"items");
    for (QJsonArray::iterator entry = items.begin(); entry != items.end(); ++entry)
        if (const QString id = textOf(entry->toObject(), u"id"); quantities.contains(id))
            *entry = withQuantity(entry->toObject(), quantities.value(id));
    order.insert("items"_L1, items);
    constexpr double rounding = 1; // rouble
    const double difference = parseDoubleOrZero(summary.value("total_price"_L1)) - share * sumOfPositions(order);
    if (std::abs(difference) > rounding)
        return std::nullopt;
    for (auto member = summary.begin(); member != summary.end(); ++member)
        if (member.key() != "commercial_state"_L1)
            order.insert(member.key(), *member);
    return order;
}

QString OrderTotals::totalText(const QString& unknown) const
{
    QString text = total > 0 ? formatMoney(total) : unknown;
    if (total > 0 && unpriced > 0)
        text += u" · без полной цены: "_s + QString::number(unpriced);
    return isSettled ? text : text + u" · уточняется"_s;
}

QString OrderTotals::countsText() const
{
    return u"%1 (%2)"_s.arg(russianCountPhrase(positions, u"позиция", u"позиции", u"позиций"),
        russianCountPhrase(products, u"изделие", u"изделия", u"изделий"));
}
