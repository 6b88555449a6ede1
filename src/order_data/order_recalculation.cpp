#include "order_data/order_recalculation.h"

#include "order_data/order_record.h"

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

namespace {

constexpr auto currentPricingPath = "pricing_v2"_L1;
constexpr double noticeableRoubles = 0.5;

PricingResults indexBy(QStringView key, const QList<QJsonObject>& results)
{
    PricingResults index;
    for (const QJsonObject& result : results)
        if (const QString id = textOf(result, key); !id.isEmpty())
            index.insert(id, result);
    return index;
}

void copyKnown(QJsonObject& to, const QJsonObject& from, std::initializer_list<QLatin1StringView> keys)
{
    for (const QLatin1StringView key : keys)
        if (from.contains(key))
            to.insert(key, from.value(key));
}

QJsonObject mergeRecalcIntoItem(QJsonObject item, const QJsonObject& result)
{
    if (result.isEmpty() || isTrue(result, u"skipped"))
        return item;
    const double before = numberOf(item, u"unit_price");
    const double now = numberOf(result, u"unit_price");
    if (before > 0 && now > 0 && std::abs(before - now) >= noticeableRoubles)
        item.insert("preview_base_unit_price"_L1, item.value("unit_price"_L1));
    else
        item.remove("preview_base_unit_price"_L1);
    copyKnown(item, result, {"pricing_status"_L1, "unit_cost"_L1, "unit_price"_L1});
    return item;
}

QJsonObject mergeRecalcIntoAssembly(QJsonObject group, const QJsonObject& result)
{
    if (result.isEmpty())
        return group;
    group.insert("pricing_status"_L1, textOr(result.value("pricing_status"_L1), u"price_incomplete"_s));
    group.insert("pricing_issues"_L1, listOf(result, u"pricing_issues"));
    copyKnown(group, result,
        {"unit_cost"_L1, "unit_price"_L1, "total_cost"_L1, "total_price"_L1, "order_adjustment_amount"_L1,
            "breakdown"_L1, "pricing_profile"_L1});
    return group;
}

// Replaces the objects of a list that has results; a list that is absent stays absent.
template <typename Merge>
void mergeList(QJsonObject& order, QLatin1StringView key, const PricingResults& results, Merge merge)
{
    QJsonArray list = order.value(key).toArray();
    for (QJsonArray::iterator entry = list.begin(); entry != list.end(); ++entry)
        if (entry->isObject())
            *entry = merge(entry->toObject(), results.value(textOf(entry->toObject(), u"id")));
    if (order.contains(key))
        order.insert(key, list);
}

} // namespace

QList<QJsonObject> recalcItemsOf(const QJsonObject& answer)
{
    return objectsOf(listOf(answer, u"items"));
}

PricingResults indexRecalcByItemId(const QList<QJsonObject>& results)
{
    return indexBy(u"item_id", results);
}

bool hasStalePricingPath(const QList<QJsonObject>& results)
{
    return std::ranges::any_of(results, [](const QJsonObject& result) {
        return !isTrue(result, u"skipped") && trimmedTextOf(result, u"pricing_path") != currentPricingPath;
    });
}

RecalcCompleteness completenessOf(const QList<QJsonObject>& results)
{
    RecalcCompleteness found{.hasNoResults = results.isEmpty(), .isStale = hasStalePricingPath(results)};
    for (const QJsonObject& result : results) {
        const QString status = textOf(result, u"pricing_status");
        if (isTrue(result, u"skipped") || status == "price_incomplete"_L1)
            ++found.missing;
        else if (status == "price_partial"_L1)
            ++found.partial;
    }
    return found;
}

PricingResults resultsThatHold(PricingResults results, const QJsonObject& before, const QJsonObject& now)
{
    const PricingResults then = indexBy(u"id", objectsOf(listOf(before, u"items")));
    const PricingResults items = indexBy(u"id", objectsOf(listOf(now, u"items")));
    results.removeIf([&](const std::pair<const QString&, QJsonObject&>& entry) {
        const auto& [id, result] = entry;
        const QJsonObject item = items.value(id);
        const QJsonObject priced = isTrue(result, u"skipped") ? then.value(id) : result; // it left the price as it was
        const bool isRepriced =
            std::abs(numberOf(priced, u"unit_price") - numberOf(item, u"unit_price")) >= noticeableRoubles;
        if (item.isEmpty() || isRepriced)
            return true;
        const auto isOther = [&](QLatin1StringView key) { return item.value(key) != then.value(id).value(key); };
        return isOther("width_mm"_L1) || isOther("height_mm"_L1) || isOther("configuration"_L1)
            || isOther("pricing_status"_L1);
    });
    return results;
}

// New prices can have another tax. Those of before stay what they were with theirs.
static void takeOverTax(QJsonObject& order, const QJsonObject& answer)
{
    if (!answer.value("pricing_terms"_L1).isObject())
        return;
    const double before = taxMultiplierOf(order);
    order.insert("pricing_terms"_L1, answer.value("pricing_terms"_L1));
    const double share = before / taxMultiplierOf(order);
    if (share == 1)
        return;
    mergeList(order, "items"_L1, {}, [share](QJsonObject item, const QJsonObject&) {
        if (const double price = numberOf(item, u"unit_price"); price > 0)
            item.insert("unit_price"_L1, price * share);
        return item;
    });
}

QJsonObject mergeRecalcIntoOrder(QJsonObject order, const QJsonObject& answer)
{
    takeOverTax(order, answer);
    mergeList(order, "items"_L1, indexRecalcByItemId(recalcItemsOf(answer)), mergeRecalcIntoItem);
    mergeList(order, "assembly_groups"_L1, indexBy(u"assembly_group_id", objectsOf(listOf(answer, u"assembly_groups"))),
        mergeRecalcIntoAssembly);
    const double before = numberOf(order, u"total_price"), discount = numberOf(order, u"discount_amount");
    copyKnown(order, answer, {"total_cost"_L1, "total_price"_L1, "discount_amount"_L1});
    // Discounts are given in per cent: one that the answer doesn't tell keeps its share of the total.
    const double now = numberOf(order, u"total_price");
    if (discount > 0 && before > 0 && now != before && !answer.contains("discount_amount"_L1))
        order.insert("discount_amount"_L1, discount * now / before);
    if (answer.value("commercial_state"_L1).isObject())
        order.insert("commercial_state"_L1, answer.value("commercial_state"_L1));
    return order;
}
