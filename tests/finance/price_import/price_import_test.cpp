/*
 * Follows a supplier's price list from the chosen file through upload, check and selection of rows
 * to the written prices. The screen tests go through the file dialog and the visible counts, while
 * the state tests call the same steps directly and compare the demo catalog before and after.
 * Upload has to come before the preview, and the preview before applying, because it supplies the
 * import id and the row ids. The last tests need no service: they turn prepared preview objects
 * into the texts of the tables.
 */
#include "finance/price_import/price_import_steps.h"

#include "demo/catalogs/prices.h"
#include "finance/finance_screen.h"
#include "finance/price_import/price_diagnosis.h"
#include "finance/price_import/price_preview_rows.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"
#include "tests/support/signed_in_client.h"
#include "tests/support/system_dialogs.h"

#include <gtest/gtest.h>

namespace price_import_test {

using namespace Qt::StringLiterals;

namespace {

// Everything that can be wrong with a list. F-70, M-84 and K-10 can be taken over.
const QByteArray badList = "Прайс-лист «Профильный склад»;;;\r\n;;;\r\n"
                           " Артикул ;Наименование;Цена, руб.;Цена со скидкой\r\n"
                           "Рамы;;;\r\n"
                           "F-70;Рама 70;\"1 250,00\";1100\r\n" // row 5
                           "F-70;Рама 70;1300;1200\r\n"
                           "S-77;Створка 77;по запросу;\r\n"
                           "F-70U;Рама усиленная;;900\r\n"
                           "T-72;Импост;0;\r\n"
                           ";Без артикула;100;\r\n"
                           "Отлив-150;Отлив 150 мм;80;\r\n"
                           "M-84;Импост 84;415,5;\r\n" // row 12
                           "K-10;Соединитель;20 р.;\r\n";

// Reads the prices by article straight from the demo catalog, not through the page, so it shows
// what is really stored and adds nothing to the recorded requests. A row without a price stays in
// the map, so a comparison of two maps also notices a price that appears.
QMap<QString, QJsonValue> pricesOf(const DemoService& service)
{
    const QJsonObject coverage = demoPriceCoverage(const_cast<DemoService&>(service).data<DemoCatalogs>(),
        PricedGoods::profiles, demoMainProduction, u"system-70"_s);
    QMap<QString, QJsonValue> prices;
    for (const QJsonObject& row : objectsOf(listOf(coverage, u"elements")))
        prices.insert(textOf(row, u"article"), firstOf(row, {"price_per_unit"_L1, "price_per_meter"_L1}));
    return prices;
}

QList<DemoRequest> appliesIn(const DemoService& service)
{
    QList<DemoRequest> requests = service.requests("POST");
    // The preview is a POST as well, so the path has to tell which requests write prices.
    requests.removeIf([](const DemoRequest& request) { return !request.path.endsWith("/apply"_L1); });
    return requests;
}

class PriceImportScreenTest : public testing::Test {
protected:
    // Writes the bytes to a real file and answers the file dialog with its path. The file has to
    // be closed first, or the page could read it before the buffered bytes are on disk.
    void pick(const QByteArray& bytes)
    {
        QFile file(folder.filePath(u"Прайс 70.csv"_s));
        ASSERT_TRUE(file.open(QFile::WriteOnly) && file.write(bytes));
        file.close();
        clickAtRest(u"Загрузить прайс"_s);
        answerFileDialog(file.fileName());
    }

    // The cards above it take a few passes to find their heights.
    void clickAtRest(const QString& button)
    {
        ASSERT_TRUE(shows(window, button));
        QPoint before;
        // std::exchange returns the place of the previous pass while storing the new one, so the
        // wait ends once two passes in a row find the button in the same spot.
        waitFor([&] {
            const QPoint place = findShown(window, button)->mapTo(&window, QPoint());
            return std::exchange(before, place) == place;
        });
        click(window, button);
    }

    QTemporaryDir folder;
    DemoService service;
    PageServices member{service, u"owner@rivton.test"_s};
    TestWindow window{new FinanceScreen(member), {1280, 2400}}; // high enough for all cards
};

class PriceImportStateTest : public testing::Test {
protected:
    // Brings the draft to the point where rows can be ticked and applied. Needs a loaded finance
    // screen, and checks that neither step left an error.
    void uploadAndCheck(const PickedFile& file)
    {
        finished(uploadPurchasePriceList(state, file));
        finished(previewPurchasePriceImport(state));
        ASSERT_EQ(state.errorText(), QString());
        ASSERT_TRUE(state.priceImport().draft().preview);
    }

    DemoService service;
    SignedInClient api{service, u"owner@rivton.test"_s};
    AnsweredDialogs notices;
    FinanceScreenState state{api, notices};
};

} // namespace

TEST_F(PriceImportScreenTest, leadsFromTheFileToThePrices)
{
    ASSERT_TRUE(shows(window, u"price-element-F-70"_s));
    // These bytes open a zip archive, which is how an xlsx workbook begins, so the file is refused
    // although its name ends in csv.
    pick("PK\x03\x04");
    ASSERT_TRUE(shows(window, u"Этот файл не читается. Сохраните прайс как CSV с точкой с запятой."_s));
    pick(badList);
    ASSERT_TRUE(shows(window, u"Прайс 70.csv"_s));
    // A readable file has to clear the message left by the one before it.
    EXPECT_TRUE(hides(window, u"Этот файл не читается. Сохраните прайс как CSV с точкой с запятой."_s));
    clickAtRest(u"Проверить совпадения"_s);
    // The nine goods rows add up: F-70, M-84 and K-10 match, the second F-70 is the duplicate, and
    // Отлив-150 is not in the catalog. The four errors are the price on request, the row with only
    // a discount price, the zero price and the row without an article. The title, the blank line,
    // the column names and the group heading count nowhere.
    for (const QString& count : {u"Совпало: 3"_s, u"Не найдено: 1"_s, u"Дубликаты: 1"_s, u"Ошибки: 4"_s,
             u"В прайсе есть 1 строк вне расчётного каталога"_s})
        EXPECT_TRUE(shows(window, count)) << count.toStdString();
    EXPECT_TRUE(findShown(window, u"Применить выбранные (3)"_s));
}

TEST_F(PriceImportStateTest, writesExactlyTheTickedPricesOnce)
{
    // Taken before anything happens and later changed by hand, so the last comparison also proves
    // that no other price was touched.
    QMap<QString, QJsonValue> prices = pricesOf(service);
    finished(state.loadFinanceScreen());
    uploadAndCheck({badList, u"Прайс.csv"_s});
    togglePreviewRowSelection(state.priceImport(), u"row-12"_s, false);
    EXPECT_EQ(pricesOf(service), prices) << "nothing is written yet";

    // Started but not awaited, so the second call comes while the first is still under way. It
    // must end without a request of its own.
    const Task<> applied = applyPurchasePriceImport(state);
    finished(applyPurchasePriceImport(state)); // a second press
    finished(applied);
    // "1 250,00" is read with its thousands space and decimal comma. The ordinary price counts,
    // not the discount price of 1100, and the first F-70 row wins over the later 1300.
    prices[u"F-70"_s] = 1250;
    prices[u"K-10"_s] = 20;
    EXPECT_EQ(pricesOf(service), prices);
    ASSERT_EQ(appliesIn(service).size(), 1);
    EXPECT_EQ(appliesIn(service)[0].json(), (QJsonObject{{u"row_ids"_s, QJsonArray{u"row-5"_s, u"row-13"_s}}}));
    EXPECT_EQ(notices.told, QStringList(u"Цены обновлены: 2"_s));
}

TEST_F(PriceImportStateTest, keepsTheLastLengthOfAStick)
{
    finished(state.loadFinanceScreen());
    finished(uploadPurchasePriceList(state, {badList, u"Прайс.csv"_s}));
    state.priceImport().change([](PriceImportDraft& draft) { draft.unitMode = u"stick"_s; });
    // Zero is a number and is therefore taken in. It is the preview that refuses it.
    setStickLength(state.priceImport(), u"0"_s);
    finished(previewPurchasePriceImport(state));
    EXPECT_EQ(state.errorText(), u"Укажите длину хлыста больше нуля"_s);
    // "6,5" replaces the zero. The empty text and the word that follow are no numbers, so they
    // leave 6.5 in place and the preview sends it.
    for (const QString& typed : {u"6,5"_s, QString(), u"шесть"_s})
        setStickLength(state.priceImport(), typed);
    finished(previewPurchasePriceImport(state));
    EXPECT_EQ(state.errorText(), QString());
    EXPECT_EQ(numberOf(service.requests("POST").constLast().json(), u"stick_length_m"), 6.5);
}

TEST_F(PriceImportStateTest, aLostAnswerShowsWhatBecameOfThePrices)
{
    finished(state.loadFinanceScreen());
    uploadAndCheck({badList, u"Прайс.csv"_s});
    // The path of the apply request contains the id that the preview gave, so the break can be
    // prepared no earlier than this.
    const QString importId = textOf(*state.priceImport().draft().preview, u"import_id");
    service.breakOff("POST", u"/api/finance/profile-price-imports/%1/apply"_s.arg(importId));
    finished(applyPurchasePriceImport(state));
    const QList<PriceRow> rows = state.prices().rows();
    const auto frame = std::ranges::find(rows, u"F-70"_s, &PriceRow::article);
    ASSERT_NE(frame, rows.end());
    // The prices were written although the answer was lost. The table shows 1250 because the page
    // has loaded it again.
    EXPECT_EQ(frame->price, 1250);
    EXPECT_EQ(state.errorOf(FinanceSource::priceImport),
        u"Цены могли примениться, проверьте их в таблице: нет соединения с сервером"_s);
    // Success is not announced when the outcome is unknown, and the request is not repeated, since
    // the first one may have worked.
    EXPECT_TRUE(notices.told.isEmpty());
    EXPECT_EQ(appliesIn(service).size(), 1);
}

// The server says beforehand what will still lack a price.
TEST_F(PriceImportStateTest, fillsWhatThePricesOfEachTabLack)
{
    struct Case {
        FinancePriceTab tab;
        QString list, key;
        QByteArray headers;
    };
    // The tabs differ in the list they read, in the field that identifies a row and in the column
    // names a price list uses for them.
    const Case cases[] = {{FinancePriceTab::glass, u"glass_types"_s, u"formula"_s, "Формула;Цена за м²"},
        {FinancePriceTab::hardware, u"articles"_s, u"article_code"_s, "Код;Цена"}};
    finished(state.loadFinanceScreen());
    for (const Case& one : cases) {
        SCOPED_TRACE(one.headers.toStdString());
        state.selectFinancePriceTab(one.tab);
        ASSERT_TRUE(waitFor([this] { return !state.isLoadingCoverage(); }));
        // Counted anew for each tab, before the import, as the number that has to fall by one.
        const int missing = integerOf(state.prices().coverage(), u"missing");
        const QList<QJsonObject> all = objectsOf(listOf(state.prices().coverage(), one.list)),
                                 unpriced = objectsOf(listOf(state.prices().coverage(), u"missing_"_s + one.list));
        const auto keyOf = [&one](const QJsonObject& row) { return textOf(row, one.key); };
        // Takes an unpriced row whose key occurs once in the whole list. With a shared key one
        // line of the file could match several rows, and the count would not fall by exactly one.
        const auto item = std::ranges::find_if(unpriced, // several suppliers may have the same
            [&](const QJsonObject& row) { return std::ranges::count(all, keyOf(row), keyOf) == 1; });
        ASSERT_NE(item, unpriced.end());
        // A list of one row: the column names, then the key with a price of 1250.5 written with a
        // space and a comma.
        uploadAndCheck({one.headers + '\n' + keyOf(*item).toUtf8() + ";1 250,50\n", u"Прайс.csv"_s});
        const QJsonObject diagnostics = objectOf(*state.priceImport().draft().preview, u"diagnostics");
        // The preview already counts the price as filled, before anything is applied. The coverage
        // loaded after applying has to agree with it.
        EXPECT_EQ(listOf(diagnostics, u"coverage_gaps").size(), missing - 1);
        finished(applyPurchasePriceImport(state));
        EXPECT_EQ(integerOf(state.prices().coverage(), u"missing"), missing - 1);
        EXPECT_EQ(notices.told.constLast(), u"Цены обновлены: 1"_s);
    }
}

TEST(PriceDiagnosis, showsFiftyRowsAndTellsOfTheOthers)
{
    QJsonArray rows;
    // Exactly fifty rows, the most that is shown, so nothing is said about others yet. The blank
    // raw key makes the normalized one stand in for it.
    for (int number = 1; number <= 50; ++number)
        rows.append(QJsonObject{{u"row_number"_s, number}, {u"raw_key"_s, u" "_s}, {u"normalized_key"_s, u"a-1"_s}});
    // Holds rows by reference, so a call sees what the array contains at that moment, including
    // the rows added or replaced below.
    const auto previewWith = [&rows](const QString& key) {
        return QJsonObject{{u"diagnostics"_s, QJsonObject{{key, rows}}}};
    };
    EXPECT_TRUE(unusedPriceRowsIn(previewWith(u"unused_price_rows"_s)).rest.isEmpty());
    // The 51st row falls outside the table, yet its recommendation, trimmed, is still given as the
    // advice.
    rows.append(QJsonObject{{u"recommendation"_s, u" Добавьте в каталог "_s}});
    const PriceDiagnosis unused = unusedPriceRowsIn(previewWith(u"unused_price_rows"_s));
    EXPECT_EQ(unused.rows.size(), 50);
    EXPECT_EQ(unused.rows[0], (QStringList{u"1"_s, u"a-1"_s, u"—"_s, u"Не найдено в каталоге"_s}));
    EXPECT_EQ(unused.advice, u"Добавьте в каталог"_s);
    EXPECT_TRUE(unused.rest.startsWith(u"Показаны первые 50 из 51. "));
    EXPECT_TRUE(coverageGapsIn(previewWith(u"unused_price_rows"_s)).rows.isEmpty());

    // A gap with name and group, one with the group alone, and an empty one for which every column
    // but the dash has a text of its own.
    rows = {QJsonObject{{u"name"_s, u"Рама"_s}, {u"group"_s, u"Рамы"_s}}, QJsonObject{{u"group"_s, u"Рамы"_s}},
        QJsonObject()};
    const PriceDiagnosis gaps = coverageGapsIn(previewWith(u"coverage_gaps"_s));
    EXPECT_EQ(gaps.rows[0][1], u"Рама · Рамы"_s);
    EXPECT_EQ(gaps.rows[1][1], u"Рамы"_s);
    EXPECT_EQ(gaps.rows[2], (QStringList{u"—"_s, u"Позиция каталога"_s, u"Нет пояснения"_s, u"Проверьте вручную"_s}));
}

TEST(PricePreview, readsFillingsAndTheirPolicy)
{
    const auto item = previewColumnsOf(PriceListKind::fillings).item;
    // The exact thickness is null here, so the rounded 24 is used.
    EXPECT_EQ(item({{u"glass_formula"_s, u"4-16-4"_s}, {u"glass_thickness_exact_mm"_s, QJsonValue()},
                  {u"glass_thickness_mm"_s, 24}}),
        u"4-16-4, 24 мм"_s);
    // With both given, the exact 24.5 wins over 24, and a missing formula leaves no comma behind.
    EXPECT_EQ(item({{u"glass_thickness_exact_mm"_s, 24.5}, {u"glass_thickness_mm"_s, 24}}), u"24.5 мм"_s);
    EXPECT_EQ(
        glassPricingPolicyTexts({}), (QStringList{u"мин. 0.4 м² за штуку"_s, u">2.5 м² +25%"_s, u">200 кг +30%"_s}));
    // The policy is merged over the defaults: the minimum area, given as "0,45", replaces 0.4,
    // while the two surcharges stay. The source is mentioned because a file name is present.
    EXPECT_EQ(glassPricingPolicyTexts({{u"pricing_policy"_s,
                  QJsonObject{{u"min_area_sqm"_s, u"0,45"_s}, {u"source_file_name"_s, u" R.xlsx "_s}}}}),
        (QStringList{u"мин. 0.45 м² за штуку"_s, u">2.5 м² +25%"_s, u">200 кг +30%"_s, u"источник: R.xlsx"_s}));
}

} // namespace price_import_test
