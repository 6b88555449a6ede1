/*
 * Covers how fillings are read, sorted, filtered by supplier and given a price. The first two
 * tests feed made-up catalog rows to the price table and need no service. The third swaps whole
 * coverages inside the page state, and the last one goes through the screen and checks the request
 * that is sent.
 */
#include "finance/prices/filling_prices.h"

#include "demo/catalogs/prices.h"
#include "finance/finance_screen.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

namespace filling_prices_test {

using namespace Qt::StringLiterals;

namespace {

const QString coverage = u"/api/finance/glass-price-coverage"_s;

QJsonObject filling(const QString& id, const QString& supplier, int thicknessMm, const QString& formula = u"4-16-4"_s)
{
    return {{u"glass_type_id"_s, id}, {u"supplier_name"_s, supplier}, {u"thickness_mm"_s, thicknessMm},
        {u"formula"_s, formula}};
}

// The ids in the order of the rows, so that one comparison checks both which rows are there and
// how they are sorted.
QStringList idsOf(const QList<PriceRow>& rows)
{
    QStringList ids;
    for (const PriceRow& row : rows)
        ids << row.id;
    return ids;
}

QJsonObject coverageOf(const QJsonArray& fillings)
{
    return {{u"glass_types"_s, fillings}};
}

} // namespace

TEST(FillingPrices, readAsTheirCatalogWritesThem)
{
    struct Case {
        QJsonObject filling;
        QString title, thickness, price, asTyped;
    };
    // The exact thickness goes before the rounded one and is cut to two decimals: 24.004 reads as
    // 24, and "24,5" as 24.5. A price may be the text "1250", but "1250,5" with a comma counts as
    // no price. The table writes 1250.50 where the dialog is given 1250.5. An empty object still
    // gets a readable title.
    const Case cases[] = {
        {{{u"filling_type_name"_s, u" Стеклопакет "_s}, {u"formula"_s, u"4-16-4"_s}, {u"thickness_mm"_s, 24},
             {u"thickness_exact_mm"_s, 24.004}, {u"price_per_sqm"_s, 1250.5}},
            u"Стеклопакет 4-16-4, 24 мм"_s, u"24 мм"_s, u"1250.50 за м²"_s, u"1250.5"_s},
        {{{u"formula"_s, u"4-16,5-4"_s}, {u"thickness_mm"_s, u"24"_s}, {u"thickness_exact_mm"_s, u"24,5"_s},
             {u"price_per_sqm"_s, u"1250"_s}},
            u"Заполнение 4-16,5-4, 24.5 мм"_s, u"24.5 мм"_s, u"1250 за м²"_s, u"1250.0"_s},
        {{{u"thickness_mm"_s, 0}, {u"thickness_exact_mm"_s, 6.8}, {u"price_per_sqm"_s, u"1250,5"_s}},
            u"Заполнение Формула не указана, 6.8 мм"_s, u"6.8 мм"_s, u"Нет цены"_s, {}},
        {{}, u"Заполнение Формула не указана"_s, u"—"_s, u"Нет цены"_s, {}},
    };
    for (const Case& one : cases) {
        const PriceRow row = fillingPriceTable().read(one.filling);
        EXPECT_EQ(row.name, one.title);
        EXPECT_EQ(row.group, one.thickness);
        EXPECT_EQ(fillingPriceText(row), one.price);
        EXPECT_EQ(fillingPriceTable().ask(row).price, one.asTyped);
    }
}

TEST(FillingPrices, standBySupplierThicknessAndFormula)
{
    // Rows go by supplier, then thickness, then formula. Within Ясно that gives 6 mm, the two of
    // 24 mm with 4-16-4 before 6-14-4, and the unknown thickness 0 at the end. The row without a
    // supplier comes first. " ясно" is sorted as a different spelling, after Ясно, despite its 4
    // mm.
    const auto rows = priceRowsOf(fillingPriceTable(),
        coverageOf({filling(u"none"_s, {}, 4), filling(u"later"_s, u"Ясно"_s, 24, u"6-14-4"_s),
            filling(u"unknown"_s, u"Ясно"_s, 0), filling(u"thin"_s, u"Ясно"_s, 6), filling(u"first"_s, u"Ясно"_s, 24),
            filling(u"other"_s, u" ясно"_s, 4)}));
    EXPECT_EQ(idsOf(rows), (QStringList{u"none"_s, u"thin"_s, u"first"_s, u"later"_s, u"unknown"_s, u"other"_s}));
    // The filter is less strict than the sorting: both spellings become one option under the first
    // spelling met, and the option for no supplier moves to the end.
    const QList<SupplierOption> suppliers = collectGlassSuppliers(rows);
    ASSERT_EQ(suppliers.size(), 2);
    EXPECT_EQ(suppliers[0].text, u"Ясно"_s);
    EXPECT_EQ(suppliers[1].text, u"Без поставщика"_s);
}

TEST(FillingPrices, aSupplierThatComesBackIsFilteredAgain)
{
    DemoService service;
    SignedInClient api(service, u"owner@rivton.test"_s);
    AnsweredDialogs notices;
    FinanceScreenState state(api, notices);
    finished(state.loadFinanceScreen());
    const QJsonObject both = coverageOf({filling(u"a"_s, u"Арго"_s, 24), filling(u"b"_s, u"Ясно"_s, 24)});
    const QJsonObject one = coverageOf({filling(u"a"_s, u"Арго"_s, 24)});
    state.selectFinancePriceTab(FinancePriceTab::glass);
    // The filter is given as the lower-case key of the supplier, not as the name shown in the
    // table.
    state.selectGlassSupplierFilter(u"ясно"_s);
    state.prices().setCoverage(both);
    EXPECT_EQ(idsOf(state.prices().shownRows()), QStringList{u"b"_s});
    // Ясно has no rows now. The filter is passed over instead of leaving an empty table, but the
    // choice is kept, so it works again as soon as the supplier returns.
    state.prices().setCoverage(one);
    EXPECT_EQ(idsOf(state.prices().shownRows()), QStringList{u"a"_s});
    state.prices().setCoverage(both);
    EXPECT_EQ(idsOf(state.prices().shownRows()), QStringList{u"b"_s});
}

TEST(FillingPrices, aPriceOfOneSupplierIsWritten)
{
    DemoService service;
    PageServices member(service, u"owner@rivton.test"_s);
    TestWindow window(new FinanceScreen(member));
    // The first tab has to be on show before the answer is prepared and the tab changed.
    ASSERT_TRUE(shows(window, u"Профильные элементы"_s));
    service.answer(
        "GET", coverage, 200, coverageOf({filling(u"argo"_s, u"Арго"_s, 24), filling(u"clear"_s, u"Ясно"_s, 24)}));
    click(window, u"Заполнение"_s);
    ASSERT_TRUE(shows(window, u"price-argo"_s));
    // The list starts with the entry for all suppliers, so two steps down pass Арго and stop at
    // Ясно.
    click(window, u"glass-supplier-%1-2"_s.arg(allGlassSuppliers));
    press(window, Qt::Key_Down); // the names stand in the table as well
    press(window, Qt::Key_Down);
    press(window, Qt::Key_Return);
    ASSERT_TRUE(hides(window, u"price-argo"_s));
    click(window, u"price-clear"_s);
    type(window, u"Закупочная цена за м²"_s, u"1250,5"_s);
    click(window, u"Сохранить"_s);
    EXPECT_TRUE(shows(window, u"Цена заполнения сохранена"_s));
    // value(0) gives an empty request if none was sent, so the checks below fail instead of
    // reading past the end of the list.
    const DemoRequest sent = service.requests("PUT", u"/api/finance/glass-prices/clear"_s).value(0);
    // The typed comma is gone: the price travels as a number, with the production beside it in the
    // query.
    EXPECT_EQ(sent.json(), (QJsonObject{{u"price_per_sqm"_s, 1250.5}}));
    EXPECT_EQ(sent.query.queryItemValue(u"production_id"_s), demoMainProduction);
}

} // namespace filling_prices_test
