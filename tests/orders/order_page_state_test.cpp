#include "orders/open_order/order_page_state.h"

#include "order_data/commercial_state.h"
#include "order_data/offer_issue.h"
#include "order_data/order_item_requests.h"
#include "order_data/order_requests.h"
#include "orders/page/responsible_manager.h"
#include "orders/positions/position_operations.h"
#include "orders/prices/recalculate_order.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/page_services.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>
#include <QTest>

namespace order_page_state_test {

using namespace Qt::StringLiterals;

namespace {

const QString conflict = u"Заказ уже изменён"_s;

// Somebody's open page of an order, without its window.
struct OpenOrder {
    OpenOrder(const DemoService& service, const QString& orderId, const QString& email = u"manager@rivton.test"_s)
        : api(service, email), state(api, navigation, dialogs, dialogs, orderId)
    {
        QObject::connect(&state, &OrderPageState::orderGone, &state, [this] { ++timesLeft; });
        finished(state.reloadOrderDetail());
    }
    int quantityOf(const QString& itemId) const
    {
        const auto item = findMapById(state.order().value("items"_L1), itemId);
        return item ? state.shownQuantityOf(*item) : 0;
    }

    SignedInClient api;
    NotedNavigation navigation;
    AnsweredDialogs dialogs;
    OrderPageState state;
    int timesLeft = 0;
};

class OrderPageStateTest : public testing::Test {
protected:
    OrderPageStateTest()
    {
        const QList<QJsonObject> items = orderItemsOf(mine.state.order());
        kitchen = textOf(items[0], u"id");
        bedroom = textOf(items[1], u"id");
    }
    int storedQuantity(const QString& itemId)
    {
        return storedItemQuantity(finished(fetchOrderFull(mine.api, orderId)), itemId).value_or(0);
    }
    QString pathOf(const QString& rest = {}) const { return orderPath(orderId, rest); }

    DemoService service;
    QString orderId = sampleOrderId(SampleOrder::changedSinceOffer);
    OpenOrder mine{service, orderId};
    QString kitchen, bedroom; // positions
};

} // namespace

TEST_F(OrderPageStateTest, aLateAnswerNeverReplacesANewerOne)
{
    const auto held = service.hold("GET", pathOf(u"/full"_s));
    const auto older = mine.state.reloadOrderDetail();
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    finished(putItemComment(mine.api, orderId, kitchen, u"Новое"_s, {}));
    EXPECT_EQ(finished(mine.state.reloadOrderDetail()), OrderDetailLoadOutcome::applied);
    held->letGo();
    EXPECT_EQ(finished(older), OrderDetailLoadOutcome::superseded);
    EXPECT_EQ(textOf(*findMapById(mine.state.order().value("items"_L1), kitchen), u"notes"), u"Новое"_s);
    EXPECT_FALSE(mine.state.isLoading());
}

TEST_F(OrderPageStateTest, anAnswerOlderThanThePageIsAskedForAgain)
{
    const QJsonObject shown = mine.state.order();
    QJsonObject older = shown;
    older.insert("revision"_L1, *readRevision(shown) - 1);
    older.insert("address"_L1, u"Старый адрес"_s);
    service.answer("GET", pathOf(u"/full"_s), 200, older);
    EXPECT_EQ(finished(mine.state.reloadOrderDetail()), OrderDetailLoadOutcome::applied);
    EXPECT_EQ(mine.state.order(), shown);

    service.answer("GET", pathOf(), 200, older);
    service.answer("GET", pathOf(u"/full"_s), 200, older);
    finished(mine.state.comeIntoSight());
    EXPECT_EQ(mine.state.order(), shown);

    for (int attempt = 0; attempt < 2; ++attempt)
        service.answer("GET", pathOf(u"/full"_s), 200, older);
    EXPECT_EQ(finished(mine.state.reloadOrderDetail()), OrderDetailLoadOutcome::failed);
    EXPECT_EQ(mine.state.loadErrorText(), u"Не удалось загрузить актуальную версию заказа"_s);
    EXPECT_EQ(mine.state.order(), shown);
}

TEST_F(OrderPageStateTest, aFailedLoadIsMadeUpForWhenThePageComesIntoSight)
{
    service.answer("GET", pathOf(u"/full"_s), 502, {});
    ASSERT_EQ(finished(mine.state.reloadOrderDetail()), OrderDetailLoadOutcome::failed);
    finished(mine.state.comeIntoSight());
    EXPECT_EQ(mine.state.loadErrorText(), QString());
}

TEST(OrderPageWithoutServer, tellsThatAQuantityIsNotSaved)
{
    const QString orderId = sampleOrderId(SampleOrder::changedSinceOffer);
    auto service = std::make_unique<DemoService>();
    OpenOrder mine(*service, orderId);
    const QString kitchen = textOf(orderItemsOf(mine.state.order()).first(), u"id");
    const int before = mine.quantityOf(kitchen);
    service.reset();
    QTest::qWait(50); // the open connections end

    mine.state.changeItemQuantity(kitchen, before + 1);
    EXPECT_FALSE(finished(mine.state.flushPendingQuantities()));
    EXPECT_EQ(mine.dialogs.told, QStringList{u"Не удалось сохранить количество"_s});
    EXPECT_EQ(mine.quantityOf(kitchen), before);
}

// Two people in one order.

TEST_F(OrderPageStateTest, twoMembersCountAndBothNumbersStand)
{
    OpenOrder colleague(service, orderId, u"owner@rivton.test"_s);
    colleague.state.changeItemQuantity(bedroom, 7);
    ASSERT_TRUE(finished(colleague.state.flushPendingQuantities()));

    mine.dialogs.answers << true; // load the colleague's work
    mine.state.changeItemQuantity(kitchen, 9);
    EXPECT_FALSE(finished(mine.state.flushPendingQuantities()));
    EXPECT_TRUE(waitFor([&] { return storedQuantity(kitchen) == 9; }));
    EXPECT_EQ(mine.dialogs.asked, QStringList{conflict});
    EXPECT_EQ(mine.quantityOf(kitchen), 9);
    EXPECT_EQ(mine.quantityOf(bedroom), 7);
    EXPECT_EQ(storedQuantity(bedroom), 7);
}

TEST_F(OrderPageStateTest, aNumberThatTheColleagueChangedIsNotOverwritten)
{
    OpenOrder colleague(service, orderId, u"owner@rivton.test"_s);
    colleague.state.changeItemQuantity(kitchen, 7);
    ASSERT_TRUE(finished(colleague.state.flushPendingQuantities()));

    mine.dialogs.answers << true;
    mine.state.changeItemQuantity(kitchen, 9);
    EXPECT_FALSE(finished(mine.state.flushPendingQuantities()));
    EXPECT_TRUE(waitFor([&] { return mine.quantityOf(kitchen) == 7; }));
    EXPECT_FALSE(mine.state.hasPendingQuantities());
}

TEST_F(OrderPageStateTest, aWriteGoesOutUnderWhatTheMemberSees)
{
    SignedInClient colleague(service, u"senior@rivton.test"_s);
    finished(putOrder(colleague, orderId, {{u"notes"_s, u"Позвонить"_s}}, mine.state.orderRevision()));
    finished(fetchOrder(mine.api, orderId)); // another page has seen it
    EXPECT_FALSE(finished(mine.state.write(
        [&](std::optional<int> revision) { return deleteItemRequest(mine.api, orderId, kitchen, revision); })));
    EXPECT_EQ(mine.dialogs.asked, QStringList{conflict});
    EXPECT_TRUE(findMapById(finished(fetchOrderFull(mine.api, orderId)).value("items"_L1), kitchen));
}

// The same order is open in two sections of one program.
TEST_F(OrderPageStateTest, whatWasCountedInAnotherSectionIsCountedOn)
{
    AnsweredDialogs dialogs;
    OrderPageState other(mine.api, mine.navigation, dialogs, dialogs, orderId);
    finished(other.reloadOrderDetail());
    mine.state.changeItemQuantity(kitchen, 40);
    const auto held = service.hold("PUT", pathOf(u"/items/"_s + kitchen));
    const auto comingBack = other.comeIntoSight();
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    QTest::qWait(1500); // longer than pages wait for other changes
    EXPECT_FALSE(other.takesChanges());
    held->letGo();
    finished(comingBack);
    EXPECT_TRUE(other.takesChanges());
    EXPECT_EQ(storedItemQuantity(other.order(), kitchen), 40);
}

TEST_F(OrderPageStateTest, aPositionThatTheColleagueDeletedEndsTheCounting)
{
    OpenOrder colleague(service, orderId, u"owner@rivton.test"_s);
    ASSERT_TRUE(finished(colleague.state.write(
        [&](std::optional<int> revision) { return deleteItemRequest(colleague.api, orderId, kitchen, revision); })));

    mine.dialogs.answers << true;
    mine.state.changeItemQuantity(kitchen, 9);
    mine.state.changeItemQuantity(bedroom, 4);
    EXPECT_FALSE(finished(mine.state.flushPendingQuantities()));
    EXPECT_TRUE(waitFor([&] { return storedQuantity(bedroom) == 4; }));
    EXPECT_EQ(mine.dialogs.asked, QStringList{conflict}); // one question for both
    EXPECT_FALSE(findMapById(mine.state.order().value("items"_L1), kitchen));
    EXPECT_EQ(mine.timesLeft, 0);
}

TEST_F(OrderPageStateTest, whoKeepsTheOldStateChangesNothing)
{
    SignedInClient colleague(service, u"owner@rivton.test"_s);
    finished(fetchOrder(colleague, orderId));
    finished(putItemComment(colleague, orderId, bedroom, u"Новое"_s, {}));
    mine.state.changeItemQuantity(kitchen, 9);
    const int before = storedQuantity(kitchen);
    EXPECT_FALSE(finished(mine.state.flushPendingQuantities()));
    EXPECT_TRUE(waitFor([&] { return mine.dialogs.asked == QStringList{conflict}; }));
    EXPECT_EQ(mine.quantityOf(kitchen), before);
    EXPECT_EQ(mine.dialogs.told, QStringList{u"Не удалось сохранить количество"_s});
}

// What the server refuses.

TEST_F(OrderPageStateTest, takenRightsMakeThePageReadOnly)
{
    QJsonObject readOnly = mine.state.order();
    readOnly.insert("access"_L1, QJsonObject());
    service.answer("PUT", pathOf(u"/items/"_s + kitchen), DemoReply::failure(403, u"Нельзя"_s, u"order_read_only"_s));
    service.answer("GET", pathOf(u"/full"_s), 200, readOnly);
    mine.state.changeItemQuantity(kitchen, 9);
    EXPECT_FALSE(finished(mine.state.flushPendingQuantities()));
    EXPECT_TRUE(waitFor([&] { return !mine.state.canEdit(); }));
    EXPECT_TRUE(waitFor(
        [&] { return mine.dialogs.told.contains(u"Права изменились: заказ доступен только для просмотра"_s); }));
}

TEST_F(OrderPageStateTest, anOrderThatHasGoneTakesItsPageAlongOnce)
{
    service.answer("GET", pathOf(u"/full"_s), DemoReply::failure(404, u"Заказ не найден"_s));
    service.answer("GET", pathOf(u"/full"_s), DemoReply::failure(404, u"Заказ не найден"_s));
    EXPECT_EQ(finished(mine.state.reloadOrderDetail()), OrderDetailLoadOutcome::unavailable);
    EXPECT_EQ(finished(mine.state.reloadOrderDetail()), OrderDetailLoadOutcome::unavailable);
    EXPECT_EQ(mine.dialogs.told, QStringList{u"Заказ больше недоступен"_s});
    EXPECT_EQ(mine.timesLeft, 1);
}

TEST_F(OrderPageStateTest, aPositionThatHasGoneLeavesTheOrderOpen)
{
    const bool isDone = finished(mine.state.write(
        [&](std::optional<int> revision) { return postItemDuplicate(mine.api, orderId, u"none"_s, revision); }));
    EXPECT_FALSE(isDone);
    EXPECT_EQ(mine.dialogs.told, QStringList{u"Ошибка: Позиция не найдена"_s});
    EXPECT_EQ(mine.timesLeft, 0);
}

TEST_F(OrderPageStateTest, aWriteWhoseAnswerWasLostShowsAndBlocksNothing)
{
    const auto duplicate = [&](std::optional<int> revision) {
        return postItemDuplicate(mine.api, orderId, kitchen, revision);
    };
    const auto count = orderItemsOf(mine.state.order()).size();
    service.breakOff("POST", pathOf(u"/items/"_s + kitchen + u"/duplicate"_s));
    EXPECT_FALSE(finished(mine.state.write(duplicate)));
    EXPECT_TRUE(waitFor([&] { return orderItemsOf(mine.state.order()).size() == count + 1; }));
    EXPECT_TRUE(finished(mine.state.write(duplicate)));
    EXPECT_TRUE(mine.dialogs.asked.isEmpty()); // nobody is said to have changed the order
}

// Whoever can say what to look for hears what has become of it.
TEST_F(OrderPageStateTest, aWriteWhoseAnswerWasLostIsLookedFor)
{
    const auto comment = [&](std::optional<int> revision) {
        return putItemComment(mine.api, orderId, kitchen, u"Ручка белая"_s, revision);
    };
    const auto isThere = [&](const QJsonObject& order) {
        return textOf(*findMapById(order.value("items"_L1), kitchen), u"notes") == u"Ручка белая"_s;
    };
    const QString path = pathOf(u"/items/"_s + kitchen);
    service.answer("PUT", path, DemoReply{.status = 502, .raw = "<html>"}); // it never got there
    EXPECT_FALSE(finished(mine.state.write(comment, isThere)));
    service.breakOff("PUT", path);
    EXPECT_TRUE(finished(mine.state.write(comment, isThere)));
    EXPECT_EQ(mine.dialogs.told.size(), 1);
    EXPECT_TRUE(finished(mine.state.write(comment, isThere))); // under the revision that the lost one made
    EXPECT_TRUE(mine.dialogs.asked.isEmpty());
}

// The server is still at work when the member presses again: only a copy that he can't see yet is the answer to that.
TEST_F(OrderPageStateTest, aCopyThatArrivesLateIsMadeOnce)
{
    QWidget screen;
    PositionOperations operations(mine.state, screen);
    SignedInClient line(service);
    enum { unseen, foundByAnotherWrite, seen };
    for (const auto late : {unseen, foundByAnotherWrite, seen}) {
        const auto count = orderItemsOf(mine.state.order()).size();
        service.answer("POST", pathOf(u"/items/"_s + kitchen + u"/duplicate"_s), {.status = 504, .raw = "<html>"});
        finished(operations.duplicateOrderItem(kitchen));
        EXPECT_NE(mine.dialogs.told.last(), u"Позиция продублирована"_s);
        service.answer("PUT", pathOf(u"/items/"_s + bedroom), 500, {}); // what fails next makes nobody forget it
        mine.state.changeItemQuantity(bedroom, 7);
        EXPECT_FALSE(finished(mine.state.flushPendingQuantities()));
        finished(postItemDuplicate(line, orderId, kitchen, mine.state.orderRevision()));
        if (late == foundByAnotherWrite)
            mine.state.changeItemQuantity(bedroom, 8);
        if (late == seen)
            finished(mine.state.reloadOrderDetail());
        finished(operations.duplicateOrderItem(kitchen));
        EXPECT_EQ(mine.dialogs.told.last(), u"Позиция продублирована"_s);
        EXPECT_EQ(orderItemsOf(mine.state.order()).size(), count + (late == seen ? 2 : 1));
    }
    EXPECT_TRUE(mine.dialogs.asked.isEmpty());
}

// A house has many windows of one size.
TEST_F(OrderPageStateTest, theLateCopyOfOneWindowIsNotThatOfAnother)
{
    DemoOrder& order = *service.data<DemoOrders>().find(orderId);
    for (const auto& key : {u"width_mm"_s, u"height_mm"_s})
        order.items[1].insert(key, order.items[0].value(key));
    finished(mine.state.reloadOrderDetail());
    QWidget screen;
    PositionOperations operations(mine.state, screen);
    const auto count = order.items.size();
    service.answer("POST", pathOf(u"/items/"_s + kitchen + u"/duplicate"_s), {.status = 504, .raw = "<html>"});
    finished(operations.duplicateOrderItem(kitchen));
    SignedInClient line(service);
    finished(postItemDuplicate(line, orderId, kitchen, mine.state.orderRevision()));
    finished(operations.duplicateOrderItem(bedroom));
    ASSERT_EQ(order.items.size(), count + 2);
    EXPECT_EQ(order.items.last().value("configuration"_L1), order.items[1].value("configuration"_L1));
    EXPECT_TRUE(mine.dialogs.asked.isEmpty());
}

// Whatever was not answered, and whatever comes next.
TEST_F(OrderPageStateTest, onesOwnLateWriteIsBlamedOnNobody)
{
    const auto comment = [this](OpenOrder& open, const QString& text) {
        return open.state.write(
            [&](std::optional<int> revision) { return putItemComment(open.api, orderId, kitchen, text, revision); },
            [=, this](const QJsonObject& order) {
                return textOf(*findMapById(order.value("items"_L1), kitchen), u"notes") == text;
            });
    };
    const auto count = [this](OpenOrder& open, int quantity) {
        open.state.changeItemQuantity(bedroom, quantity);
        return open.state.flushPendingQuantities();
    };
    SignedInClient line(service); // by which the lost one arrives
    for (int quantity = 11; quantity < 14; ++quantity) {
        const bool isComment = quantity % 2;
        const QString text = QString::number(quantity), path = pathOf(u"/items/"_s + (isComment ? kitchen : bedroom));
        service.answer("PUT", path, {.status = 504, .raw = "<html>"});
        EXPECT_FALSE(finished(isComment ? comment(mine, text) : count(mine, quantity)));
        finished(updateOrderItem(line, orderId, isComment ? kitchen : bedroom,
            service.requests("PUT", path).last().json(), mine.state.orderRevision()));
        EXPECT_TRUE(finished(isComment ? count(mine, quantity) : comment(mine, text)));
    }
    EXPECT_TRUE(mine.dialogs.asked.isEmpty());
}

// Its notice keeps off what can be pressed, and has to see that first.
TEST_F(OrderPageStateTest, aFailureIsToldOnceThePageCanBeUsedAgain)
{
    struct : AnsweredDialogs {
        std::function<void()> onTold;
        void tell(const QString& message, const TopToastOptions& options) override
        {
            onTold();
            AnsweredDialogs::tell(message, options);
        }
    } notices;
    OrderPageState state(mine.api, mine.navigation, notices, notices, orderId);
    finished(state.reloadOrderDetail());
    bool looksBlocked = false;
    QObject::connect(&state, &State::changed, [&] { looksBlocked = state.isOrderPageBlocked(); });
    notices.onTold = [&] { EXPECT_FALSE(looksBlocked); };
    QWidget screen;
    service.answer("GET", u"/api/orders/responsible-managers"_s, 500, {});
    finished(setResponsibleManager(state, screen));
    finished(state.write(
        [&](std::optional<int> revision) { return postItemDuplicate(mine.api, orderId, u"none"_s, revision); }));
    EXPECT_EQ(notices.told.size(), 2);
}

// What may happen at the same time.

TEST_F(OrderPageStateTest, anOperationOnTheWholeOrderHasItForItself)
{
    auto small = mine.state.beginOrderOperation();
    EXPECT_TRUE(mine.state.isOrderPageBlocked());
    EXPECT_FALSE(mine.state.takeQuantitySaveHold());
    small.reset();
    const auto whole = mine.state.takeQuantitySaveHold();
    EXPECT_TRUE(whole);
    EXPECT_FALSE(mine.state.beginOrderOperation());
    EXPECT_FALSE(finished(mine.state.write(
        [&](std::optional<int> revision) { return deleteItemRequest(mine.api, orderId, kitchen, revision); })));
    EXPECT_TRUE(service.requests("DELETE").isEmpty());
}

TEST_F(OrderPageStateTest, theTotalFollowsTheQuantities)
{
    const double before = numberOf(mine.state.order(), u"total_price");
    mine.state.changeItemQuantity(kitchen, 50);
    ASSERT_TRUE(finished(mine.state.flushPendingQuantities()));
    EXPECT_TRUE(waitFor([&] { return numberOf(mine.state.order(), u"total_price") > before; }));
    EXPECT_EQ(mine.quantityOf(kitchen), 50);
}

// Hundreds of positions are megabytes.
TEST_F(OrderPageStateTest, aQuantityReadsThePositionsOnlyWhenOtherPricesMayHaveMoved)
{
    OpenOrder open(service, sampleOrderId(SampleOrder::everyConstruction)); // without an offer
    const QString path = orderPath(open.state.orderId(), u"/full"_s),
                  id = orderIdOf(orderItemsOf(open.state.order())[0]);
    QJsonObject& neighbour = service.data<DemoOrders>().find(open.state.orderId())->items[1];
    service.answer("GET", path, 500, {});
    finished(open.state.reloadOrderDetail());
    for (const bool isNeighbourDearer : {false, true}) {
        service.forgetRequests();
        if (isNeighbourDearer) // as where whole bars are paid for
            neighbour.insert("unit_price"_L1, numberOf(neighbour, u"unit_price") + 100);
        open.state.changeItemQuantity(id, 7 + isNeighbourDearer);
        ASSERT_TRUE(finished(open.state.writeQuantities()));
        ASSERT_TRUE(waitFor([&] { return open.state.isTotalSettled(); }));
        EXPECT_EQ(open.state.loadErrorText(), QString()); // all that is shown is up to date
        EXPECT_EQ(service.requests("GET", path).size(), isNeighbourDearer);
        const QJsonObject now = finished(fetchOrderFull(open.api, open.state.orderId()));
        for (const QString& key : {u"total_price"_s, u"revision"_s, u"items"_s})
            EXPECT_EQ(open.state.order().value(key), now.value(key)) << qPrintable(key);
    }
}

// A run of clicks whose last one fails.
TEST_F(OrderPageStateTest, theTotalIsReadWhicheverQuantityCameLast)
{
    for (const int status : {422, 409}) {
        mine.state.changeItemQuantity(kitchen, status);
        mine.state.changeItemQuantity(bedroom, status);
        service.answer("PUT", pathOf(u"/items/"_s + bedroom), status, {});
        EXPECT_FALSE(finished(mine.state.flushPendingQuantities()));
        EXPECT_TRUE(waitFor([&] { return mine.state.isTotalSettled(); })) << status;
        EXPECT_EQ(storedItemQuantity(mine.state.order(), kitchen), status);
    }
}

// What the offer's lines say comes with the positions only.
TEST_F(OrderPageStateTest, theOfferStaysChangedAfterAQuantity)
{
    ASSERT_TRUE(hasChangedSinceOffer(mine.state.order()));
    mine.state.changeItemQuantity(kitchen, 50);
    ASSERT_TRUE(finished(mine.state.flushPendingQuantities()));
    ASSERT_TRUE(waitFor([&] { return storedItemQuantity(mine.state.order(), kitchen) == 50; }));
    EXPECT_TRUE(hasChangedSinceOffer(mine.state.order()));
}

// The sum of what the lines show; the sample has no discount.
static double sumOfLines(const OrderPageState& state)
{
    double sum = 0;
    for (const QJsonObject& item : orderItemsOf(state.order())) {
        const QJsonObject current = state.lastRecalcResults().value(textOf(item, u"id"));
        const double price = numberOf(current, u"unit_price");
        sum += (price > 0 ? price : numberOf(item, u"unit_price")) * state.shownQuantityOf(item);
    }
    return sum;
}

TEST_F(OrderPageStateTest, theTotalBelongsToThePricesThatAreShown)
{
    const auto fits = [&] {
        return std::abs(sumOfLines(mine.state) - numberOf(mine.state.order(), u"total_price")) < 1;
    };
    EXPECT_TRUE(fits());
    finished(recalculateOrder(mine.state)); // a preview: an offer is issued
    EXPECT_TRUE(fits());
    EXPECT_FALSE(mine.state.lastRecalcResults().isEmpty());
    finished(mine.state.reloadOrderDetail({.keepRecalcResults = true, .keepPreview = true}));
    EXPECT_TRUE(fits());
    mine.state.changeItemQuantity(kitchen, 50);
    ASSERT_TRUE(finished(mine.state.flushPendingQuantities()));
    ASSERT_TRUE(waitFor([&] { return storedItemQuantity(mine.state.order(), kitchen) == 50; }));
    EXPECT_TRUE(fits());
}

// The sum of what was calculated never stands under the positions of what a colleague has saved since.
TEST_F(OrderPageStateTest, aColleagueSavesWhileTheOrderIsCalculated)
{
    for (const SampleOrder sample :
        {SampleOrder::changedSinceOffer, SampleOrder::everyConstruction}) { // preview, saved
        OpenOrder open(service, sampleOrderId(sample));
        OpenOrder colleague(service, open.state.orderId(), u"owner@rivton.test"_s);
        const QString path = orderPath(open.state.orderId(), u"/recalculate"_s)
            + (hasActiveOffer(open.state.order()) ? u"/preview"_s : QString());
        const QString item = textOf(orderItemsOf(open.state.order()).first(), u"id");
        const auto held = service.hold("POST", path);
        const auto calculating = recalculateOrder(open.state);
        ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
        finished(fetchOrder(colleague.api, open.state.orderId()));
        finished(updateOrderItem(colleague.api, open.state.orderId(), item, {{u"quantity"_s, 50}}, {}));
        held->letGo();
        finished(calculating);
        EXPECT_EQ(storedItemQuantity(open.state.order(), item), 50);
        EXPECT_LT(std::abs(sumOfLines(open.state) - numberOf(open.state.order(), u"total_price")), 1);
        EXPECT_EQ(service.requests("POST", path).size(), 2) << "calculated again";
    }
}

// It may take a server longer than a gateway waits.
TEST_F(OrderPageStateTest, aRecalculationWithoutAnAnswerIsLookedForAndBlamedOnNobody)
{
    OpenOrder open(service, sampleOrderId(SampleOrder::everyConstruction)); // without an offer
    const QString path = orderPath(open.state.orderId(), u"/recalculate"_s),
                  item = orderIdOf(orderItemsOf(open.state.order())[0]);
    finished(recalculateOrder(open.state));
    const QString done = open.dialogs.told.last();
    service.breakOff("POST", path);
    finished(recalculateOrder(open.state));
    EXPECT_EQ(open.dialogs.told, QStringList({done, done}));

    service.answer("POST", path, {.status = 504, .raw = "<html>"});
    finished(recalculateOrder(open.state));
    EXPECT_NE(open.dialogs.told.last(), done);
    SignedInClient line(service);
    finished(postRecalculate(line, open.state.orderId(), open.state.orderRevision()));
    open.state.changeItemQuantity(item, 7);
    EXPECT_TRUE(finished(open.state.flushPendingQuantities()));
    EXPECT_TRUE(open.dialogs.asked.isEmpty());
}

TEST_F(OrderPageStateTest, aSumOfPositionsThatCouldNotBeReadIsNotShown)
{
    SignedInClient colleague(service, u"owner@rivton.test"_s);
    finished(fetchOrder(colleague, orderId));
    finished(updateOrderItem(colleague, orderId, kitchen, {{u"quantity"_s, 50}}, {}));
    service.answer("GET", pathOf(u"/full"_s), 500, {});
    const QJsonObject before = mine.state.order();
    finished(recalculateOrder(mine.state));
    EXPECT_EQ(mine.state.order(), before);
    finished(recalculateOrder(mine.state));
    EXPECT_EQ(storedItemQuantity(mine.state.order(), kitchen), 50);
    EXPECT_LT(std::abs(sumOfLines(mine.state) - numberOf(mine.state.order(), u"total_price")), 1);
}

TEST_F(OrderPageStateTest, aTotalThatCouldNotBeReadAfterAQuantityIsNotTakenForTheNewOne)
{
    const double before = numberOf(mine.state.order(), u"total_price");
    EXPECT_TRUE(mine.state.isTotalSettled());
    service.answer("GET", pathOf(u"/full"_s), 500, {});
    mine.state.changeItemQuantity(kitchen, 50);
    EXPECT_FALSE(mine.state.isTotalSettled());
    ASSERT_TRUE(waitFor([&] { return mine.state.isTotalSettled(); })) << "one failure is made up for";
    EXPECT_GT(numberOf(mine.state.order(), u"total_price"), before);

    for (int attempt = 0; attempt < 2; ++attempt)
        service.answer("GET", pathOf(u"/full"_s), 500, {});
    mine.state.changeItemQuantity(kitchen, 51);
    ASSERT_TRUE(waitFor([&] { return !mine.state.loadErrorText().isEmpty(); })) << "with \"Повторить\"";
    EXPECT_FALSE(mine.state.isTotalSettled());
    finished(mine.state.reloadOrderDetail());
    EXPECT_TRUE(mine.state.isTotalSettled());
}

// The price of a position is the order's. What was recalculated goes with the window that it was recalculated for.
TEST_F(OrderPageStateTest, anEditedPositionHasItsNewPrice)
{
    OpenOrder other(service, sampleOrderId(SampleOrder::everyConstruction)); // without an offer
    const QString id = textOf(orderItemsOf(other.state.order()).first(), u"id");
    const auto neighbour = textOf(orderItemsOf(other.state.order())[1], u"id");
    finished(recalculateOrder(other.state));
    ASSERT_TRUE(other.state.lastRecalcResults().contains(id));
    const auto editing = other.state.openOrderItem(id);
    ASSERT_TRUE(waitFor([&] { return other.navigation.pushed != nullptr; }));
    QJsonObject window = *findMapById(other.state.order().value("items"_L1), id);
    QJsonObject wider = objectOf(window, u"configuration");
    wider.insert("width"_L1, numberOf(wider, u"width") + 200);
    window.insert("configuration"_L1, wider);
    const QJsonObject saved =
        finished(updateOrderItem(other.api, other.state.orderId(), id, window, other.state.orderRevision()));
    other.navigation.pushed->give(PositionEditorResult{readRevision(saved), id});
    finished(editing);
    EXPECT_FALSE(other.state.lastRecalcResults().contains(id));
    EXPECT_TRUE(other.state.lastRecalcResults().contains(neighbour));
    other.state.changeItemQuantity(neighbour, 9);
    ASSERT_TRUE(finished(other.state.flushPendingQuantities()));
    ASSERT_TRUE(waitFor([&] { return storedItemQuantity(other.state.order(), neighbour) == 9; }));
    EXPECT_TRUE(other.state.lastRecalcResults().contains(neighbour)) << "another quantity leaves the price of one";
}

// After a write whose reload fails: the prices are new, and the next click blames nobody.
TEST_F(OrderPageStateTest, aFailedReloadAfterARecalculationLeavesThePageUsable)
{
    OpenOrder other(service, sampleOrderId(SampleOrder::everyConstruction)); // without an offer
    const QString id = textOf(orderItemsOf(other.state.order()).first(), u"id");
    service.answer("GET", orderPath(other.state.orderId(), u"/full"_s), 500, {});
    finished(recalculateOrder(other.state));
    EXPECT_FALSE(other.state.loadErrorText().isEmpty());
    ASSERT_EQ(service.requests("POST", orderPath(other.state.orderId(), u"/recalculate"_s)).size(), 1);
    other.state.changeItemQuantity(id, 9);
    EXPECT_TRUE(finished(other.state.flushPendingQuantities()));
    EXPECT_TRUE(other.dialogs.asked.isEmpty());
    EXPECT_TRUE(other.state.loadErrorText().isEmpty()) << "whoever goes on sees the order as it is";
}

// Every write goes on from its answer, although the order could not be read again.
TEST_F(OrderPageStateTest, aFailedReloadAfterAnOfferBlamesNobody)
{
    finished(postIssueCommercialOffer(mine.api, orderId, {}, mine.state.orderRevision()));
    service.answer("GET", pathOf(u"/full"_s), 500, {});
    EXPECT_EQ(finished(mine.state.reloadOrderDetail()), OrderDetailLoadOutcome::failed);
    mine.state.changeItemQuantity(kitchen, 9);
    EXPECT_TRUE(finished(mine.state.flushPendingQuantities()));
    EXPECT_TRUE(mine.dialogs.asked.isEmpty());
    EXPECT_EQ(storedQuantity(kitchen), 9);
}

// The position editor.

TEST_F(OrderPageStateTest, theEditorGetsWhatThePageKnowsAndHoldsTheOrder)
{
    mine.state.changeItemQuantity(kitchen, 5);
    const auto editing = mine.state.openOrderItem(kitchen);
    ASSERT_TRUE(waitFor([&] { return mine.navigation.pushed != nullptr; }));
    EXPECT_EQ(storedQuantity(kitchen), 5); // written first
    EXPECT_EQ(mine.navigation.visited, QStringList{u"+"_s + orderItemLocation(orderId, kitchen)});
    const auto seed = std::any_cast<PositionEditorRouteSeed>(mine.navigation.extra);
    EXPECT_TRUE(routeExtraMatches(seed, orderId, kitchen));
    EXPECT_EQ(readRevision(seed.orderSummary), mine.state.orderRevision());
    EXPECT_TRUE(seed.item);
    EXPECT_TRUE(mine.state.isOrderPageBlocked());

    const auto loads = service.requests("GET", pathOf(u"/full"_s)).size();
    mine.navigation.pushed->give(std::any());
    finished(editing);
    EXPECT_FALSE(mine.state.isOrderPageBlocked());
    EXPECT_EQ(service.requests("GET", pathOf(u"/full"_s)).size(), loads); // nothing had changed
}

TEST_F(OrderPageStateTest, aSavedPositionIsWaitedForUntilItShows)
{
    const auto editing = mine.state.openOrderItem(kitchen);
    ASSERT_TRUE(waitFor([&] { return mine.navigation.pushed != nullptr; }));
    const int saved = *mine.state.orderRevision() + 1;
    mine.navigation.pushed->give(PositionEditorResult{saved}); // the server's answers still lack it
    finished(editing);
    EXPECT_TRUE(mine.state.isWaitingForSavedPosition());
    EXPECT_TRUE(mine.state.hasRefreshFailed());
    EXPECT_TRUE(mine.state.loadErrorText().isEmpty());

    finished(putItemComment(mine.api, orderId, kitchen, u"Сохранено"_s, {}));
    mine.state.retryPendingOrderRefresh();
    EXPECT_TRUE(waitFor([&] { return !mine.state.isOrderPageBlocked(); }));
    EXPECT_EQ(mine.state.orderRevision(), saved);
}

} // namespace order_page_state_test
