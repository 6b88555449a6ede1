#include "pricing/price_breakdown.h"

#include "core/json.h"
#include "core/text.h"

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

struct PriceBreakdownTotals {
    std::optional<double> cost, markup, adjustment, price;
    double taxMultiplier = 1;
    QString taxLabel = {};

    QList<PriceFigure> rows() const
    {
        constexpr double leastAdjustment = 0.01; // roubles
        constexpr double leastTax = 1.0001; // below it the rate is a rounding error
        const bool hasTax = price && taxMultiplier > leastTax;
        QList<PriceFigure> rows{{u"Себестоимость"_s, rubleText(cost)}, {u"Наценка"_s, rubleText(markup)}};
        if (adjustment && std::abs(*adjustment) >= leastAdjustment)
            rows.append(
                {u"Итоговая корректировка"_s, (*adjustment > 0 ? u"+"_s : QString()) + formatMoney(*adjustment)});
        rows.append({hasTax ? u"Цена без НДС"_s : u"Цена за изделие"_s, rubleText(price)});
        if (hasTax) {
            rows.append({taxLabel.isEmpty() ? u"НДС"_s : taxLabel, formatMoney(*price * (taxMultiplier - 1))});
            rows.append({u"Цена с НДС"_s, formatMoney(*price * taxMultiplier)});
        }
        return rows;
    }
};

} // namespace

QList<PriceFigure> groupSummaryTiles(const MarkupGroupRow& group)
{
    const bool hasSum = group.base || group.amount;
    const double sum = group.base.value_or(0) + group.amount.value_or(0);
    return {{u"База"_s, rubleText(group.base)}, {u"Процент"_s, formatPercentText(group.percent)},
        {u"Наценка"_s, rubleText(group.amount)}, {u"Итого"_s, hasSum ? formatMoney(sum) : u"—"_s}};
}

PriceBreakdown priceBreakdownOf(
    const QJsonObject& position, const QJsonObject& result, double taxMultiplier, const QString& taxLabel)
{
    const auto amountOf = [&](QLatin1StringView key) {
        const auto amount = parseNumericText(result.value(key));
        return amount ? amount : parseNumericText(position.value(key));
    };
    const QJsonObject markup = objectOf(objectOf(result, u"breakdown"), u"markup");
    const PriceBreakdownTotals totals{.cost = amountOf("unit_cost"_L1),
        .markup = parseNumericText(markup.value("total"_L1)),
        .adjustment = parseNumericText(result.value("order_adjustment_amount"_L1)),
        .price = amountOf("unit_price"_L1),
        .taxMultiplier = taxMultiplier,
        .taxLabel = taxLabel};
    return {totals.rows(), trimmedTextOf(objectOf(result, u"pricing_profile"), u"name"), markupGroupRows(result)};
}

QList<MarkupGroupRow> markupGroupRows(const QJsonObject& result)
{
    const QJsonObject breakdown = objectOf(result, u"breakdown");
    QList<MarkupGroupRow> rows;
    for (const QJsonObject& group : objectsOf(listOf(objectOf(breakdown, u"markup"), u"groups"))) {
        const QString key = textOf(group, u"group_key");
        const auto base = parseNumericText(group.value("base"_L1));
        if (base.value_or(0) > 0)
            rows.append({markupGroupLabel(key), base, parseNumericText(group.value("markup_percent"_L1)),
                parseNumericText(group.value("markup_amount"_L1)), groupPriceColumnTitle(key),
                groupCompositionRows(key, breakdown)});
    }
    return rows;
}

QString rubleText(std::optional<double> amount)
{
    return amount ? formatMoney(*amount) : u"—"_s;
}

QString formatPercentText(std::optional<double> percent)
{
    return percent ? formatQuantityText(*percent) + u'%' : u"—"_s;
}
