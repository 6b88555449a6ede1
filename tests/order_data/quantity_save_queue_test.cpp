#include "order_data/quantity_save_queue.h"

#include "api/session_controller.h"
#include "order_data/lost_write.h"
#include "order_data/order_errors.h"
#include "order_data/order_record.h"
#include "order_data/order_requests.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>
#include <QTest>

namespace quantity_save_queue_test {

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

namespace {

// An open order with two positions whose quantities are clicked.
class QuantitySaveQueueTest : public testing::Test {
protected:
    QuantitySaveQueueTest()
    {
        const QJsonObject order = finished(fetchOrderFull(api, orderId));
        const QList<QJsonObject> items = orderItemsOf(order);
        kitchen = textOf(items[0], u"id");
        bedroom = textOf(items[1], u"id");
        openedRevision = *readRevision(order);
        queue->debounceDelay = 60ms;
        QObject::connect(queue.get(), &QuantitySaveQueue::saved, &listener,
            [this](const QString&, int quantity, bool isStillWanted) {
                told << u"saved %1%2"_s.arg(quantity).arg(isStillWanted ? u""_s : u", outdated"_s);
            });
        QObject::connect(queue.get(), &QuantitySaveQueue::failed, &listener,
            [this](const QString&, int quantity, const std::exception& failure) {
                told << u"failed %1%2"_s.arg(quantity).arg(isOrderRevisionConflict(failure) ? u", conflict"_s : u""_s);
            });
    }

    void click(const QString& itemId, int quantity) { queue->scheduleQuantitySave(itemId, quantity, openedRevision); }
    QString pathOf(const QString& itemId) const { return orderPath(orderId, u"/items/"_s + itemId); }
    // "2 under 7" for each write that reached the server.
    QStringList writes() const
    {
        QStringList sent;
        for (const DemoRequest& request : service.requests("PUT"))
            sent << textOf(request.json(), u"quantity") + u" under +"_s
                    + QString::number(request.headers.value("if-match").toInt() - openedRevision);
        return sent;
    }
    int storedQuantity(const QString& itemId)
    {
        return storedItemQuantity(finished(fetchOrderFull(api, orderId)), itemId).value_or(0);
    }
    bool isIdle() const { return !queue->hasPendingQuantities(); }

    DemoService service;
    SignedInClient api{service};
    QString orderId = sampleOrderId(SampleOrder::changedSinceOffer);
    QString kitchen;
    QString bedroom;
    int openedRevision = 0;
    QStringList told;
    QObject listener;
    std::unique_ptr<QuantitySaveQueue, CloseQuantitySaveQueue> queue{new QuantitySaveQueue(api, orderId)};
};

} // namespace

TEST(LostWrite, staysUnknownWhileNobodyCanBeAsked)
{
    auto service = std::make_unique<DemoService>();
    SignedInClient api(*service);
    const QString order = sampleOrderId(SampleOrder::changedSinceOffer);
    const auto isThere = [](const QJsonObject&) { return true; };
    for (const auto& [status, fate] : {std::pair(403, LostWrite::notArrived), {404, LostWrite::notArrived},
             {401, LostWrite::unknown}, {500, LostWrite::unknown}}) {
        service->answer("GET", orderPath(order, u"/full"_s), status, {});
        EXPECT_EQ(finished(lookForLostWrite(api, order, {}, isThere)), fate) << status;
    }
    service.reset();
    QTest::qWait(50); // the open connections end
    EXPECT_EQ(finished(lookForLostWrite(api, order, {}, isThere)), LostWrite::unknown);
}

TEST_F(QuantitySaveQueueTest, aRunOfClicksIsOneWrite)
{
    for (const int quantity : {3, 4, 5})
        click(kitchen, quantity);
    EXPECT_EQ(queue->pendingQuantityOf(kitchen), 5);
    ASSERT_TRUE(waitFor([&] { return isIdle(); }));
    EXPECT_EQ(writes(), QStringList{u"5 under +0"_s});
    EXPECT_EQ(told, QStringList{u"saved 5"_s});
    EXPECT_EQ(api.revisions().afterOwnWrites(orderId, openedRevision), openedRevision + 1);
}

TEST_F(QuantitySaveQueueTest, writesGoOneAfterAnotherEachUnderTheRevisionOfTheOneBefore)
{
    const auto held = service.hold("PUT", pathOf(kitchen));
    click(kitchen, 3);
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    click(bedroom, 7);
    QTest::qWait(100); // its pause is over
    EXPECT_EQ(writes().size(), 1);
    held->letGo();
    ASSERT_TRUE(waitFor([&] { return isIdle(); }));
    EXPECT_EQ(writes(), (QStringList{u"3 under +0"_s, u"7 under +1"_s}));
}

TEST_F(QuantitySaveQueueTest, aClickDuringTheWriteGoesOutAsSoonAsItIsAnswered)
{
    const auto held = service.hold("PUT", pathOf(kitchen));
    click(kitchen, 3);
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    queue->debounceDelay = 1h;
    click(kitchen, 4);
    held->letGo();
    ASSERT_TRUE(waitFor([&] { return isIdle(); }));
    EXPECT_EQ(told, (QStringList{u"saved 3, outdated"_s, u"saved 4"_s}));
    EXPECT_EQ(storedQuantity(kitchen), 4);
}

TEST_F(QuantitySaveQueueTest, theLastNumberIsWrittenAlthoughTheFirstWriteFails)
{
    const auto held = service.hold("PUT", pathOf(bedroom));
    service.answer("PUT", pathOf(kitchen), 500, {});
    click(bedroom, 2);
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    click(kitchen, 3);
    const Task<bool> flush = queue->flushAllQuantitySaves();
    held->letGo();
    ASSERT_TRUE(waitFor([&] { return writes().size() == 2; }));
    click(kitchen, 9);
    EXPECT_TRUE(finished(flush)) << "nothing that was still wanted is lost";
    EXPECT_EQ(storedQuantity(kitchen), 9);
    EXPECT_EQ(told, (QStringList{u"saved 2"_s, u"saved 9"_s}));
}

TEST_F(QuantitySaveQueueTest, aLostNumberIsToldAndStopsWhoeverWaits)
{
    service.answer("PUT", pathOf(kitchen), 500, {});
    click(kitchen, 3);
    click(bedroom, 4);
    EXPECT_FALSE(finished(queue->flushAllQuantitySaves()));
    EXPECT_EQ(told, (QStringList{u"failed 3"_s, u"saved 4"_s}));
    EXPECT_TRUE(finished(queue->flushAllQuantitySaves())) << "the next one starts clean";
}

TEST_F(QuantitySaveQueueTest, aWriteWhoseAnswerIsLostCountsWhenTheServerHasIt)
{
    service.breakOff("PUT", pathOf(kitchen));
    click(kitchen, 3);
    EXPECT_TRUE(finished(queue->flushAllQuantitySaves()));
    click(kitchen, 4);
    EXPECT_TRUE(finished(queue->flushAllQuantitySaves())) << "no conflict with ourselves";
    EXPECT_EQ(writes(), (QStringList{u"3 under +0"_s, u"4 under +1"_s}));
    EXPECT_EQ(told, (QStringList{u"saved 3"_s, u"saved 4"_s}));
}

// The member is told that it failed, because nobody could know better. With the next click the truth comes out.
TEST_F(QuantitySaveQueueTest, aLostWriteThatCouldNotBeLookedForIsToldLater)
{
    service.breakOff("PUT", pathOf(kitchen));
    service.breakOff("GET", orderPath(orderId, u"/full"_s));
    click(kitchen, 3);
    EXPECT_FALSE(finished(queue->flushAllQuantitySaves()));
    click(bedroom, 4);
    EXPECT_TRUE(finished(queue->flushAllQuantitySaves())) << "no conflict with ourselves";
    EXPECT_EQ(told, (QStringList{u"failed 3"_s, u"saved 3"_s, u"saved 4"_s}));
    EXPECT_EQ(writes(), (QStringList{u"3 under +0"_s, u"4 under +1"_s}));
}

TEST_F(QuantitySaveQueueTest, whatAColleagueSavedAfterALostAnswerIsNotOnesOwn)
{
    service.breakOff("PUT", pathOf(kitchen));
    service.answer("GET", orderPath(orderId, u"/full"_s), 503, {});
    click(kitchen, 4);
    EXPECT_FALSE(finished(queue->flushAllQuantitySaves()));
    SignedInClient colleague(service, u"senior@rivton.test"_s);
    finished(putOrder(colleague, orderId, {{u"notes"_s, u"Позвонить"_s}}, openedRevision + 1));
    told.clear();
    click(bedroom, 7);
    EXPECT_FALSE(finished(queue->flushAllQuantitySaves()));
    EXPECT_EQ(told, (QStringList{u"saved 4"_s, u"failed 7, conflict"_s}));
}

TEST_F(QuantitySaveQueueTest, aColleaguesChangeIsNotOverwritten)
{
    SignedInClient colleague(service, u"senior@rivton.test"_s);
    finished(putOrder(colleague, orderId, {{u"notes"_s, u"Позвонить"_s}}, openedRevision));
    finished(fetchOrder(api, orderId)); // another screen has seen the new state; this page has not
    click(kitchen, 3);
    EXPECT_FALSE(finished(queue->flushAllQuantitySaves()));
    EXPECT_EQ(told, QStringList{u"failed 3, conflict"_s});
}

TEST_F(QuantitySaveQueueTest, whatWasClickedIsWrittenAfterThePageHasClosed)
{
    const QPointer<QuantitySaveQueue> left = queue.get();
    const auto held = service.hold("PUT", pathOf(kitchen));
    queue->debounceDelay = 1h;
    click(kitchen, 3);
    click(bedroom, 4);
    queue.reset();
    EXPECT_GT(api.writesUnderWay(), 0) << "the program waits for it";
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    held->letGo();
    ASSERT_TRUE(waitFor([&] { return !left; }));
    EXPECT_EQ(writes(), (QStringList{u"3 under +0"_s, u"4 under +1"_s}));
    EXPECT_EQ(api.writesUnderWay(), 0);
    EXPECT_TRUE(told.isEmpty()) << "nobody is there to hear it";
}

TEST_F(QuantitySaveQueueTest, whatIsLostAfterThePageHasClosedNamesItsOrder)
{
    QObject::connect(&api, &ApiClient::workLost, &listener, [this](const QString& message) { told << message; });
    service.answer("PUT", pathOf(kitchen), 422, {});
    queue->orderNumber = u"№ 77"_s;
    click(kitchen, 3);
    click(bedroom, 4);
    queue.reset();
    ASSERT_TRUE(waitFor([&] { return api.writesUnderWay() == 0; }));
    EXPECT_EQ(
        told, QStringList{u"Не удалось сохранить количество в заказе № 77. Откройте заказ и проверьте количество."_s});
    EXPECT_EQ(storedQuantity(bedroom), 4);
}

TEST_F(QuantitySaveQueueTest, signingOutWaitsForWhatWasClicked)
{
    SessionController session(api);
    click(kitchen, 3);
    finished(session.signOut());
    EXPECT_EQ(writes(), QStringList{u"3 under +0"_s});
    EXPECT_EQ(told, QStringList{u"saved 3"_s});
    EXPECT_FALSE(api.hasToken());
}

TEST_F(QuantitySaveQueueTest, theNextMemberWritesNothingOfIt)
{
    const QPointer<QuantitySaveQueue> left = queue.get();
    const auto held = service.hold("PUT", pathOf(kitchen));
    click(kitchen, 3);
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    click(bedroom, 4);
    queue.reset();
    api.beginSession(SignedInClient(service, u"owner@rivton.test"_s).accessToken());
    held->letGo();
    ASSERT_TRUE(waitFor([&] { return !left; }));
    QTest::qWait(100);
    EXPECT_EQ(writes().size(), 1);
    EXPECT_EQ(api.writesUnderWay(), 0);
}

TEST_F(QuantitySaveQueueTest, aClickDoesNotGoOutInTheNextMembersName)
{
    const QString next = SignedInClient(service, u"owner@rivton.test"_s).accessToken();
    click(kitchen, 3);
    api.beginSession(next);
    queue.reset();
    QTest::qWait(200);
    EXPECT_TRUE(writes().isEmpty());
}

} // namespace quantity_save_queue_test
