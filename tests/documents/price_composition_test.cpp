#include "documents/files/document_files.h"
#include "documents/price_composition/price_composition_print_dialog.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/screen_driver.h"
#include "tests/support/signed_in_client.h"
#include "tests/support/test_window.h"
#include "ui/controls/button.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QTemporaryDir>

namespace price_composition_test {

using namespace Qt::StringLiterals;

namespace {

class NoOutlet : public DocumentOutlet {
public:
    Task<bool> deliver(DocumentAction /*action*/, DownloadedFile /*file*/) override { co_return true; }
};

class PriceCompositionTest : public testing::Test {
protected:
    // The first position has no price, or has changed since the offer.
    PriceCompositionPrintArgs argsFor(SampleOrder order, const QString& offerId = {})
    {
        const QString orderId = sampleOrderId(order);
        const DemoOrder* found = service.data<DemoOrders>().find(orderId);
        const QString itemId = textOf(found->items.first(), u"id");
        path = u"/api/orders/%1/items/%2/price-composition/"_s.arg(orderId, itemId);
        return {orderId, itemId, u"1"_s, offerId};
    }
    bool isReady(const PriceCompositionPrintState& state)
    {
        return waitFor([&] { return !state.isLoading() && !state.runningAction(); });
    }
    QList<QJsonObject> sent(const QString& operation)
    {
        QList<QJsonObject> bodies;
        for (const DemoRequest& request : service.requests("POST", path + operation))
            bodies << request.json();
        return bodies;
    }

    DemoService service;
    SignedInClient api{service};
    AnsweredDialogs notices;
    NoOutlet outlet;
    QString path;
};

} // namespace

TEST(PriceCompositionOptions, whatTheServerLeavesOutIsShownButForTheAudit)
{
    PriceCompositionOptions expected{.presetId = u"compact"_s};
    EXPECT_EQ(parsePriceCompositionOptions({}, u"compact"_s), expected);
    const QJsonObject json{{u"preset_id"_s, u"own"_s}, {u"show_header"_s, false}, {u"show_drawing"_s, u"false"_s},
        {u"show_audit"_s, true}, {u"included_group_keys"_s, QJsonArray{u"b"_s, u"a"_s}}};
    expected = {.presetId = u"own"_s, .showHeader = false, .showAudit = true, .includedGroupKeys = {u"b"_s, u"a"_s}};
    EXPECT_EQ(parsePriceCompositionOptions(json, {}), expected);
    EXPECT_EQ(parsePriceCompositionOptions(priceCompositionOptionsJson(expected), {}), expected);
}

TEST(PriceCompositionOptions, pricesAloneAreNoSection)
{
    QJsonObject json = priceCompositionOptionsJson({});
    for (auto part = json.begin(); part != json.end(); ++part)
        if (part->isBool() && !part.key().endsWith("prices"_L1))
            *part = false;
    PriceCompositionOptions options = parsePriceCompositionOptions(json, {});
    EXPECT_TRUE(options.showPurchasePrices && options.showSalePrices);
    EXPECT_FALSE(options.hasSection());
    options.showComments = true;
    EXPECT_TRUE(options.hasSection());
}

TEST_F(PriceCompositionTest, whatIsChosenIsWhatIsPrinted)
{
    PriceCompositionPrintState state(api, notices, outlet, argsFor(SampleOrder::changedSinceOffer, u"  "_s));
    ASSERT_TRUE(isReady(state));
    EXPECT_EQ(state.options().presetId, u"full"_s);
    EXPECT_TRUE(state.includesAllGroups());

    state.includeAllGroupsOrNone();
    EXPECT_EQ(state.options().includedGroupKeys, QStringList());
    EXPECT_EQ(state.options().presetId, u"custom"_s);
    state.includeGroup(state.dialogState().groupKeys().first(), true);
    state.includeAllGroupsOrNone();
    EXPECT_TRUE(state.includesAllGroups());
    state.applyPriceCompositionPreset(PriceCompositionPreset::compact);
    EXPECT_FALSE(state.options().showComponentLines);
    state.setPriceCompositionOption(&PriceCompositionOptions::showHeader, false);

    state.selectPriceCompositionSource(u"current"_s); // it is already
    EXPECT_FALSE(state.isLoading());
    const QString offer = priceCompositionSourceKey(state.dialogState().sourceOptions[1].offerId);
    state.selectPriceCompositionSource(offer);
    EXPECT_FALSE(state.canExportPriceComposition());
    ASSERT_TRUE(isReady(state));
    EXPECT_EQ(state.sourceKey(), offer);
    EXPECT_FALSE(state.options().showHeader);

    finished(state.runPriceCompositionAction(DocumentAction::save));
    EXPECT_EQ(notices.told, QStringList{u"PDF состава позиции сохранён"_s});
    const QList<QJsonObject> asked = sent(u"print-dialog-state"_s);
    ASSERT_EQ(asked.size(), 2);
    EXPECT_FALSE(asked.first().contains("offer_id"_L1));
    EXPECT_EQ(sent(u"export-pdf"_s), QList<QJsonObject>{asked.last()});
}

TEST_F(PriceCompositionTest, aSourceThatCannotBeReadIsAskedForAgain)
{
    const PriceCompositionPrintArgs args = argsFor(SampleOrder::changedSinceOffer);
    service.answer("POST", path + u"print-dialog-state"_s, DemoReply::failure(502, {}));
    service.answer("POST", path + u"print-dialog-state"_s, DemoReply::failure(422, u"Расчёт устарел"_s));
    PriceCompositionPrintState state(api, notices, outlet, args);
    for (const QString& text : {u"ошибка сервера (502)"_s, u"Расчёт устарел"_s, QString()}) {
        ASSERT_TRUE(isReady(state));
        EXPECT_EQ(state.loadError(), text);
        EXPECT_EQ(state.canExportPriceComposition(), text.isEmpty());
        if (!text.isEmpty())
            state.loadPriceCompositionDialogState();
    }
}

TEST_F(PriceCompositionTest, aRefusedSourceTakesThePlaceOfTheChoices)
{
    auto* page = new QWidget;
    TestWindow window(page, {1024, 700});
    showDialog(*page, new PriceCompositionPrintDialog(api, argsFor(SampleOrder::changedSinceOffer)));
    click(window, u"position-price-print-source"_s);
    service.answer("POST", path + u"print-dialog-state"_s, DemoReply::failure(404, u"КП не найдено"_s));
    press(window, Qt::Key_Down);
    press(window, Qt::Key_Return);
    EXPECT_TRUE(shows(window, u"КП не найдено"_s));
    EXPECT_FALSE(findShown(window, u"Источник цены"_s));
    EXPECT_FALSE(findShown(window, u"position-price-print-save"_s)->isEnabled());
    click(window, u"Повторить"_s);
    EXPECT_TRUE(shows(window, u"Источник цены"_s));
    EXPECT_EQ(sent(u"print-dialog-state"_s)[1], sent(u"print-dialog-state"_s)[2]);
}

TEST_F(PriceCompositionTest, mandatoryWarningsCannotBeHidden)
{
    auto* page = new QWidget;
    TestWindow window(page, {1024, 700});
    showDialog(*page, new PriceCompositionPrintDialog(api, argsFor(SampleOrder::missingPrices)));
    ASSERT_TRUE(shows(window, u"Расчёт не завершён"_s));
    EXPECT_TRUE(shows(window, u"Обязательные предупреждения скрыть нельзя"_s));
    EXPECT_FALSE(findShown(window, u"Предупреждения расчёта"_s)->isEnabled());
    EXPECT_TRUE(shows(window, u"1 строк · есть цена не задана"_s));

    EXPECT_FALSE(findShown(window, u"Свой набор"_s));
    click(window, u"Шапка документа"_s);
    EXPECT_TRUE(shows(window, u"Свой набор"_s));
    click(window, u"position-price-print-preset-full"_s);
    EXPECT_TRUE(hides(window, u"Свой набор"_s));
}

TEST_F(PriceCompositionTest, savesIntoTheMembersDocuments)
{
    const QTemporaryDir documents;
    const QString usual = std::exchange(documentsFolder(), documents.path());
    auto* page = new QWidget;
    TestWindow window(page, {1024, 700});
    const auto args = argsFor(SampleOrder::changedSinceOffer);
    showDialog(*page, new PriceCompositionPrintDialog(api, args));
    ASSERT_TRUE(waitFor([&] {
        const QWidget* save = findShown(window, u"position-price-print-save"_s);
        return save && save->isEnabled();
    }));

    service.answer("POST", path + u"export-pdf"_s, DemoReply::failure(500, u"Сервер перезагружается"_s));
    click(window, u"position-price-print-save"_s);
    EXPECT_TRUE(shows(window, u"Не удалось подготовить PDF: Сервер перезагружается"_s));
    click(window, u"position-price-print-save"_s);
    click(window, u"Готово"_s);
    EXPECT_TRUE(shows(window, u"PDF состава позиции сохранён"_s));
    EXPECT_EQ(QDir(documents.filePath(u"Rivton"_s)).entryList(QDir::Files).size(), 1);

    // It may be closed while the server still works: nothing comes after it.
    const auto held = service.hold("POST", path + u"export-pdf"_s);
    click(window, u"position-price-print-save"_s);
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    EXPECT_FALSE(findShown(window, u"position-price-print-print"_s)->isEnabled());
    clickAt(window, {10, 10});
    EXPECT_TRUE(hides(window, u"position-price-composition-dialog"_s));
    held->letGo();
    EXPECT_TRUE(waitFor([&] { return api.writesUnderWay() == 0; }));
    EXPECT_EQ(QDir(documents.filePath(u"Rivton"_s)).entryList(QDir::Files).size(), 1);
    documentsFolder() = usual;
}

} // namespace price_composition_test
