#include "orders/list/orders_list_screen.h"

#include "core/text.h"
#include "demo/orders/orders.h"
#include "demo/people/people.h"
#include "order_data/order_item_requests.h"
#include "order_data/order_record.h"
#include "order_data/order_requests.h"
#include "order_data/order_routes.h"
#include "orders/list/order_form.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"
#include "ui/fields/search_field.h"
#include "ui/lists/lazy_rows.h"

#include <QApplication>
#include <QScrollBar>

#include <gtest/gtest.h>
#include <QTest>

namespace orders_list_screen_test {

using namespace Qt::StringLiterals;

class OrdersListScreenTest : public testing::Test {
protected:
    QList<DemoRequest> pageRequests() const { return service.requests("GET", path); }
    QString lastQuery(const QString& key) const
    {
        return pageRequests().last().query.queryItemValue(key, QUrl::FullyDecoded);
    }
    // The list as the server's next answer: `count` orders, beginning with `skip`, out of `total`.
    QJsonObject answerOf(int count, int skip, int total) const
    {
        QJsonArray items;
        for (int i = 0; i < count; ++i)
            items.append(QJsonObject{{u"id"_s, QString::number(skip + i)}, {u"order_number"_s, skip + i}});
        return {{u"items"_s, items}, {u"skip"_s, skip}, {u"total"_s, total}};
    }

    const QString path = u"/api/orders/page"_s;
    DemoService service;
    PageServices member{service};
};

TEST_F(OrdersListScreenTest, findsAnOrderByFilterAndSearch)
{
    SearchField::pause = std::chrono::milliseconds(400); // longer than a busy machine needs for the keys
    TestWindow window(new OrdersListScreen(member));
    ASSERT_TRUE(shows(window, u"Мария Кузнецова"_s));
    EXPECT_EQ(lastQuery(u"mine_only"_s), u"true"_s);
    click(window, u"orders-scope-toggle"_s); // its middle belongs to "Все"
    click(window, u"orders-status-filter-ready"_s);
    ASSERT_TRUE(
        hides(window, u"orders-desktop-card-"_s + sampleOrderId(SampleOrder::assemblies))); // the answer is here
    EXPECT_EQ(lastQuery(u"status"_s), u"ready"_s);
    EXPECT_TRUE(findShown(window, u"Сценарий не выбран"_s));
    findShown(window, u"orders-status-filter-ready"_s)->setFocus();
    press(window, Qt::Key_Down);
    EXPECT_TRUE(QApplication::focusWidget()->objectName().startsWith("orders-desktop-card-"_L1));

    const int before = int(pageRequests().size());
    type(window, u"orders-search"_s, u"нет такого"_s);
    EXPECT_TRUE(shows(window, u"Ничего не найдено"_s));
    EXPECT_EQ(pageRequests().size(), before + 1); // one search for all keys
    click(window, u"Очистить поиск"_s);
    EXPECT_TRUE(shows(window, u"orders-compact-card-list"_s));
    EXPECT_EQ(lastQuery(u"search"_s), QString());
}

TEST_F(OrdersListScreenTest, typingDropsTheAnswerUnderWay)
{
    SearchField::pause = std::chrono::milliseconds(400); // as above
    TestWindow window(new OrdersListScreen(member));
    ASSERT_TRUE(shows(window, u"orders-pagination-range"_s));
    const auto late = service.hold("GET", path);
    service.answer("GET", path, 200, answerOf(2, 0, 2));
    click(window, u"Обновить"_s);
    ASSERT_TRUE(waitFor([&] { return late->hasArrived(); }));
    type(window, u"orders-search"_s, u"14"_s);
    late->letGo();
    EXPECT_TRUE(shows(window, u"1–2 из 2"_s));
    EXPECT_TRUE(hides(window, u"Мария Кузнецова"_s));
}

TEST_F(OrdersListScreenTest, goesBackToTheLastPageWhenTheOneAskedForHasGone)
{
    service.answer("GET", path, 200, answerOf(50, 150, 201));
    TestWindow window(new OrdersListScreen(member));
    ASSERT_TRUE(shows(window, u"151–200 из 201"_s));
    EXPECT_TRUE(shows(window, u"4 / 5"_s));
    service.answer("GET", path, 200, answerOf(0, 200, 200)); // its only order has just left the list
    service.answer("GET", path, 200, answerOf(50, 150, 200));
    click(window, u"orders-pagination-next"_s);
    EXPECT_TRUE(shows(window, u"151–200 из 200"_s));
    EXPECT_EQ(lastQuery(u"skip"_s), u"150"_s);
    EXPECT_FALSE(findShown(window, u"orders-pagination-next"_s)->isEnabled());
}

TEST_F(OrdersListScreenTest, tellsWhyItIsEmptyAndRecovers)
{
    service.answer("GET", path, 503, QJsonObject{{u"detail"_s, u"Сервер занят"_s}});
    service.answer("GET", path, 200, QJsonArray()); // no object
    service.answer("GET", path, 200, QJsonObject());
    TestWindow window(new OrdersListScreen(member));
    EXPECT_FALSE(findShown(window, u"Заказов пока нет"_s)) << "the server has not said anything yet";
    ASSERT_TRUE(shows(window, u"Сервер занят"_s));
    click(window, u"Повторить"_s);
    ASSERT_TRUE(shows(window, u"Ошибка подключения"_s));
    click(window, u"Повторить"_s);
    ASSERT_TRUE(shows(window, u"Заказов пока нет"_s));
    click(window, u"Создать первый заказ"_s);
    EXPECT_TRUE(shows(window, u"Имя нового клиента"_s));
}

// His order would be in nobody's list.
TEST_F(OrdersListScreenTest, whoIsInNoCompanyMakesNoOrders)
{
    service.data<DemoPeople>().withEmail(u"free@rivton.test"_s)->password = u"rivton"_s; // as everybody's
    PageServices invited(service, u"free@rivton.test"_s);
    TestWindow window(new OrdersListScreen(invited));
    EXPECT_TRUE(shows(window, u"откройте ссылку из приглашения"_s));
    EXPECT_FALSE(findShown(window, u"Новый заказ"_s));
}

TEST_F(OrdersListScreenTest, theFloatingButtonCoversNothingToClick)
{
    for (const QSize size : {QSize(800, 900), QSize(1024, 700)}) {
        service.answer("GET", path, 200, answerOf(50, 0, 60));
        TestWindow window(new OrdersListScreen(member), size);
        ASSERT_TRUE(shows(window, u"1–50 из 60"_s));
        const auto* list = dynamic_cast<LazyRows*>(findShown(window, u"orders-compact-card-list"_s));
        const auto placeOf = [&](const QWidget* part) { return QRect(part->mapTo(&window, QPoint()), part->size()); };
        const QRect button = placeOf(findShown(window, u"Новый заказ"_s));
        EXPECT_FALSE(button.intersects(placeOf(findShown(window, u"orders-pagination-next"_s))));
        ASSERT_TRUE(waitFor([&] {
            list->verticalScrollBar()->setValue(list->verticalScrollBar()->maximum());
            return findShown(window, u"orders-desktop-card-49"_s);
        }));
        EXPECT_FALSE(button.intersects(placeOf(findShown(window, u"orders-desktop-card-49"_s))));
    }
}

TEST_F(OrdersListScreenTest, opensAnOrderWithWhatItKnowsOfIt)
{
    const QString id = sampleOrderId(SampleOrder::assemblies);
    auto* page = new OrdersListScreen(member);
    TestWindow window(page);
    click(window, u"orders-desktop-card-"_s + id);
    ASSERT_EQ(member.navigation.visited, QStringList(u"+/orders/"_s + id));
    EXPECT_TRUE(orderSeedMatches(std::any_cast<OrderRouteSeed>(member.navigation.extra), id));

    const auto before = pageRequests().size();
    finished(putOrder(member.api, id, {{u"address"_s, u"Самара, ул. Новая, д. 1"_s}}, {}));
    page->hide(); // while the order's page lies on it
    page->show();
    member.navigation.pushed->give(std::any());
    EXPECT_TRUE(shows(window, u"Самара, ул. Новая, д. 1"_s));
    EXPECT_EQ(pageRequests().size(), before); // the others stay where they were
}

TEST_F(OrdersListScreenTest, aRowThatCanNoLongerBeTrustedGoes)
{
    const QString id = sampleOrderId(SampleOrder::assemblies), card = u"orders-desktop-card-"_s + id;
    auto* page = new OrdersListScreen(member);
    TestWindow window(page);
    const auto open = [&] {
        click(window, card);
        page->hide();
        page->show();
    };
    open();
    finished(putOrder(member.api, id, {{u"address"_s, u"Самара, ул. Новая, д. 1"_s}}, {}));
    service.answer("GET", u"/api/orders/"_s + id, 503, {});
    service.answer("GET", path, 503, QJsonObject{{u"detail"_s, u"Сервер занят"_s}});
    member.navigation.pushed->give(std::any());
    ASSERT_TRUE(shows(window, u"Сервер занят"_s)) << "the old sum would look like the new one";
    click(window, u"Повторить"_s);
    ASSERT_TRUE(shows(window, u"Самара, ул. Новая, д. 1"_s));

    open();
    finished(deleteOrderRequest(member.api, id, {}));
    member.navigation.pushed->give(std::any());
    EXPECT_TRUE(hides(window, card));
}

// Nobody here knows of it yet when the member comes back.
TEST_F(OrdersListScreenTest, aRowFollowsWhatIsStillUnderWayAndWhatAColleagueHasDone)
{
    const QString id = sampleOrderId(SampleOrder::changedSinceOffer), card = u"orders-desktop-card-"_s + id;
    TestWindow window(new OrdersListScreen(member));
    click(window, card);
    const auto copied = finished(fetchOrderFull(member.api, id));
    const QString item = orderIdOf(orderItemsOf(copied).last());
    const auto copy = service.hold("POST", orderPath(id, u"/items/"_s + item + u"/duplicate"_s));
    const auto copying = postItemDuplicate(member.api, id, item, {});
    ASSERT_TRUE(waitFor([&] { return copy->hasArrived(); }));
    member.navigation.pushed->give(std::any()); // a quick "Назад"
    QTest::qWait(50);
    copy->letGo();
    EXPECT_TRUE(shows(
        window, russianCountPhrase(integerOf(copied, u"items_count") + 1, u"позиция"_s, u"позиции"_s, u"позиций"_s)));

    click(window, card);
    PageServices colleague(service, u"owner@rivton.test"_s);
    finished(deleteOrderRequest(colleague.api, id, readRevision(finished(fetchOrder(colleague.api, id)))));
    member.navigation.pushed->give(std::any());
    EXPECT_TRUE(hides(window, card));
}

TEST_F(OrdersListScreenTest, theStagesAreCountedAgainWhenARowHasAnotherOne)
{
    const QString id = sampleOrderId(SampleOrder::assemblies);
    OrdersListState state(member.api, member.session), found(member.api, member.session);
    found.searchEdited(orderNumberOf(finished(fetchOrder(member.api, id))));
    finished(putOrder(member.api, id, {{u"substatus_id"_s, u"substatus-1"_s}}, {}));
    finished(state.loadOrdersListPage());
    finished(found.loadOrdersListPage());
    const int before = state.countOf(u"in_work"_s);
    ASSERT_EQ(found.countOf(u"in_work"_s), -1) << "the server names only stages that have orders";
    const QString substatus = u"substatus_id"_s;
    ASSERT_TRUE(state.orderWithId(id).contains(substatus));
    finished(patchOrderStatus(member.api, id, u"in_work"_s, {}, {}));
    EXPECT_FALSE(finished(state.currentOrder(id)).contains(substatus)) << "it belonged to the stage before";
    finished(found.currentOrder(id));
    EXPECT_EQ(state.countOf(u"in_work"_s), before + 1);
    EXPECT_EQ(found.countOf(u"in_work"_s), 1);
    EXPECT_EQ(found.allOrdersCount(), 1);
}

// The assistant makes orders, installations end, an order comes back from the archive.
TEST_F(OrdersListScreenTest, whoComesBackFromAnotherSectionSeesWhatHasHappened)
{
    auto* page = new OrdersListScreen(member);
    TestWindow window(page);
    ASSERT_TRUE(shows(window, u"Мария Кузнецова"_s));
    const auto comesBack = [page] {
        page->hide();
        page->show();
    };
    service.answer("GET", path, 503, {});
    comesBack();
    ASSERT_TRUE(waitFor([&] { return pageRequests().size() == 2; }));
    EXPECT_TRUE(pageRequests().last().headers.contains("if-none-match"));
    finished(createOrderWithClient(member.api, std::make_shared<OrderInMaking>(),
        {.clientName = u"Анна Северная"_s, .clientPhone = u"+7 911 222-33-44"_s}));
    EXPECT_TRUE(findShown(window, u"Мария Кузнецова"_s)) << "the list that is there stays, whatever the server says";
    comesBack();
    EXPECT_TRUE(findShown(window, u"Мария Кузнецова"_s));
    EXPECT_TRUE(shows(window, u"Анна Северная"_s));
}

// The list stays as it was while the order is open. What is done with its rows knows better.
TEST_F(OrdersListScreenTest, aRowGoesOnFromWhatWasDoneOnTheOrdersPage)
{
    const QString id = sampleOrderId(SampleOrder::assemblies);
    TestWindow window(new OrdersListScreen(member));
    ASSERT_TRUE(shows(window, u"orders-desktop-card-"_s + id));
    finished(putOrder(member.api, id, {{u"address"_s, u"Самара, ул. Новая, д. 1"_s}}, {}));

    click(window, u"orders-desktop-card-"_s + id, Qt::RightButton);
    click(window, u"Редактировать"_s);
    EXPECT_TRUE(shows(window, u"Самара, ул. Новая, д. 1"_s));
    click(window, u"Отмена"_s);
    finished(putOrder(member.api, id, {{u"notes"_s, u"Звонить вечером"_s}}, {}));
    click(window, u"orders-desktop-card-"_s + id, Qt::RightButton);
    click(window, u"Удалить"_s);
    ASSERT_TRUE(shows(window, u"Отмена"_s));
    click(window, u"Удалить"_s);
    EXPECT_TRUE(shows(window, u"Заказ переведён в статус"_s));
}

} // namespace orders_list_screen_test
