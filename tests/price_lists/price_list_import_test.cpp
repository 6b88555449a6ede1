#include "price_lists/price_list_import.h"

#include "demo/catalogs/price_lists.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

namespace price_list_import_test {

using namespace Qt::StringLiterals;
using enum ColumnRole;

TEST(PriceColumns, areGuessedFromTheirHeaders)
{
    struct Case {
        QStringList headers;
        PriceColumns assortment; // what is not named stays open
        QString articleOfPrices, priceOfPrices;
    };
    const QList<Case> cases{
        {{u"Код товара"_s, u"Цена"_s, u"Цена со скидкой"_s, u"Наименование"_s},
            {{article, u"Код товара"_s}, {price, u"Цена со скидкой"_s}, {name, u"Наименование"_s}}, u"Код товара"_s,
            u"Цена"_s},
        {{u"Article"_s, u"Price"_s}, {{article, u"Article"_s}, {price, u"Price"_s}}, u"Article"_s, u"Price"_s},
        {{u"Код товара"_s, u" АРТИКУЛ "_s, u"Стоимость"_s}, {{article, u" АРТИКУЛ "_s}, {price, u"Стоимость"_s}},
            u"Код товара"_s, u"Код товара"_s},
        {{u"Code"_s, u"Sum"_s}, {}, u"Code"_s, u"Code"_s},
        {{}, {}, {}, {}},
    };
    for (const Case& one : cases) {
        for (const ColumnRole role : {article, price, name})
            EXPECT_EQ(pickPriceColumns(one.headers).value(role), one.assortment.value(role));
        const PriceColumns ofPrices = autoMapPriceColumns(one.headers);
        EXPECT_EQ(ofPrices.value(article), one.articleOfPrices);
        EXPECT_EQ(ofPrices.value(price), one.priceOfPrices);
    }
}

const PickedFile smallList{.bytes = "Артикул; Цена \nF-70;310\nS-77;335\nQQ;1\n", .name = u"Прайс.csv"_s};
const QString imports = u"/api/finance/profile-price-imports/"_s;
const PriceListTarget profiles70{PriceListKind::profiles, demoMainProduction, u"system-70"_s};

class PriceImport : public testing::Test {
protected:
    void uploadAndCheck(const PriceListTarget& target)
    {
        priceList.setTarget(target);
        ASSERT_TRUE(finished(priceList.upload(smallList)));
        ASSERT_TRUE(finished(priceList.check()));
    }
    static PriceListTarget pricesOf(const PriceListTarget& target)
    {
        PriceListTarget prices = target;
        prices.use = ImportUse::prices;
        return prices;
    }
    QList<DemoRequest> sent(const QString& step) const
    {
        QList<DemoRequest> requests = service.requests("POST");
        requests.removeIf([&step](const DemoRequest& request) { return !request.path.endsWith(step); });
        return requests;
    }

    DemoService service;
    SignedInClient api{service, u"owner@rivton.test"_s};
    PriceListImport priceList{api};
};

TEST_F(PriceImport, namesColumnsAsTheFileHasThem)
{
    uploadAndCheck(profiles70);
    const QJsonObject checked = sent(u"/preview"_s).constLast().json();
    EXPECT_EQ(textOf(checked, u"price_column"), u" Цена "_s);
    EXPECT_FALSE(checked.contains("name_column"_L1));
    EXPECT_EQ(priceList.draft().selectedRowIds, (QStringList{u"row-2"_s, u"row-3"_s}));
}

TEST_F(PriceImport, tellsWhetherAPriceIsForAMetreOrForAStickOfWhichLength)
{
    struct Case {
        QString mode, length;
        double sent; // 0: refused
    };
    priceList.setTarget(profiles70);
    ASSERT_TRUE(finished(priceList.upload(smallList)));
    for (const Case& one : {Case{u"stick"_s, u"6,5"_s, 6.5}, Case{u"stick"_s, u"0"_s, 0}, Case{u"stick"_s, {}, 0},
             Case{u"stick"_s, u"-1"_s, 0}, Case{u"meter"_s, u"шесть"_s, 6}}) {
        service.forgetRequests();
        priceList.change([&one](PriceImportDraft& draft) {
            draft.unitMode = one.mode;
            draft.stickLength = one.length;
        });
        EXPECT_EQ(finished(priceList.check()), one.sent > 0);
        EXPECT_EQ(priceList.error(), one.sent > 0 ? QString() : u"Укажите длину хлыста больше нуля"_s);
        ASSERT_EQ(sent(u"/preview"_s).size(), one.sent > 0 ? 1 : 0);
        if (one.sent <= 0)
            continue;
        const QJsonObject asked = sent(u"/preview"_s)[0].json();
        EXPECT_EQ(numberOf(asked, u"stick_length_m"), one.sent);
        EXPECT_EQ(textOf(asked, u"unit_mode"), one.mode) << "a price per stick is not a price per metre";
    }
}

// The server writes what it was last asked to read: 1950 ₽ a metre, where 325 ₽ were shown.
TEST_F(PriceImport, nothingIsWrittenOtherThanItWasSeen)
{
    const std::function<void(PriceImportDraft&)> changes[] = {
        [](PriceImportDraft& draft) { draft.columns.insert(name, u" Цена "_s); },
        [](PriceImportDraft& draft) { draft.unitMode = draft.unitMode == "stick"_L1 ? u"meter"_s : u"stick"_s; },
        [](PriceImportDraft& draft) { draft.stickLength += u'5'; }};
    for (const PriceListTarget& target : {profiles70, pricesOf(profiles70)}) {
        for (const auto& change : changes) {
            uploadAndCheck(target);
            priceList.change(change);
            EXPECT_FALSE(priceList.draft().preview);
            EXPECT_FALSE(finished(priceList.write(u"apply"_s)));
        }
        priceList.change([](PriceImportDraft& draft) { draft.unitMode = u"meter"_s; });
        ASSERT_TRUE(finished(priceList.check()));
        service.answer("POST", imports + textOf(*priceList.draft().uploaded, u"import_id") + u"/preview"_s,
            DemoReply::failure(503, {}));
        EXPECT_FALSE(finished(priceList.check()));
        EXPECT_FALSE(finished(priceList.write(u"apply"_s)));
    }
    EXPECT_TRUE(sent(u"/apply"_s).isEmpty());
}

TEST_F(PriceImport, pricesAreAppliedInTheOrderOfTheTicks)
{
    uploadAndCheck(pricesOf(profiles70));
    priceList.change([](PriceImportDraft& draft) { draft.selectedRowIds = {u"row-3"_s, u"row-2"_s}; });
    ASSERT_TRUE(priceList.draft().preview);
    const QString importId = textOf(*priceList.draft().preview, u"import_id");
    service.answer("POST", imports + importId + u"/apply"_s, 200, QJsonObject{{u"applied_count"_s, 2}});
    EXPECT_TRUE(finished(priceList.write(u"apply"_s)));
    EXPECT_EQ(sent(u"/apply"_s)[0].json(), (QJsonObject{{u"row_ids"_s, QJsonArray{u"row-3"_s, u"row-2"_s}}}));
    EXPECT_EQ(integerOf(*priceList.draft().applied, u"applied_count"), 2);
    EXPECT_TRUE(priceList.draft().preview && priceList.draft().selectedRowIds.isEmpty());

    priceList.change([](PriceImportDraft& draft) { draft.unitMode = u"stick"_s; });
    EXPECT_FALSE(priceList.draft().applied) << "the other unit has changed no prices yet";
}

TEST_F(PriceImport, takesOneStepAtATime)
{
    uploadAndCheck(pricesOf(profiles70));
    const QString importId = textOf(*priceList.draft().preview, u"import_id");
    const auto held = service.hold("POST", imports + importId + u"/preview"_s);
    const Task<bool> check = priceList.check();
    EXPECT_FALSE(finished(priceList.write(u"apply"_s)));
    EXPECT_FALSE(finished(priceList.upload(smallList)));
    held->letGo();
    EXPECT_TRUE(finished(check));
    EXPECT_TRUE(sent(u"/apply"_s).isEmpty());
}

TEST_F(PriceImport, answersOfAnotherSystemAreDropped)
{
    priceList.setTarget(profiles70);
    const auto held = service.hold("POST", imports + u"upload"_s);
    const Task<bool> late = priceList.upload(smallList);
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    priceList.setTarget({PriceListKind::profiles, demoMainProduction, u"system-72"_s});
    EXPECT_FALSE(priceList.running());
    held->letGo();
    EXPECT_FALSE(finished(late));
    EXPECT_FALSE(priceList.draft().uploaded);
}

// The samples are as bad as real ones: everything that can be wrong with a row is in them.
TEST_F(PriceImport, readsListsOfThousandsOfRows)
{
    const auto lists = demoPriceLists(service.data<DemoCatalogs>());
    const PriceListTarget roto{PriceListKind::hardware, demoMainProduction, u"hardware-roto-nx-pvc-v1"_s};
    for (const auto& [target, list] : {std::pair(profiles70, lists[0]), std::pair(roto, lists[1])}) {
        priceList.setTarget(target);
        ASSERT_TRUE(finished(priceList.upload({list.bytes, list.fileName}))) << priceList.error().toStdString();
        ASSERT_TRUE(finished(priceList.check())) << priceList.error().toStdString();
        const QJsonObject counts = objectOf(*priceList.draft().preview, u"counts");
        for (const QString& kind : {u"matched"_s, u"duplicate"_s, u"unmatched"_s, u"invalid"_s})
            EXPECT_GT(integerOf(counts, kind), 0) << kind.toStdString();
        EXPECT_GT(previewRowsOf(*priceList.draft().preview).size(), 1000);
        EXPECT_EQ(priceList.draft().selectedRowIds.size(), integerOf(counts, u"matched"));
    }
}

} // namespace price_list_import_test
