/*
 * Adds a confirmed draft as a position to an existing order and checks that the order gains one
 * position or stays as it was. The constructor brings the draft to the point where order actions
 * may run and picks the target; choose opens the dialog, picks that order and waits for the
 * prepared card; a click on add confirms it. Preparing leaves the order alone, so items() may grow
 * only after a confirm. As with new orders, a lost answer is repeated under the same idempotency
 * key.
 */
#include "assistant/order_actions/order_action_gate.h"
#include "construction/edits/filling_edits.h"
#include "construction/geometry/area_keys.h"
#include "tests/assistant/assistant_fixture.h"
#include "tests/support/screen_driver.h"

namespace draft_orders_test {

using namespace Qt::StringLiterals;

const QString actions = u"/api/ai/product-drafts/workspace/actions/"_s;
// Built from actions, which has to stay above: constants in one file are initialised in the order
// in which they stand.
const QString preparePath = actions + u"prepare"_s, confirmPath = actions + u"confirm"_s;
const QString add = u"ai-workspace-add-confirm"_s, prepareAgain = u"ai-workspace-add-reprepare"_s;
const QString notKnown = u"Заказ не подтверждён. Если сеть прервалась, повторите этой же кнопкой: защита от дублей "
                         u"сохранит один результат."_s;

// A draft that Core has confirmed, and the first order that it may go into.
struct DraftOrdersTest : OrderingFixture {
    AiEligibleOrder target;
    qsizetype itemsBefore = 0;

    // EXPECT is used because the fatal ASSERT cannot be used in a constructor. The requests sent
    // so far are forgotten at the end, so that counts and keys in a test cover only what it does
    // itself.
    DraftOrdersTest()
    {
        say(u"новое "_s + completeWindow);
        EXPECT_TRUE(waitFor([&] { return canRunOrderActions(orderActionFactsOf(assistant)); }));
        target = finished(fetchEligibleOrders(client, demoMainProduction, {}, 0, 20)).items.first();
        itemsBefore = items();
        service.forgetRequests();
    }
    // The order is looked up anew at each call, so no pointer into the demo data is kept while the
    // server changes it.
    qsizetype items() { return service.data<DemoOrders>().find(target.orderId)->items.size(); }
    AiProductDraftTab& tab() const { return *assistant.activeProductDraftTab(); }
    // Returns once the size of the window is shown, which means the preparation has come and add
    // can be clicked.
    void choose()
    {
        assistant.addDraftToOrder();
        click(window, u"ai-workspace-order-"_s + target.orderId);
        EXPECT_TRUE(shows(window, u"1300 × 1400 мм"_s));
    }
    // Waits up to five seconds for a result and gives an empty optional if none comes, so
    // ASSERT_TRUE(result()) is both the wait and the check.
    std::optional<AiWorkspaceActionResult> result() const
    {
        waitFor([this] { return tab().orderResult().has_value(); }, std::chrono::seconds(5));
        return tab().orderResult();
    }
    qsizetype timesToldThatItStays() const
    {
        const QList<AiConversationMessage> messages = assistant.activeTabMessages();
        return std::ranges::count_if(messages, [](const AiConversationMessage& message) {
            const auto* text = message.blocks.first().as<AiTextBlock>();
            return text && text->text.contains(u"осталась прежней"_s);
        });
    }
    // Gives the different keys, not one for each request: two confirms with the same key count as
    // one, and a size of 2 means that a second action was begun.
    QStringList sentKeys(const QString& path) const
    {
        QStringList keys;
        for (const DemoRequest& request : service.requests("POST", path))
            keys << textOf(request.json(), u"idempotency_key");
        keys.removeDuplicates();
        return keys;
    }
};

TEST_F(DraftOrdersTest, aDraftBecomesAPositionOfTheChosenOrder)
{
    choose();
    EXPECT_EQ(items(), itemsBefore);
    click(window, add);
    EXPECT_TRUE(hides(window, add));
    EXPECT_EQ(items(), itemsBefore + 1);
    ASSERT_TRUE(result());
    EXPECT_EQ(result()->orderId, target.orderId);
    // The client has learned the new revision from the answer, one above that of the order when it
    // was picked.
    EXPECT_EQ(client.revisions().of(target.orderId), target.revision + 1);
}

TEST_F(DraftOrdersTest, aDraftThatWasFinishedByHandIsOrdered)
{
    say(u"новое окно 1300 на 1400, глухое, стеклопакет"_s);
    // The sentence leaves the draft ambiguous. What makes it fit for an order afterwards is not a
    // better sentence but an edit of the filling by hand.
    say(u"сделай красивее"_s); // nobody understands it
    const auto mayOrder = [&] { return canRunOrderActions(orderActionFactsOf(assistant)); };
    EXPECT_EQ(tab().draft()->status, AiProductDraftStatus::ambiguous);
    ASSERT_TRUE(waitFor([&] { return tab().construction().hasCatalogs(); }));
    EXPECT_FALSE(mayOrder());
    EditedPosition& position = tab().construction().position();
    const ConstructorCatalogItem glass = position.production().data().catalogs.glassTypes.first();
    // Three ways to settle the filling: no glass for the whole window, one glass for the root
    // area, or one glass as a general choice. They are applied one after another to the same
    // draft, and after each it must be possible to order.
    const std::function<Construction(const Construction&)> fillings[] = {
        [&](const Construction& edited) { return applyFillingMode(edited, GlassSelectionMode::withoutGlass); },
        [&](const Construction& edited) {
            return applyAreaFilling(edited, sectionAreaKey(edited.rootSection.paneId), glass);
        },
        [&](const Construction& edited) { return applyFillingChoice(edited, glass); }};
    for (const auto& filled : fillings) {
        position.store().edit(u"Заполнение"_s, filled);
        ASSERT_TRUE(waitFor(mayOrder)) << orderActionBlockReason(orderActionFactsOf(assistant)).toStdString();
        choose();
        click(window, u"Отменить"_s);
    }
    choose();
    click(window, add);
    EXPECT_TRUE(result());
}

TEST_F(DraftOrdersTest, whoeverOrdersAtOnceWaitsForCore)
{
    finished(assistant.openNewDraftTab());
    say(completeWindow);
    // Unlike the constructor, this does not wait until order actions may run. The dialog itself
    // has to wait for the confirmed draft.
    choose();
    click(window, add);
    EXPECT_TRUE(result());
}

TEST_F(DraftOrdersTest, aLostAnswerNeverMakesASecondPosition)
{
    choose();
    service.breakOff("POST", confirmPath);
    click(window, add);
    EXPECT_TRUE(shows(window, notKnown));
    EXPECT_FALSE(findShown(window, prepareAgain));

    click(window, u"Отменить"_s);
    EXPECT_TRUE(shows(window, u"Позиция могла быть добавлена"_s));
    click(window, u"Закрыть"_s);
    EXPECT_TRUE(hides(window, add));
    EXPECT_FALSE(tab().orderResult());

    // The condition asks for the dialog again on each try until it shows the unanswered confirm.
    // There is no choice of another order in between, since the position may already be in the
    // first one.
    const auto hasGoneOn = [&] {
        assistant.addDraftToOrder();
        return findShown(window, notKnown) != nullptr;
    };
    ASSERT_TRUE(waitFor(hasGoneOn)) << "nothing else may be chosen";
    click(window, add);
    EXPECT_TRUE(hides(window, add));
    EXPECT_EQ(items(), itemsBefore + 1);
    // Two confirms were sent, and one key proves that the second repeated the first. The server
    // answers it as replayed, and the order has one more position, not two.
    EXPECT_EQ(sentKeys(confirmPath).size(), 1);
    ASSERT_TRUE(result());
    EXPECT_EQ(result()->status, AiWorkspaceActionStatus::replayed);
}

TEST_F(DraftOrdersTest, aColleaguesChangeRefusesTheAdditionAndTheNextPreparationKnowsIt)
{
    choose();
    // The order moves on by one revision after the preparation, so the confirm refers to an older
    // state and is refused. The new preparation has its own key, which makes two in all.
    ++service.data<DemoOrders>().find(target.orderId)->revision;
    click(window, add);
    EXPECT_TRUE(shows(window, u"Заказ уже изменён"_s));
    EXPECT_EQ(items(), itemsBefore);
    EXPECT_FALSE(findShown(window, add)) << "it could only fail again";
    click(window, prepareAgain);
    EXPECT_TRUE(hides(window, prepareAgain));
    EXPECT_TRUE(shows(window, u"1300 × 1400 мм"_s));
    click(window, add);
    ASSERT_TRUE(result());
    EXPECT_EQ(items(), itemsBefore + 1);
    EXPECT_EQ(sentKeys(preparePath).size(), 2);
}

TEST_F(DraftOrdersTest, aFailedPreparationIsTriedAgain)
{
    service.answer("POST", preparePath, 500, {});
    assistant.addDraftToOrder();
    click(window, u"ai-workspace-order-"_s + target.orderId);
    EXPECT_TRUE(shows(window, u"Core не подготовил действие. Ничего не изменено."_s));
    EXPECT_FALSE(findShown(window, add));
    click(window, u"Повторить"_s);
    EXPECT_TRUE(shows(window, u"1300 × 1400 мм"_s));
    // No confirm was sent, so closing needs no warning, unlike after a lost answer.
    click(window, u"Отменить"_s); // there is nothing to warn of
    EXPECT_TRUE(hides(window, add));
    EXPECT_TRUE(service.requests("POST", confirmPath).isEmpty());
}

TEST_F(DraftOrdersTest, aDraftThatGoesWhileItIsAddedIsToldInTheChat)
{
    choose();
    const auto held = service.hold("POST", confirmPath);
    click(window, add);
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    // Neither Escape nor the loss of the tab may close the dialog while the confirm is under way.
    // It closes when the answer is there, and the result goes to the chat that is active then.
    press(window, Qt::Key_Escape);
    assistant.closeWorkspaceTab(tab().id());
    EXPECT_TRUE(findShown(window, add)) << "nobody would learn what became of it";
    held->letGo();
    EXPECT_TRUE(hides(window, add));
    const auto isTold = [&] {
        return assistant.activeTabMessages().last().blocks.first().as<AiOrderActionResultBlock>() != nullptr;
    };
    EXPECT_TRUE(waitFor(isTold));
    EXPECT_EQ(items(), itemsBefore + 1);
}

TEST_F(DraftOrdersTest, whatCoreCorrectsMeanwhileIsPreparedAnewBeforeItIsAdded)
{
    choose();
    Construction corrected = tab().construction().position().store().construction();
    corrected.width = 1350;
    tab().construction().position().store().adopt(corrected);
    // Waiting for the unconfirmed edit comes first. Without it the next wait could end at once on
    // the state before the correction.
    ASSERT_TRUE(waitFor([&] { return tab().construction().hasUnconfirmedEdits(); }));
    ASSERT_TRUE(waitFor([&] { return canRunOrderActions(orderActionFactsOf(assistant)); }));
    click(window, add);
    click(window, u"Подготовить заново"_s);
    EXPECT_TRUE(shows(window, u"1350 × 1400 мм"_s));
    EXPECT_EQ(items(), itemsBefore) << "nobody had seen that window";
    click(window, add);
    EXPECT_TRUE(result());
    EXPECT_EQ(items(), itemsBefore + 1);
}

TEST_F(DraftOrdersTest, anotherDraftClosesWhatWasPreparedForTheOldOne)
{
    choose();
    // An edit by the user closes the prepared card, whereas a width taken over with adopt leaves
    // it open to be prepared anew.
    tab().construction().position().store().edit(u"Ширина"_s, [](Construction edited) {
        edited.width = 1500;
        return edited;
    });
    EXPECT_TRUE(hides(window, add));
    EXPECT_TRUE(service.requests("POST", confirmPath).isEmpty());
}

TEST_F(DraftOrdersTest, theResultStandsBesideThatWindowOnly)
{
    choose();
    click(window, add);
    ASSERT_TRUE(result());
    ConstructorStore& store = tab().construction().position().store();
    store.edit(u"Ширина"_s, [](Construction edited) {
        edited.width = 1500;
        return edited;
    });
    // The result goes as soon as the window differs from the one that was ordered, and it does not
    // return when the changed draft is confirmed. The chat says once that the position in the
    // order stayed as it was.
    EXPECT_FALSE(tab().orderResult());
    EXPECT_TRUE(waitFor([&] { return canRunOrderActions(orderActionFactsOf(assistant)); }));
    EXPECT_FALSE(tab().orderResult());
    EXPECT_EQ(timesToldThatItStays(), 1);
}

TEST_F(DraftOrdersTest, whatIsSaidAfterwardsIsNotTakenForAChangeOfTheOrder)
{
    choose();
    click(window, add);
    ASSERT_TRUE(result());
    EXPECT_EQ(timesToldThatItStays(), 0);
    say(u"золотой дуб"_s);
    // The first change after the order brings the notice, the second does not repeat it: the count
    // goes 0, 1, 1.
    EXPECT_EQ(timesToldThatItStays(), 1);
    say(u"антрацит"_s);
    EXPECT_EQ(timesToldThatItStays(), 1);
}

} // namespace draft_orders_test
