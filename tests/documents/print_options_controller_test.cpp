#include "documents/print_dialog/print_options_controller.h"

#include "core/text.h"
#include "documents/print_dialog/kept_offer.h"
#include "documents/print_dialog/offer_position_choice.h"
#include "documents/print_dialog/print_options_dialog.h"
#include "documents/print_dialog/print_requests.h"
#include "documents/print_dialog/print_sections.h"
#include "order_data/order_recalculation.h"
#include "order_data/order_record.h"
#include "order_data/order_requests.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/noted_outlet.h"
#include "tests/support/screen_driver.h"
#include "tests/support/signed_in_client.h"
#include "tests/support/test_window.h"
#include "ui/fields/number_field.h"

#include <gtest/gtest.h>
#include <QApplication>

namespace print_options_controller_test {

using namespace Qt::StringLiterals;

class PrintOptionsControllerTest : public testing::Test {
protected:
    PrintOptionsControllerTest()
    {
        PrintOptionsDialogController::stateDelay = std::chrono::milliseconds(20);
        OfferOperations::saveDelay = std::chrono::milliseconds(40);
    }

    // Looks at the offer of the order as it is now.
    void open(const QJsonObject& savedOptions = {}, bool mayPrice = true)
    {
        PrintOptionsDialogArgs args{.orderId = orderId, .family = DocumentFamily::financial, .mayPrice = mayPrice};
        args.take(finished(fetchOrderFull(api, orderId)));
        if (!savedOptions.isEmpty())
            args.savedOptions = savedOptions;
        controller.reset();
        document = std::make_unique<EditedDocument>(notices, args);
        controller = std::make_unique<PrintOptionsDialogController>(api, notices, outlet, *document);
        ASSERT_TRUE(waitFor([&] { return !controller->isLoading(); }));
    }
    qsizetype requests(const QByteArray& method, const QString& path) const
    {
        return service.requests(method, orderPath(orderId, path)).size();
    }

    // As a colleague keeps the offer meanwhile.
    void colleagueKeeps(const QString& footer, const QStringList& itemIds)
    {
        SignedInClient colleague(service, u"senior@rivton.test"_s);
        PrintOptions options = presetPrintOptionsFor(DocumentType::commercialProposal, u"selected_items"_s);
        options.footerText = footer;
        finished(putFinancialPrintOptions(colleague, orderId, printRequestBody({options, itemIds}, orderId),
            readRevision(finished(fetchOrderFull(colleague, orderId)))));
    }

    QString orderId = sampleOrderId(SampleOrder::everyConstruction);
    const QString statePath = u"/production-specification/print-dialog-state"_s;
    const QString optionsPath = u"/financial-print-options"_s;
    DemoService service;
    SignedInClient api{service};
    AnsweredDialogs notices;
    NotedOutlet outlet;
    std::unique_ptr<EditedDocument> document;
    std::unique_ptr<PrintOptionsDialogController> controller;
};

TEST_F(PrintOptionsControllerTest, quickEditsAskOnceAndAreThereTheNextTime)
{
    open();
    service.forgetRequests();
    for (bool PrintOptions::*part : {&PrintOptions::showHardware, &PrintOptions::showDrawing})
        document->setSectionOption(part, false);
    const QString first = document->allOrderItemIds().first();
    document->toggleOfferPosition(first, false);
    document->setFooterText(u"Доставка бесплатно\n"_s);
    EXPECT_TRUE(finished(controller->closePrintOptionsDialog()).mustReadOrder);
    ASSERT_TRUE(waitFor([&] { return requests("POST", statePath) > 0; }));
    EXPECT_EQ(requests("POST", statePath), 1);
    EXPECT_EQ(requests("PUT", optionsPath), 1);

    open();
    EXPECT_FALSE(document->options().showHardware);
    EXPECT_FALSE(document->isInOffer(first));
    EXPECT_EQ(document->selectedCount(), document->allOrderItemIds().size() - 1);
    EXPECT_EQ(document->options().footerText, u"Доставка бесплатно"_s);
}

TEST_F(PrintOptionsControllerTest, anAnswerToWhatHasChangedSinceIsDropped)
{
    open();
    const auto held = service.hold("POST", orderPath(orderId, statePath));
    document->setSectionOption(&PrintOptions::showHardware, false);
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    document->setSectionOption(&PrintOptions::showDrawing, false);
    document->setFooterText(u"Спасибо "_s);
    held->letGo();
    ASSERT_TRUE(waitFor([&] { return document->printState() && !document->printState()->options.showDrawing; }));
    EXPECT_FALSE(document->options().showDrawing);
    EXPECT_EQ(document->options().footerText, u"Спасибо "_s); // not cut under the typist
}

TEST_F(PrintOptionsControllerTest, savedOptionsThatNobodyCanReadDoNotStandInTheWay)
{
    for (const QJsonObject& saved : {QJsonObject{{u"options"_s, QJsonObject{{u"show_drawing"_s, 1}}}},
             QJsonObject{{u"options"_s, QJsonObject{}}, {u"scope"_s, u"selected_items"_s},
                 {u"selected_item_ids"_s, QJsonArray{u"gone"_s}}}}) {
        open({{u"commercial_proposal"_s, saved}});
        EXPECT_EQ(document->options().scope, u"order"_s);
        EXPECT_TRUE(controller->canRunActions());
    }
}

TEST_F(PrintOptionsControllerTest, aDocumentThatTheServerRefusesTellsWhyAndCanBeAskedForAgain)
{
    open();
    service.answer("POST", orderPath(orderId, statePath), DemoReply::failure(422, u"Нет стеклопакетов"_s));
    document->changeDocumentType(DocumentType::glassOrder);
    ASSERT_TRUE(waitFor([&] { return !controller->loadError().isEmpty(); }));
    EXPECT_FALSE(document->printState()); // that of the document before would hide the message
    finished(controller->loadPrintDialogState());
    EXPECT_TRUE(controller->canRunActions());
}

TEST_F(PrintOptionsControllerTest, anAssemblyIsLeftOutAsAWhole)
{
    orderId = sampleOrderId(SampleOrder::assemblies);
    open();
    const QList<QJsonObject> modules = objectsOf(listOf(document->args().assemblies.first(), u"modules"));
    document->toggleOfferPosition(moduleItemIdOf(modules.last()), false);
    EXPECT_FALSE(document->isInOffer(moduleItemIdOf(modules.first())));
    EXPECT_EQ(document->selectedCount(), document->allOrderItemIds().size() - modules.size());

    finished(controller->closePrintOptionsDialog());
    colleagueKeeps({}, {moduleItemIdOf(modules.first())}); // before the others joined it
    open();
    EXPECT_EQ(document->selectedCount(), modules.size());
}

TEST_F(PrintOptionsControllerTest, theLastPositionStaysInTheOffer)
{
    open();
    const QStringList ids = document->allOrderItemIds();
    for (const QString& id : ids)
        document->toggleOfferPosition(id, false);
    EXPECT_EQ(document->selectedCount(), 1);
    EXPECT_TRUE(document->isInOffer(ids.last()));
    EXPECT_EQ(notices.told, QStringList{u"В КП должна остаться хотя бы одна позиция."_s});
}

TEST_F(PrintOptionsControllerTest, aPositionIsTickedByItsNameAndByTheSpaceBar)
{
    open();
    auto* choice = new OfferPositionChoice(*document);
    choice->refresh(false);
    const TestWindow window(choice);
    const QString first = document->allOrderItemIds().first();
    click(window, textOf(document->args().items.first(), u"position_display_label"));
    EXPECT_FALSE(document->isInOffer(first));
    press(window, Qt::Key_Space);
    EXPECT_TRUE(document->isInOffer(first));
}

TEST_F(PrintOptionsControllerTest, anOfferIsIssuedAndPrinted)
{
    open();
    finished(controller->issueOfferFromPrintDialog(OfferTermsMode::orderTerms));
    EXPECT_TRUE(document->args().hasActiveOffer);
    EXPECT_EQ(notices.told, QStringList{u"КП v1 выдано (текущие условия)."_s});
    // Now it is known how far the price may go down.
    document->setCustomerDiscount(true);
    document->typeDiscountPercent(u"99"_s);
    const double most = customerDiscountMaxPercent(document->printState());
    EXPECT_GT(most, 0);
    EXPECT_EQ(document->discountText(), formatDiscountPercent(most));
    EXPECT_EQ(document->options().customerDiscountPercent, most);
    // The field never shows another discount than the one that is printed.
    for (const bool isOn : {false, true})
        document->setCustomerDiscount(isOn);
    EXPECT_EQ(document->discountText(), formatDiscountPercent(document->options().customerDiscountPercent));
    document->typeDiscountPercent(u"5"_s);
    finished(controller->runDocumentAction(DocumentAction::save));
    EXPECT_EQ(outlet.names.size(), 1);
    EXPECT_EQ(notices.told.last(),
        u"Коммерческое предложение v2 сохранён. Персональная скидка в нём: 5%. "
        "В заказ она войдёт с новой редакцией КП."_s);
    finished(controller->issueOfferFromPrintDialog(OfferTermsMode::orderTerms));
    finished(controller->runDocumentAction(DocumentAction::save));
    EXPECT_EQ(notices.told.last(), u"Коммерческое предложение v2 сохранён."_s);
    const DocumentDialogOutcome outcome = finished(controller->closePrintOptionsDialog());
    EXPECT_TRUE(outcome.offerIssued && outcome.mustReadOrder);
}

// The client would get windows that he no longer wants.
TEST_F(PrintOptionsControllerTest, anOfferThatIsOlderThanTheOrderSaysSo)
{
    orderId = sampleOrderId(SampleOrder::changedSinceOffer);
    open();
    const auto isTold = [this] {
        finished(controller->runDocumentAction(DocumentAction::save));
        return notices.told.last().contains(u"изменились после выдачи КП"_s);
    };
    EXPECT_TRUE(isTold());
    document->toggleOfferPosition(document->allOrderItemIds().first(), false);
    finished(controller->issueOfferFromPrintDialog(OfferTermsMode::orderTerms));
    EXPECT_FALSE(isTold());
    open(); // the next day
    EXPECT_FALSE(isTold());
    document->toggleOfferPosition(document->allOrderItemIds().first(), true); // comes from the order
    EXPECT_FALSE(isTold());
    document->changePrintScope(u"order"_s);
    EXPECT_TRUE(isTold());
}

// The page shows 296 870 ₽, the paper still says 356 813 ₽.
TEST_F(PrintOptionsControllerTest, anOfferWithOtherPricesThanThePageSaysSo)
{
    finished(postIssueCommercialOffer(api, orderId, {}, readRevision(finished(fetchOrderFull(api, orderId)))));
    const QJsonObject order = finished(fetchOrderFull(api, orderId));
    for (const double price : {numberOf(orderItemsOf(order).first(), u"unit_price"), 5000.0}) {
        const QJsonObject result{{u"item_id"_s, orderItemsOf(order).first().value("id"_L1)}, {u"unit_price"_s, price}};
        PrintOptionsDialogArgs args{.orderId = orderId, .family = DocumentFamily::financial};
        args.take(mergeRecalcIntoOrder(order, {{u"items"_s, QJsonArray{result}}}));
        EditedDocument shown(notices, args);
        PrintOptionsDialogController dialog(api, notices, outlet, shown);
        ASSERT_TRUE(waitFor([&] { return !dialog.isLoading(); }));
        finished(dialog.runDocumentAction(DocumentAction::save));
        EXPECT_EQ(notices.told.last().contains(u"цены изменились после выдачи КП"_s), price == 5000);
    }
}

// Say, since the order has got cheaper.
TEST_F(PrintOptionsControllerTest, aDiscountThatIsNoLongerPossibleIsLoweredAloud)
{
    open();
    finished(controller->issueOfferFromPrintDialog(OfferTermsMode::orderTerms));
    document->setCustomerDiscount(true);
    document->typeDiscountPercent(u"20"_s);
    finished(controller->closePrintOptionsDialog());
    const QJsonObject kept =
        objectOf(objectOf(finished(fetchOrderFull(api, orderId)), u"financial_print_options"), u"commercial_proposal");
    QJsonObject limited{{u"document_type"_s, u"commercial_proposal"_s}, {u"scope"_s, u"order"_s},
        {u"options"_s, objectOf(kept, u"options")}, {u"can_export_pdf"_s, true},
        {u"customer_discount_max_percent"_s, 7.5}, {u"customer_discount_limit_amount"_s, 1000}};
    for (const bool mayPrice : {false, true}) {
        service.answer("POST", orderPath(orderId, statePath), 200, limited);
        open({}, mayPrice);
        EXPECT_EQ(document->options().customerDiscountPercent, 7.5);
        EXPECT_EQ(
            notices.told.last(), u"Персональная скидка снижена с 20% до 7.5%. Максимум 7.5% / "_s + formatMoney(1000));
        document->setFooterText(u"Ждём вас!"_s);
        finished(controller->closePrintOptionsDialog());
        const QJsonObject stored = objectOf(finished(fetchOrderFull(api, orderId)), u"financial_print_options");
        // The order's page issues with it. Who only prints leaves it to the manager.
        EXPECT_EQ(keptOffer(stored, {}).options.customerDiscountPercent, mayPrice ? 7.5 : 20);
    }
}

TEST_F(PrintOptionsControllerTest, enterTakesTheDiscountAndLeavesItsField)
{
    open();
    finished(controller->issueOfferFromPrintDialog(OfferTermsMode::orderTerms));
    document->setCustomerDiscount(true);
    auto* sections = new PrintSections(*document);
    QObject::connect(document.get(), &State::changed, sections, &PrintSections::refresh);
    sections->refresh();
    const TestWindow window(sections);
    type(window, u"Процент"_s, u"2,5"_s);
    press(window, Qt::Key_Return);
    typeKeys(window, u"7"_s);
    EXPECT_EQ(document->options().customerDiscountPercent, 2.5);
}

TEST_F(PrintOptionsControllerTest, nothingGoesOutWithoutTheDiscountThatWasMeant)
{
    PrintOptionsDialogArgs args{.orderId = orderId, .family = DocumentFamily::financial};
    finished(postIssueCommercialOffer(api, orderId, {}, readRevision(finished(fetchOrderFull(api, orderId)))));
    args.take(finished(fetchOrderFull(api, orderId)));
    auto* screen = new QWidget;
    const TestWindow window(screen);
    showDialog(*screen, new PrintOptionsDialog(api, args));
    ASSERT_TRUE(shows(window, u"Персональная скидка клиента"_s));
    click(window, u"Персональная скидка клиента"_s);
    for (const auto& [typed, problem] :
        {std::pair{u"1,,5"_s, u"Укажите число"_s}, {u"-1,5"_s, u"Укажите число от 0"_s}}) {
        type(window, u"Процент"_s, typed);
        click(window, u"Эскиз изделия"_s); // the server's answer to this leaves the field alone
        service.forgetRequests();
        ASSERT_TRUE(waitFor([&] { return requests("POST", statePath) > 0 && requests("PUT", optionsPath) > 0; }));
        for (const QString& button : {u"Предпросмотр"_s, u"Печать"_s, u"Сохранить PDF"_s, u"Создать редакцию КП"_s}) {
            ASSERT_TRUE(waitFor([&] { return findShown(window, button)->isEnabled(); }));
            click(window, button);
            EXPECT_TRUE(shows(window, problem)) << qPrintable(button);
            EXPECT_TRUE(window.findChild<NumberField*>()->isAncestorOf(QApplication::focusWidget()))
                << qPrintable(button);
        }
        EXPECT_EQ(requests("POST", u"/production-specification/export-pdf"_s), 0);
        EXPECT_EQ(requests("POST", u"/commercial-offers/issue"_s), 0);
    }
    type(window, u"Процент"_s, u"1,5"_s);
    click(window, u"Создать редакцию КП"_s);
    click(window, u"Всё равно выдать"_s); // one of its positions can't be made
    click(window, u"Рассчитать по текущему ценообразованию"_s);
    ASSERT_TRUE(waitFor([&] { return requests("POST", u"/commercial-offers/issue"_s) == 1; }));
    const QJsonObject sent = service.requests("POST", orderPath(orderId, u"/commercial-offers/issue"_s)).last().json();
    EXPECT_EQ(objectOf(sent, u"print_options").value("customer_discount_percent"_L1), 1.5);
}

// "2," before "2,5" becomes no "2" under the typist, which would make 25 of it.
TEST_F(PrintOptionsControllerTest, anAnswerLeavesAHalfTypedDiscountAlone)
{
    open();
    finished(controller->issueOfferFromPrintDialog(OfferTermsMode::orderTerms));
    document->setCustomerDiscount(true);
    for (const QString& typed : {u"2,"_s, u"2.0"_s, QString(), u"1,,5"_s}) {
        document->setSectionOption(&PrintOptions::showHardware, !document->options().showHardware);
        service.forgetRequests();
        document->typeDiscountPercent(typed);
        ASSERT_TRUE(waitFor([&] { return requests("POST", statePath) > 0; }));
        finished(controller->loadPrintDialogState());
        EXPECT_EQ(document->discountText(), typed);
    }
}

TEST_F(PrintOptionsControllerTest, aDiscountThatNobodyCanReadChangesNone)
{
    open();
    finished(controller->issueOfferFromPrintDialog(OfferTermsMode::orderTerms));
    document->setCustomerDiscount(true);
    document->typeDiscountPercent(u"2,5"_s);
    finished(controller->closePrintOptionsDialog());
    for (const auto& [typed, kept] : {std::pair{u"1,,5"_s, 2.5}, {u"-3"_s, 2.5}, {u"1,5"_s, 1.5}, {QString(), 0.0}}) {
        open();
        document->typeDiscountPercent(typed);
        finished(controller->closePrintOptionsDialog());
        open();
        EXPECT_EQ(document->options().customerDiscountPercent, kept) << qPrintable(typed);
    }
}

TEST_F(PrintOptionsControllerTest, aDocumentThatComesWithoutItsSketchSaysSo)
{
    open();
    const QString note = u" Эскиз изделия пока не входит в PDF V1."_s;
    for (const auto& [type, told] :
        {std::pair{DocumentType::productionSpecification, u"Производственная спецификация сохранён."_s + note},
            std::pair{DocumentType::assemblySpecification, u"Сборочная спецификация сохранён."_s + note},
            std::pair{DocumentType::sprossLayout, u"Бланк раскладки шпросов сохранён."_s + note},
            std::pair{DocumentType::glassOrder, u"Бланк стеклопакетов сохранён."_s}}) {
        document->changeDocumentType(type);
        ASSERT_TRUE(waitFor([&] { return controller->canRunActions(); }));
        finished(controller->runDocumentAction(DocumentAction::save));
        EXPECT_EQ(notices.told.last(), told);
    }
}

TEST_F(PrintOptionsControllerTest, anOfferWhoseAnswerWasLostIsFoundAndNotIssuedTwice)
{
    open();
    service.breakOff("POST", orderPath(orderId, u"/commercial-offers/issue"_s));
    service.answer("GET", orderPath(orderId, u"/full"_s), 502, {});
    finished(controller->issueOfferFromPrintDialog(OfferTermsMode::orderTerms));
    EXPECT_EQ(notices.told.last(), u"Не удалось выдать КП: нет соединения с сервером"_s);
    finished(controller->issueOfferFromPrintDialog(OfferTermsMode::orderTerms));
    EXPECT_EQ(notices.told.last(), u"КП v1 выдано."_s);
    EXPECT_EQ(service.data<DemoOrders>().find(orderId)->offers.size(), 1);
    EXPECT_TRUE(document->args().hasActiveOffer);
    finished(controller->issueOfferFromPrintDialog(OfferTermsMode::orderTerms)); // this time he wants another one
    EXPECT_EQ(service.data<DemoOrders>().find(orderId)->offers.size(), 2);
    EXPECT_TRUE(finished(controller->closePrintOptionsDialog()).offerIssued);
}

// What arrived late carries the old text: the new one makes another version.
TEST_F(PrintOptionsControllerTest, whatWasChangedAfterALostAnswerIsInTheOffer)
{
    open();
    service.breakOff("POST", orderPath(orderId, u"/commercial-offers/issue"_s));
    for (int look = 0; look < 2; ++look)
        service.answer("GET", orderPath(orderId, u"/full"_s), 502, {});
    finished(controller->issueOfferFromPrintDialog(OfferTermsMode::orderTerms));
    ASSERT_EQ(notices.told.last(), u"Не удалось выдать КП: нет соединения с сервером"_s);
    document->setFooterText(u"Доставка бесплатно"_s);
    finished(controller->issueOfferFromPrintDialog(OfferTermsMode::orderTerms));
    EXPECT_EQ(notices.told.last(), u"КП v2 выдано (текущие условия)."_s);
    EXPECT_EQ(service.data<DemoOrders>().find(orderId)->offers.last().footerText, u"Доставка бесплатно"_s);
}

TEST_F(PrintOptionsControllerTest, aColleaguesOfferStaysUnderWhatTheMemberChanges)
{
    open();
    const QStringList chosen = document->allOrderItemIds().first(1);
    colleagueKeeps(u"Предоплата 50%"_s, chosen);
    document->setSectionOption(&PrintOptions::showHardware, false);
    finished(controller->closePrintOptionsDialog());
    EXPECT_EQ(controller->colleaguesText(), QString());
    open();
    EXPECT_FALSE(document->options().showHardware);
    EXPECT_EQ(document->options().footerText, u"Предоплата 50%"_s);
    EXPECT_EQ(document->selectedCount(), 1);

    colleagueKeeps(u"Предоплата 70%"_s, chosen);
    document->setFooterText(u"Доставка бесплатно"_s);
    finished(controller->closePrintOptionsDialog());
    EXPECT_EQ(controller->colleaguesText(), u"Текст в конце КП: Предоплата 70%, у вас Доставка бесплатно"_s)
        << "and the dialog stays open";
    const auto kept = [this] {
        const QJsonObject all = objectOf(finished(fetchOrderFull(api, orderId)), u"financial_print_options");
        return textOf(objectOf(objectOf(all, u"commercial_proposal"), u"options"), u"footer_text");
    };
    EXPECT_EQ(kept(), u"Предоплата 70%"_s);
    finished(controller->closePrintOptionsDialog());
    EXPECT_EQ(controller->colleaguesText(), QString());
    EXPECT_EQ(kept(), u"Доставка бесплатно"_s);
}

// The next dialog would show the old text, and blame a colleague for the new one.
TEST_F(PrintOptionsControllerTest, optionsThatArePerhapsKeptAreReadByThePage)
{
    open();
    service.breakOff("PUT", orderPath(orderId, optionsPath));
    document->setFooterText(u"Доставка бесплатно"_s);
    EXPECT_TRUE(finished(controller->closePrintOptionsDialog()).mustReadOrder);
}

// The member would look for a colleague who has changed nothing.
TEST_F(PrintOptionsControllerTest, optionsWhoseAnswerWasLostHoldNoOfferBack)
{
    open();
    service.breakOff("PUT", orderPath(orderId, optionsPath));
    document->setFooterText(u"Доставка бесплатно"_s);
    ASSERT_TRUE(waitFor([&] { return requests("PUT", optionsPath) == 1; }));
    document->setFooterText(u"Доставка и подъём бесплатно"_s);
    finished(controller->issueOfferFromPrintDialog(OfferTermsMode::orderTerms));
    EXPECT_EQ(notices.told, QStringList{u"КП v1 выдано (текущие условия)."_s});
    EXPECT_EQ(service.data<DemoOrders>().find(orderId)->offers.last().footerText, u"Доставка и подъём бесплатно"_s);
}

// On a slow server the member waits no longer: what he typed is kept all the same.
TEST_F(PrintOptionsControllerTest, optionsAreKeptAfterTheDialogWhenAnEarlierWriteIsLookedForFirst)
{
    open();
    service.forgetRequests();
    service.answer("PUT", orderPath(orderId, optionsPath), 502, {});
    document->setFooterText(u"Доставка"_s);
    ASSERT_TRUE(waitFor([&] { return requests("GET", u"/full"_s) == 1; }));
    const auto look = service.hold("GET", orderPath(orderId, u"/full"_s));
    document->setFooterText(u"Доставка бесплатно"_s);
    ASSERT_TRUE(waitFor([&] { return look->hasArrived(); }));
    controller.reset();
    look->letGo();
    EXPECT_TRUE(waitFor([&] { return requests("PUT", optionsPath) == 2; }));
}

// He typed a word and took it back, and neither reached the order. Its options are the same, its positions are not.
TEST_F(PrintOptionsControllerTest, aColleaguesChangeIsNotTakenForOptionsThatTheOrderHadBefore)
{
    open();
    service.forgetRequests();
    service.answer("PUT", orderPath(orderId, optionsPath), 502, {});
    service.answer("GET", orderPath(orderId, u"/full"_s), 502, {});
    document->setFooterText(u"Доставка"_s);
    document->setFooterText({});
    ASSERT_TRUE(waitFor([&] { return requests("GET", u"/full"_s) == 1; }));
    SignedInClient colleague(service, u"senior@rivton.test"_s);
    finished(colleague.write("DELETE", orderPath(orderId, u"/items/"_s + document->allOrderItemIds().last()),
        {orderId, readRevision(finished(fetchOrderFull(colleague, orderId)))}));
    finished(controller->issueOfferFromPrintDialog(OfferTermsMode::orderTerms));
    EXPECT_TRUE(service.data<DemoOrders>().find(orderId)->offers.isEmpty());
}

// Somebody has switched the discount on and typed none: the answer changes nothing in its field.
TEST_F(PrintOptionsControllerTest, whatTheServerSaysIsShownBesideADiscountToo)
{
    open();
    finished(controller->issueOfferFromPrintDialog(OfferTermsMode::orderTerms));
    document->setCustomerDiscount(true);
    finished(controller->closePrintOptionsDialog());
    PrintOptionsDialogArgs args{.orderId = orderId, .family = DocumentFamily::financial};
    args.take(finished(fetchOrderFull(api, orderId)));
    auto* screen = new QWidget;
    const TestWindow window(screen);
    showDialog(*screen, new PrintOptionsDialog(api, args));
    EXPECT_TRUE(shows(window, u"Персональная скидка клиента"_s));
}

TEST_F(PrintOptionsControllerTest, whoMayNotPriceOrdersPrintsOffersOnly)
{
    open();
    finished(controller->issueOfferFromPrintDialog(OfferTermsMode::orderTerms));
    open({}, false);
    EXPECT_TRUE(controller->canRunActions());
    EXPECT_FALSE(controller->canIssueOffer());
    document->setCustomerDiscount(true);
    document->typeDiscountPercent(u"30"_s);
    EXPECT_FALSE(document->options().hasCustomerDiscount);
}

TEST_F(PrintOptionsControllerTest, aDocumentThatHangsHoldsNobody)
{
    const QJsonObject order = finished(fetchOrderFull(api, orderId));
    PrintOptionsDialogArgs args{.orderId = orderId, .family = DocumentFamily::financial};
    args.take(order);
    auto* screen = new QWidget;
    const TestWindow window(screen);
    auto* dialog = new PrintOptionsDialog(api, args);
    dialog->patience = std::chrono::milliseconds(50);
    const auto answer = dialog->answer();
    showDialog(*screen, dialog);
    const auto held = service.hold("POST", orderPath(orderId, u"/production-specification/export-pdf"_s));
    ASSERT_TRUE(waitFor([&] { return findShown(window, u"Сохранить PDF"_s)->isEnabled(); }));
    click(window, u"Сохранить PDF"_s);
    ASSERT_TRUE(shows(window, u"Это занимает больше времени, чем обычно"_s));
    press(window, Qt::Key_Escape);
    EXPECT_TRUE(waitFor([&] { return answer.isFinished(); }));
}

TEST_F(PrintOptionsControllerTest, theButtonOfAFailedDocumentCanBePressedAgainAtOnce)
{
    PrintOptionsDialogArgs args{.orderId = orderId, .family = DocumentFamily::financial};
    args.take(finished(fetchOrderFull(api, orderId)));
    auto* screen = new QWidget;
    const TestWindow window(screen);
    showDialog(*screen, new PrintOptionsDialog(api, args));
    const QString path = orderPath(orderId, u"/production-specification/export-pdf"_s);
    for (int i = 0; i < 2; ++i)
        service.answer("POST", path, DemoReply::failure(422, u"Нет шаблона"_s));
    ASSERT_TRUE(waitFor([&] { return findShown(window, u"Сохранить PDF"_s)->isEnabled(); }));
    click(window, u"Сохранить PDF"_s);
    ASSERT_TRUE(shows(window, u"Нет шаблона"_s));
    ASSERT_TRUE(shows(window, u"Сохранить PDF"_s));
    press(window, Qt::Key_Space);
    EXPECT_TRUE(waitFor([&] { return service.requests("POST", path).size() == 2; }));
}

// He is told before an offer goes out that he has not seen, and what he typed stays.
TEST_F(PrintOptionsControllerTest, aColleagueWhoDeletesAPositionStopsOneOfferOnly)
{
    for (const bool hasTyped : {false, true}) {
        open();
        const QStringList before = document->allOrderItemIds();
        SignedInClient colleague(service, u"senior@rivton.test"_s);
        const std::optional<int> revision = readRevision(finished(fetchOrderFull(colleague, orderId)));
        finished(colleague.write("DELETE", orderPath(orderId, u"/items/"_s + before.last()), {orderId, revision}));
        if (hasTyped)
            document->setFooterText(u"Доставка бесплатно"_s);
        finished(controller->issueOfferFromPrintDialog(OfferTermsMode::orderTerms));
        EXPECT_EQ(notices.told.last(),
            u"Не удалось выдать КП: заказ уже изменён в другом окне или другим сотрудником. Проверьте состав КП и повторите."_s);
        EXPECT_EQ(document->allOrderItemIds(), before.first(before.size() - 1));
        finished(controller->issueOfferFromPrintDialog(OfferTermsMode::orderTerms));
        EXPECT_TRUE(notices.told.last().startsWith(u"КП v"_s)) << qPrintable(notices.told.last());
    }
    EXPECT_EQ(service.data<DemoOrders>().find(orderId)->offers.last().footerText, u"Доставка бесплатно"_s);
}

} // namespace print_options_controller_test
