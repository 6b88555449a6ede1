/*
 * Covers hardware prices from the raw article to the saved price. The first two tests use the
 * price table alone, for reading, sorting and filtering. The last one runs the page state against
 * the demo service, where the article list is replaced once, and follows what happens to the
 * supplier filter and to a saved price.
 */
#include "finance/prices/hardware_prices.h"

#include "finance/finance_screen_state.h"
#include "finance/supplier_requests/supplier_filter.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

namespace hardware_prices_test {

using namespace Qt::StringLiterals;

namespace {

// The code also serves as the id, and an omitted price becomes null, which reads as no price.
QJsonObject article(const QString& code, const QString& supplier, const QJsonValue& price = {})
{
    return {{u"article_id"_s, code}, {u"article_code"_s, code}, {u"supplier_name"_s, supplier},
        {u"price_per_unit"_s, price}};
}

// Despite four articles there are three suppliers: "арго " and "Арго" are one, and the first
// article has none. Article 2 is the one with a price.
const PriceCoverageMap ofThreeSuppliers{{u"articles"_s,
    QJsonArray{
        article(u"1"_s, {}), article(u"2"_s, u"арго "_s, 5), article(u"3"_s, u"Ялта"_s), article(u"4"_s, u"Арго"_s)}}};

// Joins the codes without a separator. With one-digit codes, "4132" gives both the selection and
// the order.
QString codesOf(const QList<PriceRow>& rows)
{
    QString codes;
    for (const PriceRow& row : rows)
        codes += row.article;
    return codes;
}

} // namespace

TEST(HardwarePrices, areReadFromWhatASupplierCallsAnArticle)
{
    struct Case {
        QJsonObject article;
        QString id, name, family, price, asTyped;
    };
    // A numeric id becomes text, and a blank display name gives way to the name. The id is not
    // read from "articleId", so that row has an empty one. The unit is trimmed and put in lower
    // case, and a piece is assumed without it. The text "99.5" is a price, "99,5" is not.
    const Case cases[] = {
        {{{u"article_id"_s, 7}, {u"display_name"_s, u" "_s}, {u"name"_s, u"Петля"_s}, {u"family_code"_s, u"hinge"_s},
             {u"price_per_unit"_s, 850}},
            u"7"_s, u"Петля"_s, u"hinge"_s, u"850 за штуку"_s, u"850.0"_s},
        {{{u"articleId"_s, u"a"_s}, {u"article_code"_s, u"П-1"_s}, {u"unit"_s, u"Комплект "_s},
             {u"price_per_unit"_s, u"99.5"_s}},
            {}, u"Артикул П-1"_s, u"—"_s, u"99.50 за комплект"_s, u"99.5"_s},
        {{{u"price_per_unit"_s, u"99,5"_s}}, {}, u"Артикул —"_s, u"—"_s, u"Нет цены"_s, {}},
    };
    const PriceTable& table = hardwarePriceTable(FinanceHardwareScope::window);
    for (const Case& one : cases) {
        const PriceRow row = table.read(one.article);
        EXPECT_EQ(row.id, one.id);
        EXPECT_EQ(row.name, one.name);
        EXPECT_EQ(row.group, one.family);
        EXPECT_EQ(hardwareArticlePriceLabel(row), one.price);
        EXPECT_EQ(table.ask(row).price, one.asTyped);
    }
}

TEST(HardwarePrices, ofDoorsAreSortedAndFilteredBySupplier)
{
    const PriceTable& table = hardwarePriceTable(FinanceHardwareScope::door);
    const QList<PriceRow> rows = priceRowsOf(table, ofThreeSuppliers);
    // Sorted by supplier as written: Арго, then the article without a supplier as if under Без
    // поставщика, then Ялта, and the lower-case spelling last.
    EXPECT_EQ(codesOf(rows), u"4132"_s);
    QStringList suppliers;
    for (const SupplierOption& option : collectSuppliers(rows, missingHardwareSupplier))
        suppliers << option.text;
    // For the filter both spellings are one supplier, and the option for none stands at the end.
    EXPECT_EQ(suppliers, QStringList({u"Арго"_s, u"Ялта"_s, u"Без поставщика"_s}));

    struct Case {
        FinanceHardwareScope scope;
        QString supplier;
        HardwarePriceCoverageMode coverage;
        QString codes;
    };
    using enum HardwarePriceCoverageMode;
    const FinanceHardwareScope door = FinanceHardwareScope::door, window = FinanceHardwareScope::window;
    // Supplier and coverage narrow the list together: Арго has 4 and 2, and asking for missing
    // prices leaves 4, since 2 costs 5. In the window scope the supplier filter has no effect, so
    // the last case keeps all four.
    for (const Case& one : {Case{door, allHardwareSuppliers, missing, u"413"_s}, Case{door, u"арго"_s, all, u"42"_s},
             Case{door, u"арго"_s, missing, u"4"_s}, Case{door, missingHardwareSupplier, all, u"1"_s},
             Case{window, u"арго"_s, all, u"4132"_s}}) {
        QList<PriceRow> shown = rows;
        shown.removeIf([&](const PriceRow& row) {
            return !table.isShown(
                row, {.hardwareScope = one.scope, .hardwareCoverage = one.coverage, .hardwareSupplier = one.supplier});
        });
        EXPECT_EQ(codesOf(shown), one.codes);
    }
}

TEST(HardwarePrices, areWrittenForTheirSystemAndALostSupplierIsForgotten)
{
    DemoService service;
    SignedInClient api(service, u"owner@rivton.test"_s);
    AnsweredDialogs notices;
    FinanceScreenState state(api, notices);
    finished(state.loadFinanceScreen());
    state.selectFinancePriceTab(FinancePriceTab::hardware);
    // The load started by the tab has to end first, or it could use up the answer prepared below.
    ASSERT_TRUE(waitFor([&] { return !state.isLoadingCoverage(); }));
    service.answer("GET", u"/api/finance/hardware-price-coverage"_s, 200, ofThreeSuppliers);
    state.selectFinanceHardwareScope(FinanceHardwareScope::door);
    ASSERT_TRUE(waitFor([&] { return state.prices().rows().size() == 4; }));
    state.selectHardwareSupplierFilter(u"ялта"_s);
    EXPECT_EQ(codesOf(state.prices().shownRows()), u"3"_s);

    finished(state.prices().loadPriceCoverage()); // of the demo catalog, which does not know him
    // Unlike the filter for fillings, this choice is given up for good when the supplier is
    // missing from a new load.
    EXPECT_EQ(state.choice().hardwareSupplier, allHardwareSuppliers);
    const PriceRow row = state.prices().rows().constFirst();
    EXPECT_TRUE(finished(state.prices().savePrice(row, 12.5)));
    ASSERT_TRUE(waitFor([&] { return !notices.told.isEmpty(); }));
    EXPECT_EQ(notices.told, QStringList(u"Цена артикула фурнитуры сохранена"_s));
    EXPECT_EQ(state.prices().rows().constFirst().price, 12.5);
    const DemoRequest sent = service.requests("PUT", u"/api/finance/hardware-prices/"_s + row.id).constLast();
    EXPECT_EQ(sent.json(), (QJsonObject{{u"price_per_unit"_s, 12.5}}));
    // The price is written for the chosen hardware system, so the system has to be in the query
    // beside the price in the body.
    EXPECT_EQ(sent.query.queryItemValue(u"hardware_system_id"_s), state.choice().hardwareSystemId);
}

} // namespace hardware_prices_test
