/*
 * Checks how installation materials become price rows and how their prices and the common markup
 * are edited. The first two tests feed JSON straight to the price table. The others run against a
 * demo service that the fixture prepares anew for each test. Three of them drive the finance
 * screen by its shown texts, while the last one drives the screen's state directly, so that it can
 * choose the order of the answers.
 */
#include "finance/prices/installation_material_prices.h"

#include "demo/catalogs/prices.h"
#include "finance/finance_screen.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"

#include <gtest/gtest.h>

namespace installation_material_prices_test {

using namespace Qt::StringLiterals;

namespace {

const QString foam = u"installation-material-1"_s, tape = u"installation-material-6"_s;
const QString path = u"/api/finance/installation-materials/"_s;

QString pathOfPrice(const QString& material)
{
    return path + material + u"/purchase-price"_s;
}

class InstallationMaterialPricesTest : public testing::Test {
protected:
    // Both members below are already built when this body runs, and the service must stay declared
    // first because the other is built from it. The price goes straight into the demo data, so it
    // adds nothing to the requests that a test counts.
    InstallationMaterialPricesTest() { setPurchasePrice(service.data<DemoCatalogs>(), demoMainProduction, foam, 465); }

    DemoService service;
    PageServices member{service, u"owner@rivton.test"_s};
};

} // namespace

TEST(InstallationMaterialRows, sayWhatEachMaterialStillLacks)
{
    struct Case {
        QJsonObject row;
        QString status, price;
    };
    // Each row gets one step further: inactive, without a price, without a markup, not yet
    // complete, ready. The third price is text with a comma and is shown as 12.5. The fourth has
    // zeros, which count as a price and a markup that are set.
    const Case cases[] = {
        {{{u"purchase_price"_s, 5}}, u"Отключён"_s, u"5 ₽ / шт"_s},
        {{{u"is_active"_s, true}}, u"Цена не задана"_s, u"Не задано"_s},
        {{{u"is_active"_s, true}, {u"purchase_price"_s, u"12,5"_s}}, u"Наценка не задана"_s, u"12.5 ₽ / шт"_s},
        {{{u"is_active"_s, true}, {u"purchase_price"_s, 0}, {u"markup_percent"_s, 0}}, u"Не рассчитано"_s,
            u"0 ₽ / шт"_s},
        {{{u"is_active"_s, true}, {u"purchase_price"_s, 1}, {u"markup_percent"_s, 9}, {u"pricing_complete"_s, true}},
            u"Готово"_s, u"1 ₽ / шт"_s},
    };
    const PriceTable& table = installationMaterialPriceTable();
    for (const Case& one : cases) {
        QJsonObject record = one.row;
        // The first row has no is_active, so the lookup gives an undefined value and Qt leaves the
        // key out here too. The spaces around the unit must not reach the price text.
        record.insert("material"_L1, QJsonObject{{u"unit"_s, u" шт "_s}, {u"is_active"_s, one.row["is_active"_L1]}});
        const PriceRow row = table.read(record);
        EXPECT_EQ(materialStatusChip(row).text, one.status);
        EXPECT_EQ(table.columns[2].cell(row).text, one.price);
    }
    EXPECT_EQ(installationMaterialPriceLabel(99.999, u" "_s), u"100 ₽ / ед."_s);
    // The dialog opens with the price itself, which "Сохранить" then leaves as it was.
    EXPECT_EQ(table.ask(table.read({{u"purchase_price"_s, 99.999}})).price, u"99.999"_s);
    EXPECT_EQ(table.ask(table.read({{u"purchase_price"_s, 640}})).price, u"640"_s);
}

TEST(InstallationMaterialRows, followTheCatalogsOrderAndThenTheirNames)
{
    const auto material = [](const QString& name, int place) {
        return QJsonObject{{u"material"_s, QJsonObject{{u"name"_s, name}, {u"sort_order"_s, place}}}};
    };
    // By name alone Б would come before в, but its place 2 puts it last. The two at place 1 are
    // then ordered by name.
    const QJsonArray sent{material(u"Б"_s, 2), material(u"в"_s, 1), material(u"А"_s, 1)};
    QStringList names;
    for (const PriceRow& row : priceRowsOf(installationMaterialPriceTable(), {{u"rows"_s, sent}}))
        names << row.name;
    EXPECT_EQ(names, QStringList({u"А"_s, u"в"_s, u"Б"_s}));
}

TEST_F(InstallationMaterialPricesTest, aPriceIsSetToNothingAndTakenAway)
{
    TestWindow window(new FinanceScreen(member));
    click(window, u"Монтажные материалы"_s);
    ASSERT_TRUE(shows(window, u"price-"_s + foam));
    const qsizetype reads = service.requests("GET", path + u"coverage"_s).size();
    click(window, u"price-"_s + foam);
    type(window, u"Закупочная цена"_s, u"-1"_s);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Введите цену не меньше 0"_s));
    type(window, u"Закупочная цена"_s, u"0"_s);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"0 ₽ / баллон"_s));
    // The dialog has to be gone before the row behind it can be clicked again.
    ASSERT_TRUE(hides(window, u"Отмена"_s));
    click(window, u"price-"_s + foam);
    click(window, u"Очистить"_s);
    ASSERT_TRUE(shows(window, u"Закупочная цена очищена"_s));
    QList<QJsonValue> sent;
    for (const DemoRequest& request : service.requests("PATCH", pathOfPrice(foam)))
        sent << request.json()["purchase_price"_L1];
    // The refused -1 was never sent. Clearing sends an explicit null; a key left out would read as
    // undefined, which does not equal null.
    EXPECT_EQ(sent, QList<QJsonValue>({0, QJsonValue()}));
    EXPECT_EQ(service.requests("GET", path + u"coverage"_s).size(), reads + 2)
        << "a look before each write; the answers are the coverage";
}

TEST_F(InstallationMaterialPricesTest, aTypedMarkupStaysUntilItIsSaved)
{
    TestWindow window(new FinanceScreen(member));
    click(window, u"Монтажные материалы"_s);
    ASSERT_TRUE(shows(window, u"price-"_s + foam));
    for (const QString& wrong : {u"1000,01"_s, u"-5"_s, QString()}) {
        // All three inputs give the same notice, so one left from the round before would satisfy
        // the check.
        dismissNotices(window);
        type(window, u"Общая наценка"_s, wrong);
        click(window, u"Сохранить наценку"_s);
        EXPECT_TRUE(shows(window, u"Введите наценку от 0 до 1000%"_s));
    }
    type(window, u"Общая наценка"_s, u"15,5"_s);
    // The price is saved while 15,5 is still unsaved in its field. The 231 below, 200 plus 15.5%,
    // comes out only if the field kept it.
    click(window, u"price-"_s + foam);
    type(window, u"Закупочная цена"_s, u"200"_s);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"200 ₽ / баллон"_s)); // with an answer that carries the old markup
    // Refuses one request only: the second click gets through.
    service.answer("PUT", path + u"markup"_s, 409, QJsonObject{{u"detail"_s, u"Наценка закрыта"_s}});
    click(window, u"Сохранить наценку"_s);
    ASSERT_TRUE(shows(window, u"Наценка закрыта"_s));
    click(window, u"Сохранить наценку"_s);
    ASSERT_TRUE(shows(window, u"231 ₽ / баллон"_s));
    EXPECT_EQ(service.requests("PUT", path + u"markup"_s).constLast().json()["markup_percent"_L1], 15.5);
    EXPECT_TRUE(hides(window, u"Наценка закрыта"_s));

    type(window, u"Общая наценка"_s, u"20"_s);
    // The screen does not know of this change. The next click brings up both values, and the one
    // after it puts the user's own through: 200 plus 20% is 240, where 30% would give 260.
    finished(putInstallationMaterialsMarkup(member.api, demoMainProduction, 30)); // a colleague
    click(window, u"Сохранить наценку"_s);
    ASSERT_TRUE(shows(window, u"Общая наценка: 30, у вас 20"_s));
    click(window, u"Сохранить наценку"_s);
    EXPECT_TRUE(shows(window, u"240 ₽ / баллон"_s));
}

TEST_F(InstallationMaterialPricesTest, aNarrowPlaceShowsThemAsBlocks)
{
    TestWindow window(new FinanceScreen(member));
    click(window, u"Монтажные материалы"_s);
    ASSERT_TRUE(shows(window, u"price-"_s + foam));
    window.resize(700, 900);
    ASSERT_TRUE(shows(window, u"Указать цену"_s));
    click(window, u"price-"_s + foam);
    EXPECT_TRUE(shows(window, u"Очистить"_s));
}

TEST_F(InstallationMaterialPricesTest, ofCrossingAnswersNeitherHidesWhatTheOtherWrote)
{
    AnsweredDialogs notices;
    FinanceScreenState state(member.api, notices);
    finished(state.loadFinanceScreen());
    state.selectFinancePriceTab(FinancePriceTab::installationMaterials);
    ASSERT_TRUE(waitFor([&] { return !state.isLoadingCoverage(); }));
    // Returns a copy, since the list lives only inside the call. The id has to be among the rows.
    const auto rowOf = [&state](const QString& id) {
        const QList<PriceRow> rows = state.prices().rows();
        return *std::ranges::find(rows, id, &PriceRow::id);
    };
    // The hold must be in place before the save starts. Foam's request is sent first and answered
    // last: its answer must not bring back the tape's earlier price, and the tape's answer must
    // not undo the 1 saved for foam.
    const auto older = service.hold("PATCH", pathOfPrice(foam));
    const auto first = state.prices().savePrice(rowOf(foam), 1);
    ASSERT_TRUE(waitFor([&] { return older->hasArrived(); }));
    finished(state.prices().savePrice(rowOf(tape), 2));
    older->letGo();
    finished(first);
    ASSERT_TRUE(waitFor([&] { return state.prices().savingPrices().isEmpty(); }));
    EXPECT_EQ(rowOf(foam).price, 1);
    EXPECT_EQ(rowOf(tape).price, 2);
}

} // namespace installation_material_prices_test
