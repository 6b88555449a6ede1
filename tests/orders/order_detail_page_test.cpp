#include "orders/page/order_detail_page.h"

#include "core/text.h"
#include "demo/orders/orders.h"
#include "documents/print_dialog/kept_offer.h"
#include "order_data/offer_issue.h"
#include "order_data/order_item_requests.h"
#include "order_data/order_recalculation.h"
#include "order_data/order_requests.h"
#include "orders/page/glazing_bar_entry.h"
#include "orders/page/order_page_area.h"
#include "orders/positions/positions_section.h"
#include "orders/prices/order_totals_bar.h"
#include "orders/prices/position_price.h"
#include "orders/prices/position_price_dialogs.h"
#include "pricing/pricing_terms_requests.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/opened_files.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"
#include "tests/support/signed_in_client.h"
#include "ui/dialogs/toast.h"

#include <gtest/gtest.h>
#include <QApplication>
#include <QClipboard>
#include <QScrollBar>
#include <QTest>

namespace order_detail_page_test {

using namespace Qt::StringLiterals;

namespace {

// Somebody looks at an order.
struct OpenPage {
    OpenPage(DemoService& service, SampleOrder order, const QString& email = u"manager@rivton.test"_s,
        QSize size = {1280, 800})
        : orderId(sampleOrderId(order)), member(service, email), page(new OrderDetailPage(member, orderId)),
          window(page, size)
    {
    }

    QString orderId;
    PageServices member;
    OrderDetailPage* page;
    TestWindow window;
};

} // namespace

TEST(OrderDetailPage, showsEachMemberWhatHeMayDo)
{
    const struct {
        QString email;
        SampleOrder order;
        QStringList shown;
        QStringList hidden;
    } cases[] = {
        {u"manager@rivton.test"_s, SampleOrder::everyConstruction, {u"Рассчитать"_s, u"Выдать КП"_s, u"Документы"_s},
            {u"order-reassign-button"_s, u"order-read-only-banner"_s, u"Восстановить из архива"_s}},
        {u"owner@rivton.test"_s, SampleOrder::everyConstruction, {u"Рассчитать"_s, u"order-reassign-button"_s}, {}},
        {u"manager@rivton.test"_s, SampleOrder::ofColleague, {u"Заказ Сергей Ильин · только просмотр"_s},
            {u"Рассчитать"_s, u"Выдать КП"_s}},
        {u"manager@rivton.test"_s, SampleOrder::archived, {u"Восстановить из архива"_s}, {u"Выдать КП"_s}},
    };
    for (const auto& [email, order, shown, hidden] : cases) {
        DemoService service;
        OpenPage open(service, order, email);
        for (const QString& text : shown)
            EXPECT_TRUE(shows(open.window, text)) << qPrintable(text);
        for (const QString& text : hidden)
            EXPECT_FALSE(findShown(open.window, text)) << qPrintable(text);
    }
}

TEST(OrderDetailPage, showsTheClientBeforeTheServerAnswers)
{
    DemoService service;
    PageServices member(service);
    const QString id = sampleOrderId(SampleOrder::everyConstruction);
    const auto held = service.hold("GET", orderPath(id, u"/full"_s));
    const QJsonObject summary{{u"id"_s, id}, {u"order_number_display"_s, u"№ 77"_s},
        {u"client"_s, QJsonObject{{u"name"_s, u"Ольга Крылова"_s}}}};
    TestWindow window(new OrderDetailPage(member, id, OrderRouteSeed{id, summary}));
    EXPECT_TRUE(shows(window, u"Ольга Крылова"_s));
    EXPECT_TRUE(shows(window, u"№ 77"_s));
    EXPECT_TRUE(shows(window, u"Загружаем позиции заказа…"_s));
    held->letGo();
    EXPECT_TRUE(shows(window, u"Документы"_s));
}

TEST(OrderDetailPage, aNarrowWindowShowsTheDetailsOnDemand)
{
    DemoService service;
    OpenPage open(service, SampleOrder::changedSinceOffer, u"manager@rivton.test"_s, {700, 900});
    EXPECT_TRUE(shows(open.window, u"Позиция 1 "_s));
    EXPECT_FALSE(findShown(open.window, u"Коммерция"_s));
    click(open.window, u"Показать детали"_s);
    EXPECT_TRUE(shows(open.window, u"КП v2: есть изменения"_s));
    for (const QWidget* window : QApplication::topLevelWidgets()) // a part without a place would be one
        EXPECT_TRUE(window == &open.window || !window->isVisible()) << window->metaObject()->className();
}

TEST(OrderDetailPage, aFailedLoadCanBeRepeated)
{
    DemoService service;
    service.answer("GET", orderPath(sampleOrderId(SampleOrder::empty), u"/full"_s),
        DemoReply::failure(500, u"Сервер перезагружается"_s));
    OpenPage open(service, SampleOrder::empty);
    EXPECT_TRUE(shows(open.window, u"Сервер перезагружается"_s));
    click(open.window, u"Повторить"_s);
    EXPECT_TRUE(shows(open.window, u"Документы"_s));
    EXPECT_TRUE(hides(open.window, u"Сервер перезагружается"_s));
}

TEST(OrderDetailPage, tellsWhatAPriceIsMadeOf)
{
    const struct {
        SampleOrder order;
        QString dialog;
        QString request;
    } cases[] = {
        {SampleOrder::everyConstruction, u"Наценка по группам (Розница)"_s, u"/recalculate"_s},
        {SampleOrder::assemblies, u"Состав цены сборной позиции 1"_s, u"/recalculate"_s},
        // Whoever may only read asks in a way that writes nothing.
        {SampleOrder::ofColleague, u"Наценка по группам (Розница)"_s, u"/recalculate/preview"_s},
    };
    for (const auto& [order, dialog, request] : cases) {
        DemoService service;
        OpenPage open(service, order);
        ASSERT_TRUE(shows(open.window, u"position-price-composition"_s));
        click(open.window, u"position-price-composition"_s);
        EXPECT_TRUE(shows(open.window, dialog)) << qPrintable(dialog);
        EXPECT_EQ(service.requests("POST", orderPath(open.orderId, request)).size(), 1);
        click(open.window, u"Показать состав группы"_s);
        EXPECT_TRUE(shows(open.window, u"Состав цены: "_s));
        press(open.window, Qt::Key_Escape);
        EXPECT_TRUE(hides(open.window, u"Состав цены: "_s));
        press(open.window, Qt::Key_Return); // on its row
        EXPECT_TRUE(shows(open.window, u"Состав цены: "_s));
    }
}

TEST(OrderDetailPage, whoeverIsNotToldWhatAPriceIsMadeOfKeepsThePricesOfTheOffer)
{
    for (const QString& email : {u"measurer@rivton.test"_s, u"warehouse@rivton.test"_s}) {
        DemoService service;
        OpenPage open(service, SampleOrder::changedSinceOffer, email);
        AnsweredDialogs dialogs;
        OrderPageState state(open.member.api, open.member.navigation, dialogs, dialogs, open.orderId);
        finished(state.reloadOrderDetail());
        const QJsonObject before = state.order();
        finished(showItemPriceBreakdown(state, *open.page, textOf(orderItemsOf(before).first(), u"id")));
        EXPECT_EQ(dialogs.told, QStringList{u"Расшифровка цены пока недоступна"_s});
        EXPECT_EQ(state.order(), before);
        EXPECT_TRUE(state.lastRecalcResults().isEmpty());
    }
}

// Another member's page would have to be loaded anew, for nothing.
TEST(OrderDetailPage, aLookAtAPriceThatIsKnownWritesNothing)
{
    DemoService service;
    SignedInClient reader(service);
    const QString id = sampleOrderId(SampleOrder::everyConstruction);
    QJsonObject order = finished(fetchOrderFull(reader, id));
    const QJsonObject calculated = finished(postRecalculatePreview(reader, id));
    QJsonArray items;
    for (const QJsonValue& item : listOf(calculated, u"items")) {
        QJsonObject position = *findMapById(order.value("items"_L1), textOf(item["item_id"_L1]));
        position.insert("breakdown"_L1, item["breakdown"_L1]);
        items.append(position);
    }
    order.insert("items"_L1, items);
    service.answer("GET", orderPath(id, u"/full"_s), 200, order);
    service.forgetRequests();
    OpenPage open(service, SampleOrder::everyConstruction);
    click(open.window, u"position-price-composition"_s);
    EXPECT_TRUE(shows(open.window, u"Показать состав группы"_s));
    EXPECT_TRUE(service.requests("POST", orderPath(id, u"/recalculate"_s)).isEmpty());
}

// The answer to the first question was given for an order without an offer.
TEST(OrderDetailPage, anOfferThatAColleagueIssuedMeanwhileIsAskedAbout)
{
    DemoService service;
    OpenPage open(service, SampleOrder::everyConstruction);
    click(open.window, u"Выдать КП"_s);
    click(open.window, u"Всё равно выдать"_s);
    type(open.window, u"Дополнительный текст"_s, u"Ждём вас!"_s);
    SignedInClient colleague(service, u"owner@rivton.test"_s);
    finished(fetchOrder(colleague, open.orderId));
    finished(postIssueCommercialOffer(colleague, open.orderId, {.termsMode = OfferTermsMode::orderTerms}, {}));
    click(open.window, u"Продолжить"_s);
    click(open.window, u"Загрузить заново"_s);
    ASSERT_TRUE(waitFor([&] { return findShown(open.window, u"Продолжить"_s)->isEnabled(); }));
    click(open.window, u"Продолжить"_s);
    EXPECT_TRUE(shows(open.window, u"Условия новой редакции КП"_s));
}

TEST(OrderDetailPage, printsWhatAPriceIsMadeOf)
{
    const struct {
        QString email;
        qsizetype item;
        QString source;
    } cases[] = {
        {u"manager@rivton.test"_s, 1, u"current"_s},
        {u"production@rivton.test"_s, 1, u"commercial_offer"_s}, // he may only read: what the client was told
        {u"production@rivton.test"_s, 4, u"current"_s}, // new since the offer, which has no price for it
    };
    for (const auto& [email, item, source] : cases) {
        DemoService service;
        OpenPage open(service, SampleOrder::changedSinceOffer, email);
        const QString itemId = textOf(service.data<DemoOrders>().find(open.orderId)->items[item], u"id");
        AnsweredDialogs dialogs;
        OrderPageState state(open.member.api, open.member.navigation, dialogs, dialogs, open.orderId);
        finished(state.reloadOrderDetail());
        const Task<> printing = showItemPriceBreakdown(state, *open.page, itemId);
        click(open.window, u"pricing-breakdown-print"_s);
        ASSERT_TRUE(shows(open.window, u"Источник цены"_s));
        const auto asked = service.requests(
            "POST", orderPath(open.orderId, u"/items/%1/price-composition/print-dialog-state"_s.arg(itemId)));
        ASSERT_EQ(asked.size(), 1);
        EXPECT_EQ(textOf(asked.first().json(), u"source"), source);
    }
}

TEST(OrderDetailPage, opensAVersionOfItsOffer)
{
    const OpenedFiles files;
    DemoService service;
    OpenPage open(service, SampleOrder::changedSinceOffer);
    const QString offerId = service.data<DemoOrders>().find(open.orderId)->offers.first().id;
    const QString pdf = orderPath(open.orderId, u"/commercial-offers/%1/export-pdf"_s.arg(offerId));
    service.answer("GET", pdf, DemoReply::failure(500, u"Сервер перезагружается"_s));
    for (const QString& told : {u"Не удалось открыть КП: Сервер перезагружается"_s, QString()}) {
        click(open.window, u"Выбрать версию КП"_s);
        click(open.window, u"КП v1"_s);
        EXPECT_TRUE(hides(open.window, u"Версии КП"_s));
        EXPECT_TRUE(told.isEmpty() || shows(open.window, told));
    }
    ASSERT_EQ(files.paths.size(), 1);
    EXPECT_TRUE(files.paths.first().endsWith(u"v1.pdf"_s));

    // He goes away while it is still being made: nothing opens.
    const auto held = service.hold("GET", pdf);
    click(open.window, u"Выбрать версию КП"_s);
    click(open.window, u"КП v1"_s);
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    delete open.page;
    held->letGo();
    QTest::qWait(50);
    EXPECT_EQ(files.paths.size(), 1);
}

TEST(OrderDetailPage, recalculates)
{
    const struct {
        SampleOrder order;
        QString request;
        QString told;
    } cases[] = {
        {SampleOrder::everyConstruction, u"/recalculate"_s, u"Стоимость заказа пересчитана"_s},
        {SampleOrder::missingPrices, u"/recalculate"_s, u"Расчёт не завершён: есть отсутствующие цены"_s},
        {SampleOrder::changedSinceOffer, u"/recalculate/preview"_s, u"Текущая стоимость: "_s},
    };
    for (const auto& [order, request, told] : cases) {
        DemoService service;
        OpenPage open(service, order);
        click(open.window, u"Рассчитать"_s);
        EXPECT_TRUE(shows(open.window, told)) << qPrintable(told);
        EXPECT_EQ(service.requests("POST", orderPath(open.orderId, request)).size(), 1);
    }
}

// Nobody names a client the sum of the other windows.
TEST(OrderDetailPage, aTotalWithoutThePriceOfAChangedWindowSaysSo)
{
    for (const QJsonObject& unpriced :
        {QJsonObject{{u"unit_price"_s, QJsonValue()}, {u"pricing_status"_s, u"price_incomplete"_s}},
            {{u"skipped"_s, true}}}) {
        DemoService service;
        OpenPage open(service, SampleOrder::changedSinceOffer);
        QJsonObject answer = finished(postRecalculatePreview(open.member.api, open.orderId));
        QJsonArray results = listOf(answer, u"items");
        QJsonObject changed = results.first().toObject();
        for (auto fact = unpriced.begin(); fact != unpriced.end(); ++fact)
            changed.insert(fact.key(), *fact);
        results.replace(0, changed);
        answer.insert("items"_L1, results);
        answer.insert("total_price"_L1, 150000);
        service.answer("POST", orderPath(open.orderId, u"/recalculate/preview"_s), 200, answer);
        click(open.window, u"Рассчитать"_s);
        EXPECT_TRUE(shows(open.window, u"ИТОГО: "_s + formatMoney(150000) + u" · без полной цены: 1"_s));
    }
}

TEST(OrderDetailPage, printingChangesNoPrice)
{
    DemoService service;
    OpenPage open(service, SampleOrder::changedSinceOffer);
    const double now = numberOf(finished(postRecalculatePreview(open.member.api, open.orderId)), u"total_price");
    const QString total = u"ИТОГО: "_s + formatMoney(now);
    EXPECT_FALSE(findShown(open.window, total)); // as long as nobody has asked for it
    click(open.window, u"Рассчитать"_s);
    ASSERT_TRUE(shows(open.window, total));
    click(open.window, u"Документы"_s);
    click(open.window, u"Финансовая документация"_s);
    click(open.window, u"Комментарии позиций"_s);
    service.forgetRequests();
    click(open.window, u"Закрыть"_s);
    ASSERT_TRUE(waitFor([&] { return service.requests("GET", orderPath(open.orderId, u"/full"_s)).size() == 1; }));
    QTest::qWait(100);
    EXPECT_TRUE(findShown(open.window, total));
}

TEST(OrderDetailPage, aFailedRecalculationLeavesEverythingAsItWas)
{
    DemoService service;
    OpenPage open(service, SampleOrder::everyConstruction);
    service.answer("POST", orderPath(open.orderId, u"/recalculate"_s), DemoReply::failure(422, u"Нет прайс-листа"_s));
    click(open.window, u"Рассчитать"_s);
    EXPECT_TRUE(shows(open.window, u"Ошибка пересчёта: Нет прайс-листа"_s));
    click(open.window, u"Рассчитать"_s);
    EXPECT_TRUE(shows(open.window, u"Стоимость заказа пересчитана"_s));
}

// Position, total, message and dialog tell the same money, whether an offer is issued or not.
TEST(OrderDetailPage, newTermsReachEveryPriceAtOnce)
{
    for (const SampleOrder order : {SampleOrder::everyConstruction, SampleOrder::changedSinceOffer}) {
        DemoService service;
        OpenPage open(service, order);
        const auto orderNow = [&] { return finished(fetchOrderFull(open.member.api, open.orderId)); };
        const double before = numberOf(orderNow(), u"total_price");
        click(open.window, u"Ценообразование"_s);
        ASSERT_TRUE(shows(open.window, formatMoney(before)));
        click(open.window, u"Настроить НДС"_s);
        click(open.window, u"НДС 22%"_s);
        click(open.window, u"Применить"_s);
        click(open.window, u"pricing-stock-bars-checkbox"_s);
        click(open.window, u"Сохранить"_s);
        ASSERT_TRUE(hides(open.window, u"pricing-stock-bars-checkbox"_s));
        const QJsonObject stored = orderNow();
        if (hasActiveOffer(stored))
            EXPECT_EQ(numberOf(stored, u"total_price"), before); // as its client knows it
        const QJsonObject terms = finished(fetchPricingTerms(open.member.api, open.orderId));
        const QJsonObject after = mergeRecalcIntoOrder(stored, objectOf(terms, u"preview"));
        const QString total = formatMoney(numberOf(after, u"total_price"));
        const QString told = hasActiveOffer(after)
            ? u"Условия сохранены. Новая цена: "_s + total + u", активное КП не изменено"_s
            : u"Условия сохранены. Заказ пересчитан: "_s + total;
        EXPECT_TRUE(shows(open.window, told));
        EXPECT_TRUE(shows(open.window, u"ИТОГО: "_s + total));
        const QJsonObject first = orderItemsOf(after).first();
        EXPECT_TRUE(shows(open.window,
            moneyText(numberOf(first, u"unit_price") * taxMultiplierOf(after), integerOf(first, u"quantity"))));
        EXPECT_GT(numberOf(after, u"total_price"), before * 1.22);
    }
}

// The page comes into sight again, or a dialog on it has met a colleague's change.
TEST(OrderDetailPage, followsWhatAColleagueHasSavedMeanwhile)
{
    DemoService service;
    OpenPage open(service, SampleOrder::everyConstruction);
    SignedInClient colleague(service, u"owner@rivton.test"_s);
    const auto colleagueCounts = [&](int quantity) {
        const QJsonObject order = finished(fetchOrderFull(colleague, open.orderId));
        finished(updateOrderItem(colleague, open.orderId, textOf(orderItemsOf(order).first(), u"id"),
            {{u"quantity"_s, quantity}}, readRevision(order)));
        return u"ИТОГО: "_s + formatMoney(numberOf(finished(fetchOrderFull(colleague, open.orderId)), u"total_price"));
    };
    ASSERT_TRUE(shows(open.window, u"Документы"_s));
    const QString first = colleagueCounts(50);
    open.page->hide();
    open.page->show();
    EXPECT_TRUE(shows(open.window, first));

    // The window lay behind another program's. What is open on the page stays.
    click(open.window, u"Документы"_s);
    const QString meanwhile = colleagueCounts(55);
    QEvent toTheFront(QEvent::WindowActivate);
    QApplication::sendEvent(&open.window, &toTheFront);
    EXPECT_TRUE(shows(open.window, meanwhile));
    EXPECT_TRUE(findShown(open.window, u"Финансовая документация"_s));
    press(open.window, Qt::Key_Escape);

    click(open.window, u"Ценообразование"_s);
    ASSERT_TRUE(shows(open.window, u"pricing-stock-bars-checkbox"_s));
    const QString second = colleagueCounts(60);
    finished(fetchOrder(open.member.api, open.orderId)); // so does the dialog when its save is refused
    click(open.window, u"Закрыть"_s);
    EXPECT_TRUE(shows(open.window, second));
}

TEST(OrderDetailPage, issuesAnOfferAndThenANewVersion)
{
    DemoService service;
    OpenPage open(service, SampleOrder::everyConstruction);
    click(open.window, u"Выдать КП"_s);
    click(open.window, u"Всё равно выдать"_s);
    type(open.window, u"Дополнительный текст"_s, u"Ждём вас!"_s);
    click(open.window, u"Продолжить"_s);
    EXPECT_TRUE(shows(open.window, u"КП v1 зафиксировано"_s));
    const auto printedText = [&] { // unless somebody writes another one
        const QJsonObject order = finished(fetchOrder(open.member.api, open.orderId));
        return keptOffer(objectOf(order, u"financial_print_options"), {}).options.footerText;
    };
    EXPECT_EQ(printedText(), u"Ждём вас!"_s);

    click(open.window, u"Выдать КП"_s);
    click(open.window, u"Всё равно выдать"_s);
    EXPECT_TRUE(findShown(open.window, u"Рассчитать по текущему ценообразованию"_s)->hasFocus()); // for Enter
    click(open.window, u"Рассчитать по настройкам прошлого КП"_s);
    EXPECT_TRUE(shows(open.window, u"Ждём вас!"_s)); // to stay as it is, or to be changed
    typeKeys(open.window, u"Скидка до пятницы"_s);
    EXPECT_FALSE(findShown(open.window, u"Скидка до пятницыЖдём вас!"_s)) << "nobody sends both by mistake";
    click(open.window, u"Без текста"_s);
    EXPECT_TRUE(shows(open.window, u"КП v2 зафиксировано"_s));
    EXPECT_EQ(printedText(), QString());

    service.answer("PUT", orderPath(open.orderId, u"/financial-print-options"_s), 409, {});
    click(open.window, u"Выдать КП"_s);
    click(open.window, u"Всё равно выдать"_s);
    click(open.window, u"Рассчитать по настройкам прошлого КП"_s);
    type(open.window, u"Дополнительный текст"_s, u"До пятницы"_s);
    click(open.window, u"Продолжить"_s);
    EXPECT_TRUE(shows(open.window, u"Для печати остались прежние текст и состав"_s));

    click(open.window, u"Выдать КП"_s);
    click(open.window, u"Всё равно выдать"_s);
    click(open.window, u"Отмена"_s);
    EXPECT_TRUE(hides(open.window, u"Условия новой редакции КП"_s));

    QList<QJsonObject> sent;
    for (const DemoRequest& request : service.requests("POST", orderPath(open.orderId, u"/commercial-offers/issue"_s)))
        sent << request.json();
    const QList<QJsonObject> expected{{{u"pricing_terms_mode"_s, u"order_terms"_s}, {u"footer_text"_s, u"Ждём вас!"_s}},
        {{u"pricing_terms_mode"_s, u"previous_offer_terms"_s}},
        {{u"pricing_terms_mode"_s, u"previous_offer_terms"_s}, {u"footer_text"_s, u"До пятницы"_s}}};
    EXPECT_EQ(sent, expected);
}

// On a slow server he goes on elsewhere. The print dialog would print the offer with the text of the one before.
TEST(OrderDetailPage, theTextOfAnOfferIsKeptAlsoWhenThePageHasClosed)
{
    DemoService service;
    OpenPage open(service, SampleOrder::glazingBars);
    const auto held = service.hold("POST", orderPath(open.orderId, u"/commercial-offers/issue"_s));
    click(open.window, u"Выдать КП"_s);
    type(open.window, u"Дополнительный текст"_s, u"Ждём вас!"_s);
    click(open.window, u"Продолжить"_s);
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    delete open.page;
    held->letGo();
    EXPECT_TRUE(waitFor(
        [&] { return !service.requests("PUT", orderPath(open.orderId, u"/financial-print-options"_s)).isEmpty(); }));
}

TEST(OrderDetailPage, aPhoneNumberIsCopied)
{
    DemoService service;
    OpenPage open(service, SampleOrder::everyConstruction);
    const QString phone = textOf(finished(fetchOrder(open.member.api, open.orderId)).value("client"_L1)["phone"_L1]);
    ASSERT_TRUE(shows(open.window, phone));
    QWidget* label = findShown(open.window, phone);
    QTest::mouseDClick(label, Qt::LeftButton);
    QTest::mouseRelease(label, Qt::LeftButton); // Windows opens no menu while another button is held
    QTest::keySequence(label, QKeySequence::Copy);
    EXPECT_EQ(QGuiApplication::clipboard()->text(), phone);
    QGuiApplication::clipboard()->clear();
    click(open.window, phone, Qt::RightButton);
    click(open.window, u"Копировать"_s);
    EXPECT_TRUE(waitFor([&] { return QGuiApplication::clipboard()->text() == phone; }));
}

TEST(OrderDetailPage, aRefusedOfferKeepsItsText)
{
    DemoService service;
    OpenPage open(service, SampleOrder::everyConstruction);
    const QString issue = orderPath(open.orderId, u"/commercial-offers/issue"_s);
    click(open.window, u"Выдать КП"_s);
    click(open.window, u"Всё равно выдать"_s);
    type(open.window, u"Дополнительный текст"_s, u"Ждём вас!"_s);
    service.answer("POST", issue, DemoReply::failure(422, u"Нет цен"_s));
    click(open.window, u"Продолжить"_s);
    ASSERT_TRUE(shows(open.window, u"Не удалось выдать КП: Нет цен"_s));
    EXPECT_TRUE(shows(open.window, u"Ждём вас!"_s));

    service.answer("POST", issue, DemoReply::failure(409, u"Заказ изменён"_s, u"order_revision_conflict"_s));
    click(open.window, u"Продолжить"_s);
    click(open.window, u"Загрузить заново"_s);
    ASSERT_TRUE(waitFor([&] { return findShown(open.window, u"Продолжить"_s)->isEnabled(); })); // loaded
    click(open.window, u"Продолжить"_s);
    EXPECT_TRUE(shows(open.window, u"КП v1 зафиксировано"_s));
    EXPECT_EQ(textOf(service.requests("POST", issue).last().json(), u"footer_text"), u"Ждём вас!"_s);
}

// The answer is lost, and once the look for the offer fails as well: one text makes one offer.
TEST(OrderDetailPage, anOfferWhoseAnswerWasLostIsNotIssuedTwice)
{
    for (const bool canLook : {true, false}) {
        DemoService service;
        OpenPage open(service, SampleOrder::everyConstruction);
        click(open.window, u"Выдать КП"_s);
        click(open.window, u"Всё равно выдать"_s);
        type(open.window, u"Дополнительный текст"_s, u"Ждём вас!"_s);
        service.breakOff("POST", orderPath(open.orderId, u"/commercial-offers/issue"_s));
        if (!canLook)
            service.breakOff("GET", orderPath(open.orderId, u"/full"_s));
        click(open.window, u"Продолжить"_s);
        if (!canLook) {
            ASSERT_TRUE(shows(open.window, u"Не удалось выдать КП: нет соединения с сервером"_s));
            click(open.window, u"Продолжить"_s);
        }
        EXPECT_TRUE(shows(open.window, u"КП v1 выдано"_s));
        EXPECT_TRUE(hides(open.window, u"Дополнительный текст"_s));
        EXPECT_EQ(service.data<DemoOrders>().find(open.orderId)->offers.size(), 1);
    }
}

TEST(OrderDetailPage, aTextThatWasChangedAfterALostAnswerIsInTheOffer)
{
    DemoService service;
    OpenPage open(service, SampleOrder::everyConstruction);
    click(open.window, u"Выдать КП"_s);
    click(open.window, u"Всё равно выдать"_s);
    type(open.window, u"Дополнительный текст"_s, u"Ждём вас!"_s);
    service.breakOff("POST", orderPath(open.orderId, u"/commercial-offers/issue"_s));
    service.breakOff("GET", orderPath(open.orderId, u"/full"_s));
    click(open.window, u"Продолжить"_s);
    ASSERT_TRUE(shows(open.window, u"Не удалось выдать КП: нет соединения с сервером"_s));
    type(open.window, u"Дополнительный текст"_s, u"Предоплата 50%"_s);
    click(open.window, u"Продолжить"_s);
    EXPECT_TRUE(shows(open.window, u"КП v2 выдано"_s));
    EXPECT_EQ(service.data<DemoOrders>().find(open.orderId)->offers.last().footerText, u"Предоплата 50%"_s);
}

TEST(OrderDetailPage, comesBackFromTheArchive)
{
    DemoService service;
    OpenPage open(service, SampleOrder::archived);
    const QString path = orderPath(open.orderId, u"/restore"_s);
    ASSERT_TRUE(shows(open.window, u"Восстановить из архива"_s));
    QWidget* restore = findShown(open.window, u"Восстановить из архива"_s);
    for (int i = 0; i < 2; ++i)
        QTest::mouseClick(restore, Qt::LeftButton); // a double click
    EXPECT_TRUE(shows(open.window, u"Заказ восстановлен из архива"_s));
    EXPECT_TRUE(hides(open.window, u"Восстановить из архива"_s));
    EXPECT_EQ(service.requests("POST", path).size(), 1);
}

TEST(OrderDetailPage, explainsWhyThereAreNoGlazingBarsToLayOut)
{
    const QJsonObject on{{u"id"_s, 1}, {u"is_active"_s, true}}, off{{u"id"_s, 2}, {u"is_active"_s, false}};
    const struct {
        DemoReply bars;
        QString told; // nothing: the layout opens
        SampleOrder order = SampleOrder::changedSinceOffer;
    } cases[] = {
        {{.json = QJsonArray()}, u"пока нет ни одного наименования"_s},
        {{.json = QJsonArray{off}}, u"все они выключены"_s},
        {{.json = QJsonArray{off}}, {}, SampleOrder::glazingBars}, // it has some, to look at and to remove
        {DemoReply::failure(500, u"Ошибка"_s), u"Не удалось открыть шпросы"_s},
        {{.json = QJsonArray{on, off}}, {}},
    };
    for (const auto& [bars, told, order] : cases) {
        DemoService service;
        service.answer("GET", u"/api/decorative-bars"_s, bars);
        PageServices member(service);
        AnsweredDialogs dialogs;
        OrderPageState state(member.api, member.navigation, dialogs, dialogs, sampleOrderId(order));
        finished(state.reloadOrderDetail());
        auto* page = new QWidget;
        TestWindow window(page);
        bool isOpened = false;
        finished(openGlazingBarLayout(state, *page, [&](const QList<QJsonObject>& /*bars*/) -> Task<bool> {
            isOpened = true;
            co_return false;
        }));
        EXPECT_EQ(isOpened, told.isEmpty());
        EXPECT_TRUE(told.isEmpty() || shows(window, told)) << qPrintable(told);
    }
}

// What is dead looks dead.
TEST(OrderDetailPage, aSlowDuplicateLetsNobodyAddAPosition)
{
    DemoService service;
    OpenPage open(service, SampleOrder::changedSinceOffer);
    const auto duplicate = service.hold("POST",
        u"/api/orders/%1/items/%2/duplicate"_s.arg(
            open.orderId, textOf(service.data<DemoOrders>().find(open.orderId)->items.first(), u"id")));
    click(open.window, u"Действия позиции"_s);
    click(open.window, u"Дублировать позицию"_s);
    EXPECT_TRUE(waitFor([&] { return !findShown(open.window, u"Добавить позицию"_s)->isEnabled(); }));
    duplicate->letGo();
    EXPECT_TRUE(waitFor([&] { return findShown(open.window, u"Добавить позицию"_s)->isEnabled(); }));
}

TEST(OrderDetailPage, whatCannotBeMadeIsNamedBeforeItIsOffered)
{
    DemoService service;
    QList<QJsonObject>& items = service.data<DemoOrders>().find(sampleOrderId(SampleOrder::everyConstruction))->items;
    items[0].insert("position_status"_L1,
        QJsonObject{{u"status"_s, u"blocked"_s}, {u"reasons"_s, QJsonArray{u"створка меньше 290 мм"_s}}});
    items[1].insert("position_status"_L1,
        QJsonObject{{u"status"_s, u"input_required"_s}, {u"reasons"_s, QJsonArray{u"Выберите замок двери."_s}}});
    OpenPage open(service, SampleOrder::everyConstruction);
    for (const QStringList& way : {QStringList(), {u"Документы"_s, u"Финансовая документация"_s}}) {
        for (const QString& button : way)
            click(open.window, button);
        ASSERT_TRUE(waitFor([&] {
            const QWidget* issue = findShown(open.window, u"Выдать КП"_s);
            return issue && issue->isEnabled();
        }));
        click(open.window, u"Выдать КП"_s);
        ASSERT_TRUE(shows(open.window, u"Не всё можно изготовить"_s));
        EXPECT_TRUE(findShown(open.window, u"створка меньше 290 мм"_s));
        EXPECT_TRUE(findShown(open.window, u"Выберите замок двери."_s));
        click(open.window, u"Вернуться"_s);
        EXPECT_TRUE(hides(open.window, u"Не всё можно изготовить"_s));
    }
    EXPECT_TRUE(service.requests("POST", orderPath(open.orderId, u"/commercial-offers/issue"_s)).isEmpty());
}

TEST(OrderDetailPage, saysWhatItWaitsFor)
{
    DemoService service;
    OpenPage open(service, SampleOrder::everyConstruction);
    const auto calculated = service.hold("POST", orderPath(open.orderId, u"/recalculate"_s));
    click(open.window, u"Рассчитать"_s);
    EXPECT_TRUE(shows(open.window, u"Рассчитываем стоимость заказа…"_s));
    calculated->letGo();
    EXPECT_TRUE(hides(open.window, u"Рассчитываем стоимость заказа…"_s));

    const QString item = textOf(service.data<DemoOrders>().find(open.orderId)->items.first(), u"id");
    const auto duplicated = service.hold("POST", orderPath(open.orderId, u"/items/"_s + item + u"/duplicate"_s));
    click(open.window, u"Действия позиции"_s);
    click(open.window, u"Дублировать позицию"_s);
    EXPECT_TRUE(shows(open.window, u"Ждём ответа сервера…"_s));
    duplicated->letGo();
    EXPECT_TRUE(hides(open.window, u"Ждём ответа сервера…"_s));
}

// A laptop with large letters: the client makes room for the positions, and the total comes after them.
TEST(OrderDetailPage, aLowWindowScrollsAsAWhole)
{
    DemoService service;
    OpenPage open(service, SampleOrder::everyConstruction, u"manager@rivton.test"_s, {910, 430});
    ASSERT_TRUE(shows(open.window, u"Открыть позицию 1 "_s));
    const QWidget* client = findShown(open.window, u"Адрес монтажа"_s);
    const QWidget* total = open.page->findChild<OrderTotalsBar*>();
    ASSERT_TRUE(waitFor([&] { return total->visibleRegion().isEmpty(); }));
    auto* area = open.page->findChild<OrderPageArea*>();
    area->showPositions();
    EXPECT_TRUE(client->visibleRegion().isEmpty());
    EXPECT_EQ(open.page->findChild<PositionsSection*>()->visibleRegion().boundingRect().height(), area->height());
    area->verticalScrollBar()->setValue(area->verticalScrollBar()->maximum());
    EXPECT_EQ(total->visibleRegion().boundingRect().height(), total->height());
}

TEST(OrderDetailPage, leadsToItsHistoryAndToAnotherManager)
{
    DemoService service;
    OpenPage open(service, SampleOrder::changedSinceOffer, u"owner@rivton.test"_s);
    const QString path = u"/api/orders/"_s + open.orderId + u"/responsible-manager"_s;
    service.answer("PUT", path, 400, QJsonObject{{u"detail"_s, u"Менеджер в отпуске"_s}});
    click(open.window, u"order-reassign-button"_s);
    click(open.window, u"Илья Громов"_s);
    EXPECT_TRUE(shows(open.window, u"Менеджер в отпуске"_s));
    service.answer("GET", u"/api/orders/responsible-managers"_s, {.status = 500, .raw = " "});
    click(open.window, u"order-reassign-button"_s);
    EXPECT_TRUE(shows(open.window, u"Не удалось загрузить список менеджеров"_s));
    click(open.window, u"order-reassign-button"_s);
    const auto reload = service.hold("GET", u"/api/orders/"_s + open.orderId + u"/full"_s);
    click(open.window, u"Илья Громов"_s);
    EXPECT_TRUE(shows(open.window, u"Ответственный менеджер изменён"_s));
    EXPECT_TRUE(hides(open.window, u"order-reassign-button"_s)) << "while the order loads anew";
    reload->letGo();
    EXPECT_TRUE(shows(open.window, u"order-reassign-button"_s)); // the other buttons stand still again
    dismissNotices(open.window);
    service.breakOff("PUT", path);
    click(open.window, u"order-reassign-button"_s);
    click(open.window, u"Сергей Ильин"_s);
    EXPECT_TRUE(shows(open.window, u"Ответственный менеджер изменён"_s)) << "only the answer was lost";
    click(open.window, u"order-change-history-button"_s);
    EXPECT_TRUE(shows(open.window, u"Сменён ответственный"_s));
}

// What goes to the client counts what he was told.
TEST(OrderDetailPage, offersDocumentsAndTermsWaitForAQuantityThatIsBeingSaved)
{
    const struct {
        QStringList clicks;
        QByteArray method;
        QString path;
    } cases[] = {
        {{u"Выдать КП"_s, u"Всё равно выдать"_s, u"Без текста"_s}, "POST", u"/commercial-offers/issue"_s},
        {{u"Документы"_s, u"Производственная документация"_s}, "POST",
            u"/production-specification/print-dialog-state"_s},
        {{u"Ценообразование"_s}, "GET", u"/pricing-terms"_s},
    };
    for (const auto& [clicks, method, path] : cases) {
        DemoService service;
        OpenPage open(service, SampleOrder::everyConstruction);
        ASSERT_TRUE(shows(open.window, u"Увеличить количество"_s));
        const QString item = textOf(service.data<DemoOrders>().find(open.orderId)->items.first(), u"id");
        const auto held = service.hold("PUT", orderPath(open.orderId, u"/items/"_s + item));
        click(open.window, u"Увеличить количество"_s);
        EXPECT_TRUE(shows(open.window, u"уточняется"_s));
        for (const QString& text : clicks)
            click(open.window, text);
        ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
        QTest::qWait(100);
        EXPECT_TRUE(service.requests(method, orderPath(open.orderId, path)).isEmpty()) << qPrintable(path);
        held->letGo();
        EXPECT_TRUE(waitFor([&] { return !service.requests(method, orderPath(open.orderId, path)).isEmpty(); }))
            << qPrintable(path);
    }
}

TEST(OrderDetailPage, barsAreLaidAfterAQuantityWasChanged)
{
    DemoService service;
    OpenPage open(service, SampleOrder::glazingBars, u"manager@rivton.test"_s, {1440, 900});
    ASSERT_TRUE(shows(open.window, u"Увеличить количество"_s));
    const auto reload = service.hold("GET", orderPath(open.orderId, u"/full"_s)); // the page learns of it late
    click(open.window, u"Увеличить количество"_s);
    click(open.window, u"Шпросы"_s);
    ASSERT_TRUE(shows(open.window, u"Получат шпросы: 24 · без шпросов: 7"_s));
    click(open.window, u"spross-choose-template"_s);
    click(open.window, u"spross-template-option-cross"_s);
    click(open.window, u"spross-template-picker-confirm"_s);
    const QString apply = u"Применить: 13 констр. · 15 поз."_s;
    ASSERT_TRUE(waitFor([&] { return findShown(open.window, apply)->isEnabled(); }));
    click(open.window, apply);
    click(open.window, u"Да, применить"_s); // under the revision that the quantity has made
    EXPECT_TRUE(hides(open.window, u"spross-choose-template"_s));
}

} // namespace order_detail_page_test
