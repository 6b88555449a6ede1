#include "demo/orders/order_prices.h"

#include "demo/orders/order_operations.h"

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

double markupPercentOf(const QJsonObject& terms, const QString& category, const QString& priceGroup)
{
    const QJsonObject rule =
        objectOf(objectOf(objectOf(objectOf(terms, u"category_rules"), category), u"rules"), priceGroup);
    return rule.value("use_default"_L1) == false ? numberOf(rule, u"markup_percent")
                                                 : numberOf(terms, u"default_markup_percent");
}

QJsonObject partOf(const QString& priceGroup, double cost, double percent)
{
    return {{u"group_key"_s, priceGroup}, {u"base"_s, cost}, {u"markup_percent"_s, percent},
        {u"markup_amount"_s, std::round(cost * percent / 100)}};
}

void setParts(QJsonObject& position, const QJsonArray& parts)
{
    double cost = 0;
    double price = 0;
    for (const QJsonValue& part : parts) {
        cost += part["base"_L1].toDouble();
        price += part["base"_L1].toDouble() + part["markup_amount"_L1].toDouble();
    }
    const double area = numberOf(position, u"width_mm") * numberOf(position, u"height_mm") / 1e6;
    const bool isKnown = !parts.isEmpty();
    const auto known = [&](double value) { return isKnown ? QJsonValue(value) : QJsonValue(); };
    position.insert("price_parts"_L1, parts);
    position.insert("unit_price"_L1, known(price));
    position.insert("unit_cost"_L1, known(cost));
    position.insert("unit_price_per_sqm"_L1, known(area > 0 ? std::round(price / area) : 0));
    position.insert("total_price"_L1, known(price * integerOf(position, u"quantity", 1)));
    const bool isPartial = isKnown && position.contains("unpriced_material"_L1);
    const bool isReady = isKnown && !isPartial;
    position.insert("pricing_status"_L1,
        isReady         ? u"price_ready"_s
            : isPartial ? u"price_partial"_s
                        : u"price_incomplete"_s);
    const QJsonObject missing{{u"code"_s, u"price_missing"_s}, {u"related_role"_s, isPartial ? u"extra"_s : u"sash"_s}};
    position.insert("pricing_issues"_L1, isReady ? QJsonArray() : QJsonArray{missing});
}

void priceAssembly(QJsonObject& group, const QList<QJsonObject>& items, const QJsonObject& terms)
{
    if (textOf(group, u"completion_status") == "draft"_L1) { // nobody can order it yet
        leaveWithoutPrice(group);
        group.insert("pricing_issues"_L1, QJsonArray());
        return;
    }
    QMap<QString, QJsonObject> parts;
    const QStringList joined = moduleItemIds(group);
    for (const QJsonObject& item : items) {
        if (!joined.contains(textOf(item, u"id")))
            continue;
        if (pricePartsOf(item).isEmpty())
            return leaveWithoutPrice(group);
        for (const QJsonObject& part : objectsOf(pricePartsOf(item))) {
            QJsonObject& sum = parts[textOf(part, u"group_key")];
            for (const QLatin1StringView key : {"base"_L1, "markup_amount"_L1})
                sum.insert(key, sum.value(key).toDouble() + part.value(key).toDouble());
            sum.insert("group_key"_L1, part.value("group_key"_L1));
            sum.insert("markup_percent"_L1, part.value("markup_percent"_L1));
        }
    }
    double connectors = 0;
    group.remove("unpriced_material"_L1);
    for (const QJsonObject& connection : objectsOf(listOf(group, u"connections"))) {
        connectors += costOfConnector(connection);
        if (!connection.value("cost_per_meter"_L1).isDouble())
            group.insert("unpriced_material"_L1, connection.value("connector_name"_L1));
    }
    if (const QString key = u"connecting_profiles"_s; connectors > 0)
        parts[key] = partOf(key, connectors, markupPercentOf(terms, u"standard_windows"_s, key));
    group.insert(
        "buys_whole_bars"_L1, objectOf(terms, u"stock_bar_pricing").value("mode"_L1) == "whole_bars_per_position"_L1);
    setParts(group, listToJson(parts.values()));
}

QJsonObject resultOf(const QJsonObject& position, QLatin1StringView idKey, const QJsonObject& terms)
{
    QJsonObject result{{idKey, position.value("id"_L1)}, {u"pricing_path"_s, u"pricing_v2"_s},
        {u"breakdown"_s, breakdownOf(position)}, {u"pricing_profile"_s, terms.value("pricing_profile"_L1)}};
    for (const QLatin1StringView key :
        {"pricing_status"_L1, "pricing_issues"_L1, "unit_cost"_L1, "unit_price"_L1, "total_price"_L1})
        result.insert(key, position.value(key));
    if (const QString status = textOf(position, u"pricing_status"); status != "price_ready"_L1)
        result.insert("reason"_L1, status);
    return result;
}

} // namespace

QJsonArray pricePartsOf(const QJsonObject& position)
{
    return listOf(position, u"price_parts");
}

double costOfPart(const QJsonObject& position, const QString& priceGroup)
{
    for (const QJsonValue& part : pricePartsOf(position))
        if (part["group_key"_L1] == priceGroup)
            return part["base"_L1].toDouble();
    return 0;
}

double costOfConnector(const QJsonObject& connection)
{
    return std::round(numberOf(connection, u"length_mm") / 1000 * numberOf(connection, u"cost_per_meter"));
}

void priceItem(QJsonObject& item, const QJsonObject& terms, double level)
{
    const QJsonObject costs = objectOf(item, u"purchase_costs");
    const bool buysWholeBars = objectOf(terms, u"stock_bar_pricing").value("mode"_L1) == "whole_bars_per_position"_L1;
    QJsonArray parts;
    for (auto cost = costs.begin(); cost != costs.end(); ++cost) {
        const QString priceGroup = cost.key();
        const bool isBar = priceGroup == "profiles"_L1 || priceGroup == "reinforcements"_L1;
        const double waste = buysWholeBars && isBar ? 1.06 : 1;
        parts.append(partOf(priceGroup, std::round(cost->toDouble() * level * waste),
            markupPercentOf(terms, textOf(item, u"price_category"), priceGroup)));
    }
    item.insert("buys_whole_bars"_L1, buysWholeBars);
    setParts(item, parts);
}

void leaveWithoutPrice(QJsonObject& position)
{
    setParts(position, {});
}

void changeQuantity(QJsonObject& position, int quantity)
{
    position.insert("quantity"_L1, quantity);
    setParts(position, pricePartsOf(position));
}

void priceAssemblies(DemoOrder& order)
{
    for (QJsonObject& group : order.groups)
        priceAssembly(group, order.items, order.terms);
}

const QJsonObject& newestTermsOf(const DemoOrder& order)
{
    return order.nextTerms.isEmpty() ? order.terms : order.nextTerms;
}

void priceAnew(DemoOrder& order)
{
    order.terms = newestTermsOf(order);
    order.nextTerms = {};
    for (QJsonObject& item : order.items)
        if (!pricePartsOf(item).isEmpty())
            priceItem(item, order.terms);
    priceAssemblies(order);
}

DemoTotals totalsOf(const DemoOrder& order)
{
    QSet<QString> joined; // modules are part of their assembled position
    DemoTotals totals;
    double sum = 0;
    const auto add = [&](const QJsonObject& position) {
        ++totals.positions;
        const int quantity = integerOf(position, u"quantity", 1);
        totals.cost += numberOf(position, u"unit_cost") * quantity;
        sum += numberOf(position, u"unit_price") * quantity;
    };
    for (const QJsonObject& group : order.groups) {
        for (const QString& id : moduleItemIds(group))
            joined.insert(id);
        add(group);
    }
    for (const QJsonObject& item : order.items)
        if (!joined.contains(textOf(item, u"id")))
            add(item);
    totals.taxPercent = numberOf(objectOf(order.terms, u"tax_terms"), u"rate_percent");
    const double discount = std::round(sum * numberOf(order.facts, u"discount_percent") / 100);
    const double customerDiscount = std::round((sum - discount) * order.customerDiscount / 100);
    totals.subtotal = sum - discount - customerDiscount;
    totals.discount = totals.withTax(discount + customerDiscount);
    totals.customerDiscount = totals.withTax(customerDiscount);
    return totals;
}

QJsonObject evenMarkups(double percent, const QString& source)
{
    QJsonObject rules;
    for (const QString& priceGroup :
        {u"category_default"_s, u"profiles"_s, u"connecting_profiles"_s, u"additional_profiles"_s, u"decorative_bars"_s,
            u"reinforcements"_s, u"glass_units"_s, u"window_hardware"_s, u"door_hardware"_s})
        rules.insert(priceGroup,
            QJsonObject{{u"group_key"_s, priceGroup}, {u"use_default"_s, true}, {u"markup_percent"_s, QJsonValue()},
                {u"effective_markup_percent"_s, percent},
                {u"source"_s, priceGroup == "category_default"_L1 ? source : u"profile.default_markup_percent"_s}});
    const QJsonObject category{{u"rules"_s, rules}};
    return {{u"default_markup_percent"_s, percent},
        {u"category_rules"_s, QJsonObject{{u"standard_windows"_s, category}, {u"nonstandard_windows"_s, category}}}};
}

QJsonObject usualPricingTerms()
{
    const QJsonObject markups = evenMarkups(56.25, u"order.pricing_terms.default_markup_percent"_s);
    return {{u"pricing_profile"_s, QJsonObject{{u"id"_s, retailProfileId}, {u"name"_s, u"Розница"_s}}},
        {u"default_markup_percent"_s, markups.value("default_markup_percent"_L1)},
        {u"category_rules"_s, markups.value("category_rules"_L1)}, {u"tax_terms"_s, *taxTermsOf(u"none"_s)},
        {u"fake_discount"_s, QJsonObject{{u"enabled"_s, false}, {u"percent"_s, 0}}},
        {u"stock_bar_pricing"_s, QJsonObject{{u"mode"_s, u"exact_length"_s}}},
        {u"total_adjustment"_s, QJsonObject{{u"kind"_s, u"none"_s}, {u"percent"_s, 0}, {u"amount"_s, 0}}}};
}

std::optional<QJsonObject> taxTermsOf(const QString& mode)
{
    const std::tuple<QString, QString, int> modes[] = {{u"none"_s, u"Без НДС"_s, 0},
        {u"usn_vat_5"_s, u"УСН + НДС 5%"_s, 5}, {u"usn_vat_7"_s, u"УСН + НДС 7%"_s, 7},
        {u"vat_22"_s, u"НДС 22%"_s, 22}};
    for (const auto& [code, label, rate] : modes)
        if (code == mode)
            return QJsonObject{{u"mode"_s, code}, {u"label"_s, label}, {u"rate_percent"_s, rate}};
    return std::nullopt;
}

QJsonObject pricesOf(DemoService& service, const DemoMember& reader, DemoOrder& order)
{
    const QJsonObject full = fullOrderOf(service, reader, order);
    const DemoTotals totals = totalsOf(order);
    QJsonArray items;
    for (const QJsonObject& item : std::as_const(order.items))
        items.append(resultOf(item, "item_id"_L1, order.terms));
    QJsonArray groups;
    for (const QJsonObject& group : objectsOf(listOf(full, u"assembly_groups")))
        groups.append(resultOf(group, "assembly_group_id"_L1, order.terms));
    QJsonObject prices{{u"items"_s, items}, {u"assembly_groups"_s, groups}, {u"total_cost"_s, totals.cost},
        {u"total_price"_s, totals.price()}, {u"commercial_state"_s, full.value("commercial_state"_L1)},
        {u"pricing_terms"_s, full.value("pricing_terms"_L1)}};
    if (!seesPurchasePrices(reader)) {
        leaveOutPurchasePrices(prices);
        return prices;
    }
    prices.insert("pricing_summary"_L1,
        QJsonObject{{u"base_total_price"_s, totals.subtotal},
            {u"adjustment_base_price"_s, totals.subtotal - totals.cost}, {u"subtotal_before_tax"_s, totals.subtotal},
            {u"tax_amount"_s, totals.price() - totals.subtotal}});
    return prices;
}
