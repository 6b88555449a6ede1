#include "order_data/order_record.h"

#include "core/json.h"
#include "order_data/order_access.h"

#include <gtest/gtest.h>

namespace order_record_test {

using namespace Qt::StringLiterals;

namespace {

QJsonObject json(const char* text)
{
    return decodeJson(text).toObject();
}

} // namespace

TEST(OrderRecord, accessFollowsTheServersWords)
{
    const std::tuple<const char*, OrderAccess> cases[] = {
        {R"({})", {true, true, true, false}},
        {R"({"access": "all"})", {true, true, true, false}},
        {R"({"access": {}})", {false, false, false, false}},
        {R"({"access": {"level": "edit"}})", {true, false, true, false}},
        {R"({"access": {"can_edit": true, "can_change_status": false}})", {true, false, false, false}},
        {R"({"access": {"can_edit": true, "can_change_status": null}})", {true, false, false, false}},
        {R"({"access": {"can_edit": "true", "can_restore": 1, "can_reassign": true}})", {false, false, false, true}},
    };
    for (const auto& [order, access] : cases)
        EXPECT_EQ(orderAccessOf(json(order)), access) << order;
}

TEST(OrderRecord, taxComesFromTheTermsOrElseFromTheirSummary)
{
    const std::pair<const char*, double> cases[] = {
        {R"({"pricing_terms": {"tax_terms": {"rate_percent": "20"}}})", 1.2},
        {R"({"pricing_terms": {"tax_terms": {"rate_percent": 0}},
             "pricing_terms_summary": {"tax_terms": {"rate_percent": 10}}})",
            1.1},
        {R"({"pricing_terms": {"tax_terms": {"rate_percent": "abc"}}, "pricing_terms_summary": 7})", 1},
        {R"({"pricing_terms": {"tax_terms": {"rate_percent": "20,5"}}})", 1},
        {R"({})", 1},
    };
    for (const auto& [order, multiplier] : cases)
        EXPECT_DOUBLE_EQ(taxMultiplierOf(json(order)), multiplier) << order;
}

TEST(OrderRecord, positionsAreFoundByTheTextOfTheirId)
{
    const QJsonObject order = json(R"({"items": ["text", {"id": 12, "quantity": "3", "position_number": 2},
        {"id": "13", "quantity": "3.5", "position_number": "7"}, {"id": "14", "position_number": 5}]})");
    EXPECT_EQ(storedItemQuantity(order, u"12"_s), 3);
    EXPECT_EQ(storedItemQuantity(order, u"13"_s), std::nullopt);
    EXPECT_EQ(storedItemQuantity(order, u"14"_s), std::nullopt);
    EXPECT_EQ(storedItemQuantity(order, u"15"_s), std::nullopt);
    EXPECT_EQ(highestPositionNumber(listOf(order, u"items")), 5);
    EXPECT_EQ(highestPositionNumber({}), 0);
    EXPECT_EQ(orderItemsOf(order).size(), 3);
}

TEST(OrderRecord, aManagerWithoutANameIsStillThere)
{
    EXPECT_EQ(responsibleManagerOf(json(R"({"responsible_manager": {}})")),
        (ResponsibleManager{.id = {}, .displayName = u"Без имени"_s}));
    EXPECT_EQ(responsibleManagerOf(json(R"({"responsible_manager": {"id": 7, "full_name": "Анна"}})")),
        (ResponsibleManager{.id = u"7"_s, .displayName = u"Анна"_s}));
    EXPECT_EQ(responsibleManagerOf(json(R"({"responsible_manager": "Анна"})")), std::nullopt);
}

} // namespace order_record_test
