#include "pricing/price_breakdown.h"

#include "pricing/pricing_terms.h"
#include "pricing/pricing_terms_requests.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

namespace price_breakdown_test {

namespace {

QString plain(QString text)
{
    return text.replace(QChar::Nbsp, u' ');
}

QStringList textsOfTotals(const PriceBreakdown& breakdown)
{
    QStringList texts;
    for (const PriceFigure& figure : breakdown.totals)
        texts << plain(figure.caption + u": "_s + figure.value);
    return texts;
}

QStringList rowsOf(const QString& group, const char* breakdown)
{
    QStringList texts;
    for (const BreakdownLineRow& row : groupCompositionRows(group, decodeJson(breakdown).toObject()))
        texts << (row.needsAttention ? u"! "_s : QString())
                + plain(u"%1 | %2 | %3 | %4"_s.arg(row.label, row.quantity, row.unitPrice).arg(row.total));
    return texts;
}

} // namespace

TEST(PriceBreakdown, TheTaxIsARowOfItsOwnOnlyWhereThereIsOne)
{
    const QJsonObject position{{u"unit_cost"_s, 700}, {u"unit_price"_s, 900}};
    const QJsonObject result{{u"unit_price"_s, u"1000"_s}, {u"order_adjustment_amount"_s, -150}};
    EXPECT_EQ(textsOfTotals(priceBreakdownOf(position, result, 1.2, u"НДС 20%"_s)),
        (QStringList{u"Себестоимость: 700 ₽"_s, u"Наценка: —"_s,
            u"Итоговая корректировка: -150 ₽"_s, u"Цена без НДС: 1 000 ₽"_s,
            u"НДС 20%: 200 ₽"_s, u"Цена с НДС: 1 200 ₽"_s}));
    for (const double noTax : {1.0001, 0.0})
        EXPECT_EQ(textsOfTotals(priceBreakdownOf(position, {}, noTax, {})),
            (QStringList{u"Себестоимость: 700 ₽"_s, u"Наценка: —"_s,
                u"Цена за изделие: 900 ₽"_s}));
}

TEST(PriceBreakdown, GroupsWithoutABaseAreLeftOut)
{
    const QJsonObject result = decodeJson(R"({"breakdown": {"markup": {"groups": [
        {"group_key": "profiles", "base": 1000, "markup_percent": 12.5, "markup_amount": 125},
        {"group_key": "glass_units", "base": 0, "markup_amount": 70}, {"markup_amount": 5}, "?"]}}})")
                                   .toObject();
    const QList<MarkupGroupRow> groups = markupGroupRows(result);
    ASSERT_EQ(groups.size(), 1);
    EXPECT_EQ(groups[0].label, u"Профили"_s);
    const QList<PriceFigure> tiles = groupSummaryTiles(groups[0]);
    EXPECT_EQ(tiles[1].value, u"12,50%"_s);
    EXPECT_EQ(plain(tiles[3].value), u"1 125 ₽"_s);
}

TEST(PriceBreakdown, LinesOfOneKindBecomeOneRow)
{
    const std::tuple<QString, const char*, QStringList> cases[] = {
        {u"profiles"_s, R"({"profiles": [
            {"role": "frame", "article": "F", "length_mm": 2000, "quantity": 2, "unit_price": 500, "total": 2000},
            {"role": "frame", "article": "F", "length_mm": 1500, "quantity": 1, "unit_price": 500},
            {"role": "frame", "article": "F", "length_mm": 1100, "quantity": 10, "unit_price": 510, "total": 1},
            {"role": "frame_reinforcement", "article": "R", "quantity": 1},
            {"role": "sash", "article": "S", "length_mm": 1000, "quantity": 1}]})",
            {u"! створка · S | 1 м | —/м | 0"_s, u"рама · F | 5,50 м | 500 ₽/м | 2750"_s,
                u"рама · F | 11 м | 510 ₽/м | 1"_s}},
        // Cut from the same bars: one row whatever they are, and the bars count once.
        {u"profiles"_s, R"({"profiles": [
            {"role": "frame", "article": "F", "length_mm": 900, "quantity": 3, "unit_price": 500, "total": 2100,
             "stock_bar_pricing_mode": "whole_bars_per_position", "billed_length_mm": 4200, "stock_bar_count": 2,
             "stock_bar_group_id": " a "},
            {"role": "sash", "article": "S", "quantity": 3, "unit_price": 510, "total": 1150,
             "stock_bar_pricing_mode": "whole_bars_per_position", "billed_length_mm": 2300, "stock_bar_count": 2,
             "stock_bar_group_id": "a"}]})",
            {u"рама · F | 6,5 м · 2 хлыста | 500 ₽/м | 3250"_s}},
        {u"connecting_profiles"_s, R"({"assembly_connections": [{"article": "C", "reinforcement": {"article": "T"},
             "length_mm": 1500, "quantity": 1, "cost_per_meter": 400, "total_cost": 600}]})",
            {u"соединитель · C + арм. T | 1,50 м | 400 ₽/м | 600"_s}},
        {u"decorative_bars"_s, R"({"decorative_bars": [{"billable_length_mm_total": 2500, "unit_price": 100}]})",
            {u"! Декоративный шпрос | 2,50 м | 100 ₽/м | 0"_s}},
        {u"decorative_bars"_s, R"({"decorative_bars": [{"unit_price": 100, "total": 50}]})",
            {u"Декоративный шпрос | 0 м | 100 ₽/м | 50"_s}},
        {u"glass_units"_s, R"({"glass_units": [
            {"formula": "4-16-4", "width_mm": 800, "height_mm": 1200, "unit_price_per_sqm": 1000},
            {"formula": "4-16-4", "width_mm": 800, "height_mm": 1200, "unit_price_per_sqm": 1000},
            {"quantity": 2}]})",
            {u"! Стеклопакет | 2 шт | —/м² | 0"_s, u"4-16-4 | 2 шт · 1,92 м² | 1 000 ₽/м² | 1920"_s}},
        {u"window_hardware"_s, R"({"hardware": [
            {"group_key": "window_hardware", "name": "Петля", "article": "H", "opening_type": "turn", "unit": " ",
             "quantity": 2, "unit_price": 90},
            {"group_key": "door_hardware", "name": "Замок", "unit_price": 5}]})",
            {u"Петля · H · поворотная | 2 шт | 90 ₽ | 180"_s}},
        {u"default"_s, R"({"extras": [{"unit": "м", "quantity": 1.5, "unit_price": 10}]})",
            {u"Дополнительный материал | 1,50 м | 10 ₽ | 15"_s}},
        {u"unknown"_s, R"({"profiles": [{"role": "frame"}]})", {}},
    };
    for (const auto& [group, breakdown, rows] : cases)
        EXPECT_EQ(rowsOf(group, breakdown), rows) << qPrintable(group);
}

TEST(PriceBreakdown, BarsAreCountedInRussian)
{
    const std::pair<double, QString> cases[] = {
        {2.00005, u"2 хлыста"_s}, {2.5, u"2,50 хлыста"_s}, {111, u"111 хлыстов"_s}, {21, u"21 хлыст"_s}};
    for (const auto& [count, text] : cases)
        EXPECT_EQ(stockBarCountText(count), text);
}

// Whatever the price of a position is made of.
TEST(PriceBreakdown, TheLinesOfAGroupAddUpToIt)
{
    DemoService service;
    SignedInClient api(service);
    for (const SampleOrder sample : {SampleOrder::everyConstruction, SampleOrder::assemblies}) {
        const QString id = sampleOrderId(sample);
        QJsonObject terms = objectOf(finished(fetchPricingTerms(api, id)), u"pricing_terms");
        for (const bool buysWholeBars : {false, true}) {
            const QJsonObject body = pricingTermsRequestBody(withChanges(terms, {.wholeBars = buysWholeBars}));
            const QJsonObject prices = objectOf(finished(putPricingTerms(api, id, body, {})), u"preview");
            const QList<QJsonObject> results =
                objectsOf(listOf(prices, u"items")) + objectsOf(listOf(prices, u"assembly_groups"));
            for (const QJsonObject& result : results) {
                for (const MarkupGroupRow& group : markupGroupRows(result)) {
                    double sum = 0;
                    for (const BreakdownLineRow& row : group.rows) {
                        sum += row.total;
                        EXPECT_FALSE(row.needsAttention) << qPrintable(group.label + u' ' + row.label);
                    }
                    EXPECT_DOUBLE_EQ(sum, *group.base) << qPrintable(group.label);
                }
            }
        }
    }
}

} // namespace price_breakdown_test
