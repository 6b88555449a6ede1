#include "order_data/order_recalculation.h"
#include "order_data/order_record.h"

#include <gtest/gtest.h>

namespace recalculation_test {

using namespace Qt::StringLiterals;

namespace {

QJsonObject json(const QByteArray& text)
{
    return decodeJson(text).toObject();
}

} // namespace

TEST(Recalculation, aPositionKeepsItsEarlierPriceWhenItMoved)
{
    const std::tuple<const char*, const char*, const char*> cases[] = {
        // before, result, after
        {R"("unit_price": 1000)", R"("unit_price": 999.5)", R"("preview_base_unit_price": 1000, "unit_price": 999.5)"},
        {R"("unit_price": 1000, "preview_base_unit_price": 7)", R"("unit_price": 1000.4)", R"("unit_price": 1000.4)"},
        {R"("unit_price": 0)", R"("unit_price": 500, "unit_cost": 300)", R"("unit_cost": 300, "unit_price": 500)"},
        {R"("unit_price": 1000)", R"("unit_price": 500, "skipped": true)", R"("unit_price": 1000)"},
        {R"("unit_price": 1000, "pricing_status": "price_ready")",
            R"("unit_price": null, "pricing_status": "price_incomplete")",
            R"("unit_price": null, "pricing_status": "price_incomplete")"},
    };
    for (const auto& [before, result, after] : cases) {
        const QJsonObject order = json(R"({"items": ["text", {"id": 7, )" + QByteArray(before) + "}]}");
        const QJsonObject answer = json(R"({"items": [{"item_id": "7", )" + QByteArray(result) + "}]}");
        EXPECT_EQ(
            mergeRecalcIntoOrder(order, answer), json(R"({"items": ["text", {"id": 7, )" + QByteArray(after) + "}]}"))
            << before << " " << result;
    }
}

TEST(Recalculation, theOrderTakesItsTotalsAndAssembledPositions)
{
    const QJsonObject order = json(R"({"id": 1, "total_price": 5, "assembly_groups": [
        {"id": "a", "pricing_status": "old", "name": "Блок"}, {"id": "b", "pricing_status": "old"}]})");
    const QJsonObject answer =
        json(R"({"total_price": null, "commercial_state": {"status": "issued"}, "pricing_terms": {"tax_terms": {}},
        "assembly_groups": [{"assembly_group_id": "a", "unit_price": 9}]})");
    EXPECT_EQ(mergeRecalcIntoOrder(order, answer),
        json(R"({"id": 1, "total_price": null, "commercial_state": {"status": "issued"},
            "pricing_terms": {"tax_terms": {}}, "assembly_groups": [
            {"id": "a", "pricing_status": "price_incomplete", "pricing_issues": [], "unit_price": 9, "name": "Блок"},
            {"id": "b", "pricing_status": "old"}]})"));
}

TEST(Recalculation, theDiscountBelongsToTheTotalBesideIt)
{
    const std::tuple<const char*, const char*, const char*> cases[] = {
        // before, answer, after
        {R"("total_price": 900, "discount_amount": 100)", R"("total_price": 450)",
            R"("total_price": 450, "discount_amount": 50)"},
        {R"("total_price": "900.00", "discount_amount": "99.50")", R"("total_price": 900)",
            R"("total_price": 900, "discount_amount": "99.50")"},
        {R"("total_price": 900, "discount_amount": 100)", R"("total_price": 1000, "discount_amount": 0)",
            R"("total_price": 1000, "discount_amount": 0)"},
        {R"("total_price": 900)", R"("total_price": 450)", R"("total_price": 450)"},
    };
    for (const auto& [before, answer, after] : cases)
        EXPECT_EQ(mergeRecalcIntoOrder(json('{' + QByteArray(before) + '}'), json('{' + QByteArray(answer) + '}')),
            json('{' + QByteArray(after) + '}'))
            << before << " " << answer;
}

TEST(Recalculation, thePriceOfBeforeKeepsItsTax)
{
    const QJsonObject order = json(R"({"items": [{"id": "7", "unit_price": 1000}]})");
    const QJsonObject answer = json(R"({"pricing_terms": {"tax_terms": {"rate_percent": 22}},
        "items": [{"item_id": "7", "unit_price": 1000}]})");
    const QJsonObject merged = mergeRecalcIntoOrder(order, answer);
    const QJsonObject item = orderItemsOf(merged).first();
    EXPECT_NEAR(numberOf(item, u"preview_base_unit_price") * taxMultiplierOf(merged), 1000, 0.01);
    EXPECT_EQ(numberOf(item, u"unit_price"), 1000);
}

// Else a position would still be said to have no price after a colleague has seen to it.
TEST(Recalculation, aResultHoldsUntilItsPositionIsPricedAnew)
{
    const std::tuple<const char*, const char*, const char*, bool> cases[] = {
        // result, before, now, holds
        {R"("unit_price": 900)", R"("unit_price": 900)", R"("unit_price": "900.00")", true},
        {R"("unit_price": 900)", R"("unit_price": 900)", R"("unit_price": 950)", false},
        {R"("skipped": true)", R"("unit_price": 900)", R"("unit_price": 900, "quantity": 2)", true},
        {R"("skipped": true)", R"("unit_price": null)", R"("unit_price": 900)", false},
        {R"("skipped": true)", R"("unit_price": 900, "pricing_status": "price_incomplete")",
            R"("unit_price": 900, "pricing_status": "price_ready")", false},
    };
    const auto order = [](const char* item) { return json(R"({"items": [{"id": "7", )" + QByteArray(item) + "}]}"); };
    for (const auto& [result, before, now, holds] : cases)
        EXPECT_EQ(resultsThatHold({{u"7"_s, json('{' + QByteArray(result) + '}')}}, order(before), order(now)).size(),
            holds ? 1 : 0)
            << result << " " << now;
}

TEST(Recalculation, whatIsMissingIsCounted)
{
    const auto completeness = [](const QByteArray& items) {
        return completenessOf(recalcItemsOf(json(R"({"items": )" + items + '}')));
    };
    EXPECT_EQ(completeness("[]"), (RecalcCompleteness{.hasNoResults = true}));
    EXPECT_TRUE(completeness(R"([{"pricing_path": " pricing_v2 "}])").isComplete());
    EXPECT_EQ(
        completeness(R"([{"pricing_status": "price_partial"}, {"skipped": true, "pricing_status": "price_partial"},
                  {"pricing_status": "price_incomplete", "pricing_path": "pricing_v2"}])"),
        (RecalcCompleteness{.isStale = true, .missing = 2, .partial = 1}));
}

} // namespace recalculation_test
