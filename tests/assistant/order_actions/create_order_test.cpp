/*
 * Takes a draft through the order dialog and checks the demo server's orders, the requests sent
 * and what the user is told. Each fixture test starts from a valid draft; fillIn types the client,
 * prepareOrder goes on to the confirmation card, and a click on confirm creates the order.
 * Preparing creates nothing, so created() stays 0 until a confirm reaches the server. From then on
 * the order may exist even if no answer came back, and a repeat has to lead to the same order.
 * Faults are set on the service before the click that meets them.
 */
#include "assistant/draft_view/draft_calculate_actions.h"
#include "assistant/drafts/editor_construction.h"
#include "assistant/order_actions/order_action_scope.h"
#include "assistant/order_actions/workspace_action_bar.h"
#include "core/clock.h"
#include "tests/assistant/assistant_fixture.h"
#include "tests/support/screen_driver.h"

#include <QScopeGuard>
#include <QTest>

// The way of a draft into a new order, with every answer that may be lost on it.
namespace create_order_test {

using namespace Qt::StringLiterals;

const QString prepare = u"/api/ai/product-drafts/workspace/actions/prepare"_s;
const QString confirm = u"/api/ai/product-drafts/workspace/actions/confirm"_s;

struct CreateOrderTest : OrderingFixture {
    DemoOrders& made = service.data<DemoOrders>();
    // Counted when the fixture is built, so created() gives the difference made by the test
    // whatever orders the demo data holds. It reads made and therefore has to be declared after
    // it.
    const qsizetype ordersBefore = made.orders.size();

    // The order dialog needs a valid draft in the active tab. The catalogs are loaded here too, so
    // that the tests do not begin while that is still going on.
    void SetUp() override
    {
        say(completeWindow);
        ASSERT_TRUE(tab());
        ASSERT_TRUE(tab()->draft());
        ASSERT_EQ(tab()->draft()->status, AiProductDraftStatus::valid);
        finished(tab()->construction().loadDraftTabCatalogs());
    }
    AiProductDraftTab* tab() const { return assistant.activeProductDraftTab(); }
    qsizetype created() const { return made.orders.size() - ordersBefore; }

    void fillIn()
    {
        orders.createOrderFromDraft();
        // The name and phone are untidy on purpose. The card later shows them as "Anna" and "+7
        // (900) 000": the outer spaces and the letter x are gone.
        type(window, u"ai-order-customer-name"_s, u" Anna "_s);
        type(window, u"ai-order-customer-phone"_s, u"+7x (900) 000"_s);
        type(window, u"ai-order-floor"_s, u"5"_s);
        click(window, u"ai-order-installation-required"_s);
    }
    void prepareOrder()
    {
        fillIn();
        click(window, u"ai-order-prepare"_s);
        // A failed ASSERT here leaves only this helper; the calling test goes on and will probably
        // fail at its next click.
        ASSERT_TRUE(shows(window, u"ai-order-confirmation-card"_s));
    }
    // Gives the body of one confirm without its request_id, so that a repeat can be compared with
    // the first in everything else. The index counts confirms from 0 in the order they were sent.
    QJsonObject confirmed(int index) const
    {
        QJsonObject body = service.requests("POST", confirm)[index].json();
        body.remove("request_id"_L1);
        return body;
    }
};

TEST_F(CreateOrderTest, aDraftBecomesAnOrderWithItsClient)
{
    prepareOrder();
    EXPECT_EQ(created(), 0);
    EXPECT_TRUE(shows(window, u"Anna\n+7 (900) 000"_s));
    // The focus starts on the way back, not on the button that creates the order.
    EXPECT_TRUE(findShown(window, u"ai-order-back"_s)->hasFocus());
    click(window, u"ai-order-confirm"_s);
    EXPECT_TRUE(hides(window, u"ai-order-creation-dialog"_s));
    ASSERT_EQ(created(), 1);
    // A new order is put at the front of the list, so first() is the one just made.
    const DemoOrder& order = made.orders.first();
    EXPECT_EQ(made.clients.value(order.clientId).name, u"Anna"_s);
    EXPECT_EQ(order.items.size(), 1);
    EXPECT_TRUE(isTrue(order.facts, u"installation_required"));
    ASSERT_TRUE(tab()->orderResult());
    EXPECT_EQ(tab()->orderResult()->orderId, order.id);
    QTest::qWait(50); // the first press has come to its end
    const int usual = QApplication::doubleClickInterval();
    // With an interval of a minute the next call surely counts as the second of two quick presses,
    // however slow the machine is. The dialog must not open again within half a second.
    QApplication::setDoubleClickInterval(60'000);
    orders.createOrderFromDraft(); // by the second of two quick presses of Enter
    const auto isOpen = [&] { return findShown(window, u"ai-order-creation-dialog"_s) != nullptr; };
    EXPECT_FALSE(waitFor(isOpen, std::chrono::milliseconds(500)));
    // The interval belongs to the whole application and would reach later tests. The check before
    // it is an EXPECT, so this line is reached even if that check fails.
    QApplication::setDoubleClickInterval(usual);
}

TEST_F(CreateOrderTest, whatWasTypedOutlivesItsDraft)
{
    AiProductDraft shortLived = tab()->draft().value();
    // Two seconds are enough to open and fill the form, and short enough for the draft to expire
    // while the form is open.
    shortLived.expiresAt = currentTime().addSecs(2);
    tab()->applyDraft(shortLived, {});
    const QString expired = tab()->id();
    ASSERT_TRUE(waitFor([&] { return isDraftReadyForOrderAction(*tab()); }));
    fillIn();
    // Expiry disables preparing but leaves the form and its fields where they are.
    EXPECT_TRUE(waitFor([&] { return !findShown(window, u"ai-order-prepare"_s)->isEnabled(); }));
    EXPECT_TRUE(findShown(window, u"ai-order-customer-name"_s));
    press(window, Qt::Key_Escape); // nothing is lost, so nothing is asked
    ASSERT_TRUE(hides(window, u"ai-order-creation-dialog"_s));

    finished(assistant.openNewDraftTab());
    say(completeWindow);
    orders.createOrderFromDraft();
    click(window, u"ai-order-prepare"_s);
    // What was typed belongs to the tab it was typed for. The new tab has an empty form, so its
    // preparation stops at the missing client.
    EXPECT_TRUE(shows(window, u"Укажите клиента"_s)) << "that is another draft";
    click(window, u"Отменить"_s);
    ASSERT_TRUE(hides(window, u"ai-order-creation-dialog"_s));

    assistant.activateWorkspaceTab(expired);
    // Describing the window again gives the first tab a draft that can be ordered. Its form still
    // holds the client typed before the expiry, so preparing works at once.
    say(completeWindow);
    orders.createOrderFromDraft();
    click(window, u"ai-order-prepare"_s);
    EXPECT_TRUE(shows(window, u"Anna\n+7 (900) 000"_s));
}

TEST_F(CreateOrderTest, wordsThatWereNotSentAreAskedAboutFirst)
{
    int wanted = 0;
    QObject::connect(&assistant, &AiAssistantController::newOrderWanted, &assistant, [&] { ++wanted; });
    ASSERT_TRUE(waitFor([&] { return isDraftReadyForOrderAction(*tab()); }));
    assistant.setComposerText(u"ширина 2100"_s);
    // No answer is queued for the dialog yet, and a question without a yes must not start an
    // order. With the yes queued below, the same call does.
    finished(assistant.createOrderFromDraft());
    EXPECT_EQ(dialogs.asked, QStringList{u"Заказать без последнего сообщения?"_s});
    EXPECT_EQ(wanted, 0);
    dialogs.answers << std::any(true);
    finished(assistant.createOrderFromDraft());
    EXPECT_EQ(wanted, 1);
    assistant.setComposerText({});
    // This puts the opening words of a sentence into the composer. They are not an unsent message,
    // so the order goes ahead although no further yes is queued.
    assistant.editDraftByText(); // the beginning of a sentence says nothing yet
    finished(assistant.createOrderFromDraft());
    EXPECT_EQ(wanted, 2);
}

TEST_F(CreateOrderTest, aLostConfirmIsSentAgainAsItWas)
{
    prepareOrder();
    // The connection breaks after the server has done its work: the order is created, but the
    // client learns nothing of it. The button comes back for a repeat, while the way back to the
    // data stays shut because the order may exist.
    service.breakOff("POST", confirm);
    click(window, u"ai-order-confirm"_s);
    ASSERT_TRUE(waitFor([&] { return created() == 1; }));
    ASSERT_TRUE(waitFor([&] { return findShown(window, u"ai-order-confirm"_s)->isEnabled(); }));
    EXPECT_FALSE(findShown(window, u"ai-order-back"_s)->isEnabled());

    service.answer("POST", confirm, 503, {});
    click(window, u"ai-order-confirm"_s);
    ASSERT_TRUE(waitFor([&] { return service.requests("POST", confirm).size() == 2; }));

    // Closing tells that it may exist; coming back to that window begins with finding out, another one is its own
    // order.
    ASSERT_TRUE(waitFor([&] { return findShown(window, u"ai-order-confirm"_s)->isEnabled(); }));
    click(window, u"Отменить"_s);
    EXPECT_TRUE(shows(window, u"Заказ мог быть создан"_s));
    click(window, u"Закрыть"_s);
    ASSERT_TRUE(hides(window, u"ai-order-creation-dialog"_s));
    // Width 1200 makes another window, and its dialog starts with the form as for any new order.
    // Width 1300 restores the window whose confirm is open, and the dialog then offers confirm
    // straight away.
    say(u"ширина 1200"_s);
    orders.createOrderFromDraft();
    ASSERT_TRUE(shows(window, u"ai-order-prepare"_s));
    click(window, u"Отменить"_s);
    ASSERT_TRUE(hides(window, u"ai-order-creation-dialog"_s));
    say(u"ширина 1300"_s);
    orders.createOrderFromDraft();
    click(window, u"ai-order-confirm"_s);
    EXPECT_TRUE(hides(window, u"ai-order-creation-dialog"_s));

    // Three confirms were sent: one lost, one answered with 503 and one that succeeded. They are
    // equal apart from the request id, which is how the server can see one order in them and
    // created() stays 1.
    EXPECT_EQ(confirmed(1), confirmed(0));
    EXPECT_EQ(confirmed(2), confirmed(0));
    EXPECT_EQ(created(), 1);
    EXPECT_TRUE(tab()->orderResult());
}

TEST_F(CreateOrderTest, anOrderIsToldInTheChatOfItsWindow)
{
    prepareOrder();
    const auto held = service.hold("POST", confirm);
    click(window, u"ai-order-confirm"_s);
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    // The id is kept because a new tab is about to come to the front. The result has to go to the
    // chat of the tab that ordered, even though its draft was changed and another tab is active
    // when the answer comes.
    const QString ordered = tab()->id();
    say(u"ширина 1200"_s);
    finished(assistant.openNewDraftTab());
    held->letGo();
    EXPECT_TRUE(hides(window, u"ai-order-creation-dialog"_s));
    EXPECT_TRUE(assistant.activeTabMessages().isEmpty()) << "that is another window";
    assistant.activateWorkspaceTab(ordered);
    EXPECT_TRUE(assistant.activeTabMessages().last().blocks.first().as<AiOrderActionResultBlock>());
}

TEST_F(CreateOrderTest, whatIsCreatedWhileTheDraftGoesIsStillTold)
{
    prepareOrder();
    const auto held = service.hold("POST", confirm);
    click(window, u"ai-order-confirm"_s);
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    assistant.closeWorkspaceTab(tab()->id());
    // Lets the events caused by closing the tab run first; otherwise the dialog might be found
    // merely because nothing had reacted yet.
    QCoreApplication::processEvents();
    EXPECT_TRUE(findShown(window, u"ai-order-creation-dialog"_s));
    held->letGo();
    EXPECT_TRUE(hides(window, u"ai-order-creation-dialog"_s));
    // The tab that ordered is gone, so the result is told in the chat that is active now.
    EXPECT_TRUE(assistant.activeTabMessages().last().blocks.first().as<AiOrderActionResultBlock>());
    EXPECT_EQ(created(), 1);
}

TEST_F(CreateOrderTest, whoeverSignsOutMeanwhileIsToldNothingWrong)
{
    prepareOrder();
    const auto held = service.hold("POST", confirm);
    click(window, u"ai-order-confirm"_s);
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    // Signing out drops the answer but not the request, and the order is created. The message
    // therefore says only that it is not confirmed and offers a repeat; it must not claim that
    // nothing was created.
    client.resetAuthentication();
    held->letGo();
    EXPECT_TRUE(shows(window,
        u"Заказ не подтверждён. Если сеть прервалась, повторите этой же кнопкой: защита от "
        u"дублей сохранит один результат."_s));
    EXPECT_EQ(created(), 1);
}

TEST_F(CreateOrderTest, aCalculationLeadsToAnOrderOnce)
{
    finished(assistant.calculateDraft());
    ASSERT_TRUE(tab()->calculationCard());
    const AiProductCalculationCard card = *tab()->calculationCard();
    // An order that starts from a calculation is confirmed at a path of its own, not at the one
    // the other tests bend.
    const QString path = u"/api/ai/product-drafts/create-order/confirm"_s;
    AiProductCalculationCard older = card;
    // The same card under another request id is no longer the current calculation, even though
    // everything else in it is equal.
    older.requestId = u"request-0"_s;
    EXPECT_FALSE(orders.isCalculationCardCurrent(older));

    orders.prepareOrderActionFromCalculation(card);
    type(window, u"ai-order-customer-name"_s, u"Anna"_s);
    type(window, u"ai-order-customer-phone"_s, u"+7 900 000"_s);
    click(window, u"ai-order-prepare"_s);
    ASSERT_TRUE(shows(window, u"ai-order-confirm"_s));
    service.breakOff("POST", path);
    click(window, u"ai-order-confirm"_s);
    ASSERT_TRUE(waitFor([&] { return created() == 1; }));
    ASSERT_TRUE(waitFor([&] { return findShown(window, u"ai-order-confirm"_s)->isEnabled(); }));
    // The first confirm created the order and lost its answer. The second gets the same order
    // back, so the count stays 1 and the chat block is marked as replayed.
    click(window, u"ai-order-confirm"_s);
    EXPECT_TRUE(hides(window, u"ai-order-creation-dialog"_s));
    EXPECT_EQ(created(), 1);
    EXPECT_FALSE(tab()->draft()) << "it has become an order";
    const AiMessageBlock told = assistant.activeTabMessages().last().blocks.first();
    ASSERT_TRUE(told.as<AiOrderCreatedBlock>());
    EXPECT_TRUE(told.as<AiOrderCreatedBlock>()->result.isReplayed);
}

TEST(OrderCreationTest, onlyThePreparationOfThisOrderIsTaken)
{
    const auto isTaken = [](auto change) {
        // The parameters are taken by value because a coroutine keeps copies of those in its
        // frame, whereas references could outlive what they refer to.
        const auto answerTo = [change](
                                  AiCreateOrderRequest order, QString requestId) -> Task<AiCreateOrderPreparation> {
            AiCreateOrderPreparation answer{.conversationId = order.conversationId,
                .requestId = requestId,
                .draftId = order.draftId,
                .productionId = order.productionId,
                .idempotencyKey = order.idempotencyKey,
                .customer = order.customer,
                .order = order.order};
            change(answer);
            co_return answer;
        };
        // isCurrent always agrees, so that the comparison of answer and request alone decides the
        // outcome.
        OrderCreation creation({.draftId = u"draft-1"_s}, {.prepare = answerTo, .isCurrent = [] { return true; }});
        creation.setForm({.name = u"Anna"_s, .phone = u"+7 900 000"_s});
        finished(creation.prepare());
        return creation.preparation().has_value();
    };
    EXPECT_TRUE(isTaken([](AiCreateOrderPreparation&) {}));
    EXPECT_FALSE(isTaken([](AiCreateOrderPreparation& answer) { answer.customer.name = u"Olga"_s; }));
    EXPECT_FALSE(isTaken([](AiCreateOrderPreparation& answer) { answer.order.address = u"Лесная, 5"_s; }));
    EXPECT_FALSE(isTaken([](AiCreateOrderPreparation& answer) { answer.draftId = u"draft-2"_s; }));
}

TEST_F(CreateOrderTest, nothingIsCreatedWithoutAPreparationThatHolds)
{
    fillIn();
    service.answer("POST", prepare, 500, {});
    click(window, u"ai-order-prepare"_s);
    EXPECT_TRUE(
        shows(window, u"Не удалось подготовить подтверждение. Ничего не создано. Проверьте данные и повторите."_s));
    click(window, u"ai-order-prepare"_s);
    ASSERT_TRUE(shows(window, u"ai-order-confirm"_s));

    service.answer("POST", confirm, 409, {});
    click(window, u"ai-order-confirm"_s);
    EXPECT_TRUE(
        shows(window, u"Сервер отклонил создание заказа. Вернитесь к данным и подготовьте подтверждение заново."_s));
    // After a 409 the server has refused for certain, so going back is allowed, unlike after a
    // lost answer.
    click(window, u"ai-order-back"_s);
    click(window, u"ai-order-prepare"_s);
    ASSERT_TRUE(shows(window, u"ai-order-confirm"_s));
    click(window, u"ai-order-back"_s);
    type(window, u"ai-order-customer-name"_s, u"Olga"_s);
    click(window, u"ai-order-prepare"_s);
    ASSERT_TRUE(shows(window, u"ai-order-confirm"_s));
    // The four preparations are: 0 fails with 500, 1 succeeds, 2 repeats it after the refused
    // confirm, and 3 has Olga instead of Anna. The key stays the same from 0 to 2 and changes with
    // the client, so a repeat stays the same order and another client does not.
    const auto key = [&](int index) {
        return service.requests("POST", prepare)[index].json().value("idempotency_key"_L1).toString();
    };
    EXPECT_EQ(key(0), key(2));
    EXPECT_NE(key(3), key(2)) << "another client is another order";

    // No confirm is under way, so closing the tab closes the dialog as well. Compare the test in
    // which the confirm is held and the dialog stays.
    assistant.closeWorkspaceTab(tab()->id());
    EXPECT_TRUE(hides(window, u"ai-order-creation-dialog"_s));
    EXPECT_EQ(created(), 0);
}

TEST_F(CreateOrderTest, whatCoreCorrectsMeanwhileIsPreparedAnewBeforeItIsCreated)
{
    prepareOrder();
    Construction corrected = tab()->construction().position().store().construction();
    corrected.width = 1350;
    // adopt brings in the width without an edit by the user, so the card stays open but still
    // describes the old window.
    tab()->construction().position().store().adopt(corrected);
    // Waits until the confirmed workspace has the new width and no confirming is under way.
    // Clicking earlier would test the draft before the correction had settled.
    const auto isConfirmed = [&] {
        const auto& workspace = tab()->construction().confirmedWorkspace();
        return workspace && editorConstructionOf(workspace->candidate).width == 1350
            && !tab()->construction().isConfirming();
    };
    ASSERT_TRUE(waitFor(isConfirmed));
    // The card was prepared for the old width. Confirming it is refused, and the order is created
    // only after a new card has shown 1350.
    click(window, u"ai-order-confirm"_s);
    EXPECT_TRUE(shows(window, u"Подтверждение устарело. Вернитесь и подготовьте его заново."_s));
    EXPECT_EQ(created(), 0);
    click(window, u"ai-order-back"_s);
    click(window, u"ai-order-prepare"_s);
    EXPECT_TRUE(shows(window, u"1350 × 1400 мм"_s));
    click(window, u"ai-order-confirm"_s);
    EXPECT_TRUE(hides(window, u"ai-order-creation-dialog"_s));
    EXPECT_EQ(created(), 1);
    assistant.closeWorkspaceTab(tab()->id());
    EXPECT_FALSE(shows(window, u"не сохранено"_s)) << "an order exists";
}

TEST_F(CreateOrderTest, theActionsOfADraftStandInOneRowHoweverNarrow)
{
    auto* bar = new WorkspaceActionBar(assistant, new DraftCalculateActions);
    const TestWindow narrow(bar, {540, 300});
    bar->refresh();
    const auto topOf = [&](const QString& name) {
        const QWidget* button = findShown(narrow, name);
        // The height is measured in the coordinates of the test window, so buttons with different
        // parents can be compared. The wait gives the layout time to settle.
        return button ? button->mapTo(&narrow, QPoint()).y() : -1;
    };
    EXPECT_TRUE(waitFor([&] { return topOf(u"ai-product-create-order"_s) == topOf(u"ai-product-cancel"_s); }));
}

TEST_F(CreateOrderTest, theFormSaysWhatIsMissing)
{
    // The name is left empty, the phone has four digits, the email has no @ and floor −11 is one
    // below the least allowed, −10. The four problems are shown together, and nothing is sent to
    // the server.
    orders.createOrderFromDraft();
    type(window, u"ai-order-customer-phone"_s, u"12-34"_s);
    type(window, u"ai-order-customer-email"_s, u"anna"_s);
    type(window, u"ai-order-floor"_s, u"-11"_s);
    click(window, u"ai-order-prepare"_s);
    for (const QString& problem :
        {u"Укажите клиента"_s, u"Проверьте телефон"_s, u"Проверьте email"_s, u"Допустимо от −10 до 300"_s})
        EXPECT_TRUE(shows(window, problem)) << problem.toStdString();
    EXPECT_TRUE(service.requests("POST", prepare).isEmpty());
}

} // namespace create_order_test
