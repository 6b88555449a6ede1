#include "construction/position_record.h"
#include "demo/documents/workshop_parts.h"
#include "demo/orders/order_prices.h"

#include <cmath>

using namespace Qt::StringLiterals;

// What a price is made of: the pieces that the workshop cuts and orders. Those of a price group share its cost.

namespace {

struct PricedLine {
    QJsonObject json;
    double extent = 1; // by which it takes part in the cost: metres, square metres
};

struct PriceKeys {
    QLatin1StringView unitPrice = "unit_price"_L1;
    QLatin1StringView total = "total"_L1;
};

QJsonArray sharedCost(double cost, const QList<PricedLine>& lines, const PriceKeys& keys = {})
{
    double extent = 0;
    for (const PricedLine& line : lines)
        extent += line.extent;
    double left = cost;
    QJsonArray priced;
    for (const PricedLine& line : lines) {
        const bool isLast = priced.size() + 1 == lines.size();
        const double total = isLast ? left : std::round(cost * line.extent / extent);
        left -= total;
        QJsonObject json = line.json;
        json.insert(keys.unitPrice, cost > 0 ? QJsonValue(std::round(cost / extent * 100) / 100) : QJsonValue());
        json.insert(keys.total, total);
        priced.append(json);
    }
    return priced;
}

PricedLine cutLine(const DemoCut& cut, const QString& roleEnd = {})
{
    static const QHash<QString, QString> roles{{u"Рама"_s, u"frame"_s}, {u"Створка"_s, u"sash"_s},
        {u"Импост"_s, u"mullion"_s}, {u"Импост створки"_s, u"mullion"_s}, {u"Штапик"_s, u"glazing_bead"_s}};
    return {{{u"role"_s, roles.value(cut.name) + roleEnd}, {u"article"_s, cut.article}, {u"length_mm"_s, cut.lengthMm},
                {u"quantity"_s, cut.count}},
        cut.lengthMm / 1000.0 * cut.count};
}

QList<PricedLine> extenderLines(const Construction& construction)
{
    QList<PricedLine> lines;
    for (const AdditionalProfileItem& extender : construction.additionalProfiles.items) {
        const bool isUpright =
            extender.side == AdditionalProfileSide::left || extender.side == AdditionalProfileSide::right;
        const double length = isUpright ? construction.height : construction.width;
        lines.append({{{u"role"_s, u"расширитель"_s}, {u"article"_s, extender.articleSnapshot},
                          {u"length_mm"_s, length}, {u"quantity"_s, 1}},
            length / 1000});
    }
    return lines;
}

// All pieces of an article are cut from the same bars, and whole ones are paid.
void billWholeBars(QList<PricedLine>& lines)
{
    constexpr double barMm = 6000;
    QHash<QString, double> metres;
    for (const PricedLine& line : std::as_const(lines))
        metres[textOf(line.json, u"article")] += line.extent;
    for (PricedLine& line : lines) {
        const QString article = textOf(line.json, u"article");
        const double bars = std::ceil(metres[article] * 1000 / barMm);
        line.json.insert("stock_bar_pricing_mode"_L1, u"whole_bars_per_position"_s);
        line.json.insert("stock_bar_group_id"_L1, article);
        line.json.insert("stock_bar_count"_L1, bars);
        const double billed = bars * barMm * line.extent / metres[article];
        line.json.insert("billed_length_mm"_L1, billed);
        line.extent = billed / 1000;
    }
}

struct Pieces {
    QList<PricedLine> profiles, steel, extenders, glass, bars;

    void add(const QJsonObject& item)
    {
        const Construction construction = constructionFromPositionRecord(item);
        const DemoWorkshopParts parts = workshopPartsOf(construction);
        for (const DemoCut& cut : parts.profiles + parts.beads)
            profiles.append(cutLine(cut));
        const bool isNamed = !parts.reinforcement.isEmpty(); // most samples leave the choice of the steel to us
        for (DemoCut cut : isNamed ? parts.reinforcement : parts.profiles) {
            if (!isNamed)
                cut.article = u"R-70"_s;
            steel.append(cutLine(cut, u"_reinforcement"_s));
        }
        extenders += extenderLines(construction);
        for (const DemoGlassUnit& unit : parts.glass)
            glass.append({{{u"formula"_s, unit.formula}, {u"width_mm"_s, unit.widthMm}, {u"height_mm"_s, unit.heightMm},
                              {u"quantity"_s, unit.count}},
                unit.squareMetres()});
        if (const double metres = metresOf(parts.glazingBars); metres > 0)
            bars.append({{{u"name"_s, construction.decorativeBars["variant"_L1]["name"_L1]},
                             {u"billable_length_mm_total"_s, metres * 1000}},
                metres});
    }
};

QJsonArray connectorLines(const QJsonObject& position)
{
    QJsonArray lines;
    for (const QJsonObject& connection : objectsOf(listOf(position, u"connections")))
        lines.append(QJsonObject{{u"article"_s, connection.value("connector_article"_L1)},
            {u"length_mm"_s, connection.value("length_mm"_L1)}, {u"quantity"_s, 1},
            {u"cost_per_meter"_s, connection.value("cost_per_meter"_L1)},
            {u"total_cost"_s, costOfConnector(connection)}});
    return lines;
}

QJsonArray hardwareLines(const QJsonObject& position)
{
    QJsonArray lines;
    for (const QString& group : {u"window_hardware"_s, u"door_hardware"_s})
        if (const double cost = costOfPart(position, group); cost > 0)
            lines.append(
                QJsonObject{{u"group_key"_s, group}, {u"name"_s, u"Комплект фурнитуры"_s}, {u"article"_s, u"K-1"_s},
                    {u"quantity"_s, 1}, {u"unit"_s, u"компл."_s}, {u"unit_price"_s, cost}, {u"total"_s, cost}});
    return lines;
}

QJsonArray materialLines(const QJsonObject& position)
{
    QJsonArray lines;
    const QJsonObject fixings{{u"group_key"_s, materialsGroup}, {u"name"_s, u"Крепёж и уплотнители"_s},
        {u"quantity"_s, 1}, {u"unit"_s, u"компл."_s}};
    if (const double cost = costOfPart(position, materialsGroup); cost > 0)
        lines = sharedCost(cost, {{fixings}});
    if (const QString name = textOf(position, u"unpriced_material"); !name.isEmpty())
        lines.append(QJsonObject{{u"group_key"_s, materialsGroup}, {u"name"_s, name}, {u"quantity"_s, 1}});
    return lines;
}

} // namespace

QJsonObject breakdownOf(const QJsonObject& position)
{
    Pieces pieces;
    for (const QJsonValue& module : listOf(position, u"modules"))
        pieces.add(module["item"_L1].toObject());
    if (!position.contains("modules"_L1))
        pieces.add(position);
    if (isTrue(position, u"buys_whole_bars"))
        for (QList<PricedLine>* lines : {&pieces.profiles, &pieces.steel})
            billWholeBars(*lines);

    QJsonArray profiles = sharedCost(costOfPart(position, u"profiles"_s), pieces.profiles);
    for (const QJsonValue& line : sharedCost(costOfPart(position, u"reinforcements"_s), pieces.steel))
        profiles.append(line);
    return {
        {u"profiles"_s, profiles},
        {u"additional_profiles"_s, sharedCost(costOfPart(position, u"additional_profiles"_s), pieces.extenders)},
        {u"assembly_connections"_s, connectorLines(position)},
        {u"decorative_bars"_s, sharedCost(costOfPart(position, u"decorative_bars"_s), pieces.bars)},
        {u"glass_units"_s,
            sharedCost(costOfPart(position, u"glass_units"_s), pieces.glass, {"unit_price_per_sqm"_L1, "total"_L1})},
        {u"hardware"_s, hardwareLines(position)},
        {u"extras"_s, materialLines(position)},
        {u"markup"_s,
            QJsonObject{{u"total"_s, numberOf(position, u"unit_price") - numberOf(position, u"unit_cost")},
                {u"groups"_s, pricePartsOf(position)}}},
    };
}
