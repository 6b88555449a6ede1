/*
 * Edits the price of one glazing bar through its dialog and checks the table, the messages and the
 * request. The fixture stores a price of 40 for that bar, and open() has to be called before
 * typePrice(), which clicks the bar's row in the tab. A test can therefore change the service's
 * answers first and open the tab afterwards.
 */
#include "finance/finance_screen.h"

#include "demo/catalogs/prices.h"
#include "finance/prices/glazing_bar_prices.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"

#include <gtest/gtest.h>

namespace glazing_bar_price_dialog_test {

using namespace Qt::StringLiterals;

namespace {

const QString prices = u"/api/finance/decorative-bar-prices"_s;
const QString priceOfBar = prices + u"/bar-1"_s;

class GlazingBarPriceDialogTest : public testing::Test {
protected:
    // The body runs when the window already exists, but before open() shows the tab with the bars,
    // so the first price seen there is 40.
    GlazingBarPriceDialogTest() { setPurchasePrice(service.data<DemoCatalogs>(), demoMainProduction, u"bar-1"_s, 40); }
    void open()
    {
        ASSERT_TRUE(shows(window, u"Профильные элементы"_s));
        click(window, u"Шпросы"_s);
    }
    // Ends with the press on Save and does not wait, as the dialog may close or stay open with a
    // message.
    void typePrice(const QString& price)
    {
        click(window, u"bar-price-bar-1"_s);
        type(window, u"Закупочная цена, ₽/пог. м"_s, price);
        click(window, u"Сохранить"_s);
    }

    DemoService service;
    PageServices member{service, u"owner@rivton.test"_s};
    TestWindow window{new FinanceScreen(member)};
};

} // namespace

TEST_F(GlazingBarPriceDialogTest, aTypedPriceIsWrittenAndShownAsTheServerKeepsIt)
{
    open();
    ASSERT_TRUE(shows(window, u"40 ₽/м"_s));
    typePrice(u"125,50"_s);
    // The text comes from the stored number, so the typed final zero is gone.
    EXPECT_TRUE(shows(window, u"125.5 ₽/м"_s));
    const DemoRequest sent = service.requests("PUT", priceOfBar).value(0);
    EXPECT_EQ(sent.json(), (QJsonObject{{u"price_per_meter"_s, 125.5}}));
    EXPECT_EQ(sent.query.queryItemValue(u"production_id"_s), demoMainProduction);

    // An empty field and a number with both a point and a comma are refused alike. The dialog has
    // to be gone before the next round can click the row again.
    for (const QString& wrong : {QString(), u"1.250,50"_s}) {
        typePrice(wrong);
        EXPECT_TRUE(shows(window, u"Введите цену числом"_s)) << qPrintable(wrong);
        click(window, u"Отмена"_s);
        ASSERT_TRUE(hides(window, u"Отмена"_s));
    }
    // Still the one PUT from the valid price above.
    EXPECT_EQ(service.requests("PUT", priceOfBar).size(), 1);
}

TEST(GlazingBarPrices, namesABarAsItsCatalogDoes)
{
    // The width arrives as text and loses its empty decimals. The kind of bar is not given, so the
    // default name is used.
    EXPECT_EQ(glazingBarFacts({{u"width_mm"_s, u"18.00"_s}}), u"Межстекольный · 18 мм"_s);
}

TEST_F(GlazingBarPriceDialogTest, aRefusedPriceKeepsWhatWasTypedAndTheOldPrice)
{
    open();
    ASSERT_TRUE(shows(window, u"40 ₽/м"_s));
    typePrice(u"-5"_s);
    ASSERT_TRUE(shows(window, u"Цена не может быть отрицательной"_s));
    click(window, u"Отмена"_s);
    EXPECT_TRUE(hides(window, u"Отмена"_s));
    EXPECT_TRUE(hides(window, u"Цена не может быть отрицательной"_s));
    EXPECT_TRUE(shows(window, u"40 ₽/м"_s));
    // Zero is the lowest price accepted, and it is shown as a price, not as a missing one.
    typePrice(u"0"_s);
    EXPECT_TRUE(shows(window, u"0 ₽/м"_s));
}

TEST_F(GlazingBarPriceDialogTest, aColleaguesPriceIsToldBeforeItIsWrittenOver)
{
    open();
    ASSERT_TRUE(shows(window, u"40 ₽/м"_s));
    // Changed behind the open page, which still shows 40. The first Save finds 55 and names both
    // prices, and the second Save, with the dialog still open, writes 60.
    setPurchasePrice(service.data<DemoCatalogs>(), demoMainProduction, u"bar-1"_s, 55);
    typePrice(u"60"_s);
    ASSERT_TRUE(shows(window, u"Закупочная цена: 55, у вас 60"_s));
    click(window, u"Сохранить"_s);
    EXPECT_TRUE(shows(window, u"60 ₽/м"_s));
}

TEST_F(GlazingBarPriceDialogTest, barsThatCouldNotBeLoadedAreNotCalledMissing)
{
    // The failure serves one request, so the retry below gets the real bars. Until then the page
    // must show the error and not claim that the catalog is empty.
    service.answer("GET", prices, 500, QJsonObject{{u"detail"_s, u"Идут работы"_s}});
    open();
    ASSERT_TRUE(shows(window, u"Идут работы"_s));
    EXPECT_FALSE(findShown(window, u"В справочнике нет шпросов"_s));
    click(window, u"Повторить"_s);
    EXPECT_TRUE(shows(window, u"40 ₽/м"_s));
}

} // namespace glazing_bar_price_dialog_test
