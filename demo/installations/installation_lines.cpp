#include "demo/installations/installation_lines.h"

#include "demo/catalogs/prices.h"
#include "demo/people/people.h"

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

QJsonObject work(int number, const QString& name, const QString& unit, const QJsonValue& price, const QJsonValue& cost,
    const QString& description = {})
{
    return {{u"id"_s, u"installation-work-%1"_s.arg(number)}, {u"company_id"_s, demoCompany},
        {u"item_type"_s, u"work"_s}, {u"name"_s, name}, {u"description"_s, textOrNull(description)}, {u"unit"_s, unit},
        {u"default_sale_price"_s, price}, {u"default_cost_price"_s, cost}, {u"suggestion_rule"_s, u"manual"_s},
        {u"coefficient"_s, 1}, {u"waste_percent"_s, 0}, {u"rounding_step"_s, QJsonValue()},
        {u"sort_order"_s, number * 10}, {u"is_active"_s, true}};
}

// Nothing: the rule leaves the material to people.
std::optional<double> countedBy(const QString& rule, const DemoProductFigures& figures)
{
    if (rule == "per_order"_L1)
        return 1;
    if (rule == "per_product_unit"_L1)
        return figures.units;
    if (rule == "per_perimeter_m"_L1)
        return figures.perimeterM;
    if (rule == "per_area_m2"_L1)
        return figures.areaM2;
    return std::nullopt;
}

double quantityOf(const QJsonObject& material, double basis)
{
    const double exact =
        basis * numberOf(material, u"coefficient", 1) * (1 + numberOf(material, u"waste_percent") / 100);
    const double step = numberOf(material, u"rounding_step");
    const double whole = step > 0 ? std::ceil(exact / step - 1e-9) * step : exact;
    return std::round(whole * 1000) / 1000;
}

QJsonValue amountOf(std::optional<double> price, double quantity)
{
    return price ? QJsonValue(std::round(*price * quantity * 100) / 100) : QJsonValue();
}

} // namespace

QList<QJsonObject> suggestedMaterials(
    const DemoCatalogs& catalogs, const QString& productionId, const DemoProductFigures& figures)
{
    QList<QJsonObject> suggestions;
    for (const QJsonObject& material : catalogs.installationMaterials) {
        const auto basis = countedBy(textOf(material, u"suggestion_rule"), figures);
        if (textOf(material, u"production_id") != productionId || !isTrue(material, u"is_active") || !basis)
            continue;
        const double quantity = quantityOf(material, *basis);
        const auto [purchase, client] = installationMaterialPriceOf(catalogs, material);
        suggestions.append({{u"catalog_item_id"_s, material["id"_L1]}, {u"item_type"_s, u"material"_s},
            {u"name"_s, material["name"_L1]}, {u"description"_s, material["description"_L1]},
            {u"unit"_s, material["unit"_L1]}, {u"suggestion_rule"_s, material["suggestion_rule"_L1]},
            {u"basis_value"_s, *basis}, {u"quantity"_s, quantity}, {u"unit_sale_price"_s, numberOrNull(client)},
            {u"unit_cost_price"_s, numberOrNull(purchase)}, {u"sale_amount"_s, amountOf(client, quantity)},
            {u"cost_amount"_s, amountOf(purchase, quantity)}, {u"sort_order"_s, material["sort_order"_L1]}});
    }
    return suggestions;
}

QJsonObject installationLine(
    const QJsonObject& entry, double quantity, std::optional<double> sale, std::optional<double> cost)
{
    QJsonObject line{{u"catalog_item_id"_s, entry["id"_L1]},
        {u"item_type_snapshot"_s, textOr(entry["item_type"_L1], u"material"_s)}, {u"name_snapshot"_s, entry["name"_L1]},
        {u"description_snapshot"_s, textOrNull(textOf(entry, u"description"))}, {u"unit_snapshot"_s, entry["unit"_L1]},
        {u"quantity"_s, quantity}, {u"notes"_s, QJsonValue()}};
    setLinePrices(line, sale, cost);
    return line;
}

void setLinePrices(QJsonObject& line, std::optional<double> sale, std::optional<double> cost)
{
    const double quantity = numberOf(line, u"quantity");
    line.insert("unit_sale_price"_L1, numberOrNull(sale));
    line.insert("unit_cost_price"_L1, numberOrNull(cost));
    line.insert("sale_amount"_L1, amountOf(sale, quantity));
    line.insert("cost_amount"_L1, amountOf(cost, quantity));
}

QList<QJsonObject> sampleWorks()
{
    QList<QJsonObject> works{
        work(1, u"Демонтаж старого окна"_s, u"шт."_s, 600, 350, u"С выносом на площадку"_s),
        work(2, u"Монтаж окна ПВХ"_s, u"шт."_s, 2500, 1500),
        work(3, u"Монтаж балконного блока"_s, u"шт."_s, 3800, 2300),
        work(4, u"Монтаж входной двери"_s, u"шт."_s, 5200, 3100),
        work(5, u"Установка подоконника"_s, u"м"_s, 450, 250),
        work(6, u"Установка отлива"_s, u"м"_s, 300.5, 150),
        work(7, u"Отделка откосов сэндвич-панелями с утеплением, герметизацией и уголком"_s, u"м"_s, 1234.5, 780),
        work(8, u"Работы на высоте"_s, u"ч"_s, {}, {}, u"Цена по согласованию с альпинистами"_s),
        work(9, u"Вывоз старых рам"_s, u"рейс"_s, 1500, 1700),
        work(10, u"Монтаж на пену без анкеров"_s, u"шт."_s, 1800, 1100),
    };
    works.last().insert("is_active"_L1, false);
    return works;
}

QList<QJsonObject> sampleLines(int windows, bool isPriced)
{
    constexpr double sillM = 1.5, perimeterM = 5.6, areaM2 = 1.9; // of a usual window
    QList<QJsonObject> lines;
    const QList<QJsonObject> works = sampleWorks();
    const std::pair<int, double> done[] = {{0, windows}, {1, windows}, {4, windows * sillM}, {5, windows * sillM}};
    for (const auto& [place, quantity] : done)
        lines.append(installationLine(works[place], quantity, numberOf(works[place], u"default_sale_price"),
            numberOf(works[place], u"default_cost_price")));
    for (QJsonObject material : suggestedMaterials(
             demoCatalogsAtFirst(), demoMainProduction, {windows, windows * perimeterM, windows * areaM2})) {
        const auto sale = parseNumeric(material["unit_sale_price"_L1]);
        material.insert("id"_L1, material["catalog_item_id"_L1]);
        if (sale || !isPriced)
            lines.append(installationLine(
                material, numberOf(material, u"quantity"), sale, parseNumeric(material["unit_cost_price"_L1])));
    }
    return lines;
}
