/*
 * Checks how profile elements from JSON become price rows, with the shown price and the text that
 * the price dialog starts with, and what happens when only missing elements are sent.
 */
#include "finance/prices/profile_prices.h"

#include <gtest/gtest.h>

namespace profile_prices_test {

using namespace Qt::StringLiterals;

TEST(ProfilePrices, areReadByTheUnitInWhichAnElementIsBought)
{
    struct Case {
        QJsonObject element;
        QString price, asTyped;
    };
    // A piece is priced by price_per_unit alone, with no fallback to the price of a meter. 2.675
    // lies slightly below its decimal value as a double, yet must be shown as 2.68, while the
    // dialog keeps all digits.
    const Case cases[] = {
        {{{u"price_unit"_s, u"piece"_s}, {u"price_per_unit"_s, 640}}, u"640 ₽/шт"_s, u"640.0"_s},
        {{{u"price_unit"_s, u"piece"_s}, {u"price_per_meter"_s, 640}}, u"Нет цены"_s, {}},
        {{{u"price_per_meter"_s, u"12.5"_s}}, u"12.50 ₽/м"_s, u"12.5"_s},
        {{{u"price_unit"_s, u"bundle"_s}, {u"price_per_meter"_s, 2.675}}, u"2.68 ₽/м"_s, u"2.675"_s},
        {{{u"price_per_meter"_s, u"12,5"_s}}, u"Нет цены"_s, {}},
        {{{u"price_unit"_s, u"unsupported"_s}, {u"price_per_meter"_s, 5}}, u"Нужна единица"_s, {}},
    };
    const PriceTable& table = profilePriceTable();
    for (const Case& one : cases) {
        const PriceRow row = table.read(one.element);
        EXPECT_EQ(profilePriceText(row), one.price);
        EXPECT_EQ(table.ask(row).price, one.asTyped);
    }
}

TEST(ProfilePrices, missingElementsStandInForAllOfThem)
{
    // The 7 is no object and gives no row. The element's 5 is not taken over as a price.
    const QJsonArray missing{QJsonObject{{u"element_id"_s, u"a"_s}, {u"price_per_meter"_s, 5}}, 7};
    const auto rows =
        priceRowsOf(profilePriceTable(), {{u"elements"_s, QJsonArray()}, {u"missing_elements"_s, missing}});
    ASSERT_EQ(rows.size(), 1);
    EXPECT_FALSE(rows[0].price);
    EXPECT_EQ(rows[0].name, u"Профильный элемент"_s);
}

} // namespace profile_prices_test
