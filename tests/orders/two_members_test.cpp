/*
 * Opens one order in two pages that share a single service, clicks in them as two members would,
 * and compares the order held by that service with what the pages show. The fixture reads
 * quantities straight from the order's data, so a click shows up there once its request has
 * arrived, and the tests wait for that. The first tests let one page fall behind the other and
 * reload it. The later ones leave a page while its last quantity is saved, held back or refused,
 * and follow the recorded navigation.
 */
#include "demo/orders/orders.h"
#include "orders/page/order_detail_page.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"

#include <gtest/gtest.h>
#include <QAbstractButton>
#include <QTest>

namespace two_members_test {

using namespace Qt::StringLiterals;

namespace {

// One of two people who have the same order open, each in a program of his own.
struct MemberAtWork {
    MemberAtWork(DemoService& service, const QString& email)
        : member(service, email),
          window(new OrderDetailPage(member, sampleOrderId(SampleOrder::changedSinceOffer)), {1600, 900})
    {
        EXPECT_TRUE(shows(window, u"Документы"_s));
    }
    void countUp(int position)
    {
        // The space after the number keeps position 1 from being the beginning of position 10.
        const QWidget* row = findShown(window, u"Открыть позицию %1 "_s.arg(position));
        for (const QAbstractButton* one : row->findChildren<QAbstractButton*>())
            if (one->accessibleName() == u"Увеличить количество"_s)
                clickAt(window, one->mapTo(&window, one->rect().center()));
    }

    // Declared before the window because the page is built on it: it has to exist first and to be
    // destroyed last.
    PageServices member;
    TestWindow window;
};

class TwoMembersTest : public testing::Test {
protected:
    // Counts the items the order holds now, from 1. After a deletion this is no longer the number
    // that the page shows for a position.
    int quantityOf(int position) const { return integerOf(order.items[position - 1], u"quantity"); }

    DemoService service;
    // A reference into the service's own data, so the tests see what a request wrote without
    // asking again.
    DemoOrder& order = *service.data<DemoOrders>().find(sampleOrderId(SampleOrder::changedSinceOffer));
    MemberAtWork anna{service, u"owner@rivton.test"_s};
    MemberAtWork boris{service, u"manager@rivton.test"_s};
};

} // namespace

TEST_F(TwoMembersTest, bothCountAndNothingIsLost)
{
    const int first = quantityOf(1), second = quantityOf(2);
    anna.countUp(1);
    anna.countUp(1);
    // Boris may start only when these writes have landed, or his page wouldn't be behind yet.
    ASSERT_TRUE(waitFor([&] { return quantityOf(1) == first + 2; }));

    for (int click = 0; click < 3; ++click)
        boris.countUp(2);
    ASSERT_TRUE(shows(boris.window, u"Заказ уже изменён"_s));
    // His write was refused as a whole. After the reload his three clicks are applied to the fresh
    // order without another click: a quantity of 2 would become 5.
    EXPECT_EQ(quantityOf(2), second);
    click(boris.window, u"Загрузить заново"_s);
    EXPECT_TRUE(waitFor([&] { return quantityOf(2) == second + 3; }));
    EXPECT_EQ(quantityOf(1), first + 2);
    EXPECT_TRUE(shows(boris.window, u"%1 шт"_s.arg(second + 3)));
}

TEST_F(TwoMembersTest, onePositionIsDeletedWhileTheOtherCountsIt)
{
    const auto positions = order.items.size();
    const int second = quantityOf(2);
    click(anna.window, u"Действия позиции"_s); // of the first one
    click(anna.window, u"Удалить"_s);
    click(anna.window, u"Удалить"_s);
    ASSERT_TRUE(waitFor([&] { return order.items.size() == positions - 1; }));

    // One click goes to the position that is gone and one to a position that is still there. Only
    // the second can survive the reload.
    boris.countUp(1);
    boris.countUp(2);
    ASSERT_TRUE(shows(boris.window, u"Заказ уже изменён"_s));
    click(boris.window, u"Загрузить заново"_s);
    EXPECT_TRUE(waitFor([&] { return quantityOf(1) == second + 1; })); // the second one has moved up
    EXPECT_TRUE(hides(boris.window, u"Открыть позицию 1 "_s)); // the others keep their numbers
    EXPECT_TRUE(boris.member.navigation.visited.isEmpty()); // the order stays open
}

// Leaving.

TEST_F(TwoMembersTest, whoLeavesRightAfterAClickLosesNothing)
{
    const int first = quantityOf(1);
    boris.countUp(1);
    click(boris.window, u"Назад"_s);
    EXPECT_TRUE(waitFor([&] { return boris.member.navigation.visited == QStringList{u"back"_s}; }));
    // Read without waiting: by the time the page goes back, the write must have arrived.
    EXPECT_EQ(quantityOf(1), first + 1);
}

TEST_F(TwoMembersTest, whoLeavesASlowServerSeesWhatItWaitsFor)
{
    const auto held = service.hold("PUT", u"/api/orders/%1/items/%2"_s.arg(order.id, textOf(order.items[0], u"id")));
    boris.countUp(1);
    click(boris.window, u"Назад"_s);
    EXPECT_TRUE(shows(boris.window, u"Сохраняем количество…"_s));
    // The page leaves by itself once the answer comes; there is no second click on the back
    // button.
    held->letGo();
    EXPECT_TRUE(waitFor([&] { return boris.member.navigation.visited == QStringList{u"back"_s}; }));
}

TEST_F(TwoMembersTest, nobodyIsHeldByAServerThatDoesNotAnswer)
{
    const auto held = service.hold("PUT", u"/api/orders/%1/items/%2"_s.arg(order.id, textOf(order.items[0], u"id")));
    boris.countUp(1);
    click(boris.window, u"Назад"_s);
    // The answer stays held for the whole test. The first click alone doesn't leave within this
    // time, the second leaves without the answer.
    QTest::qWait(2100);
    EXPECT_TRUE(boris.member.navigation.visited.isEmpty());
    click(boris.window, u"Назад"_s);
    EXPECT_TRUE(waitFor([&] { return boris.member.navigation.visited == QStringList{u"back"_s}; }));
}

TEST_F(TwoMembersTest, whoseLastClickWasRefusedStays)
{
    service.answer("PUT", u"/api/orders/%1/items/%2"_s.arg(order.id, textOf(order.items[0], u"id")),
        DemoReply::failure(500, u"Сервер перезагружается"_s));
    boris.countUp(1);
    click(boris.window, u"Назад"_s);
    EXPECT_TRUE(shows(boris.window, u"Не удалось сохранить количество"_s));
    // The first click stays with the message and the second leaves. Exactly one entry is expected
    // afterwards, so the first click must not have been recorded either.
    EXPECT_TRUE(boris.member.navigation.visited.isEmpty());
    click(boris.window, u"Назад"_s);
    EXPECT_TRUE(waitFor([&] { return boris.member.navigation.visited == QStringList{u"back"_s}; }));
}

} // namespace two_members_test
