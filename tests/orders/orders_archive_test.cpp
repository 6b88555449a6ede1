#include "orders/list/orders_archive_screen.h"

#include "demo/orders/orders.h"
#include "order_data/order_record.h"
#include "order_data/order_requests.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"

#include <QCoreApplication>

#include <gtest/gtest.h>

namespace orders_archive_test {

using namespace Qt::StringLiterals;

TEST(OrdersArchive, aCancelledOrderGoesBackToWork)
{
    DemoService service;
    PageServices member(service);
    TestWindow window(new OrdersArchiveScreen(member));
    type(window, u"archive-search"_s, u"14268"_s);
    ASSERT_TRUE(shows(window, u"1–1 из 1"_s));
    EXPECT_FALSE(findShown(window, u"Восстановить"_s));
    EXPECT_FALSE(findShown(window, u"Удалить из архива"_s)); // he is no owner

    click(window, u"Вернуть в работу"_s);
    click(window, u"confirm-order-reopen"_s);
    EXPECT_TRUE(shows(window, u"Укажите причину"_s));
    type(window, u"order-reopen-reason"_s, u" Клиент передумал "_s);
    const QString path = u"/api/orders/"_s + sampleOrderId(SampleOrder::cancelled) + u"/reopen"_s;
    service.answer("POST", path, 409, QJsonObject{{u"detail"_s, u"Заказ уже изменён"_s}});
    click(window, u"confirm-order-reopen"_s);
    EXPECT_TRUE(shows(window, u"Заказ уже изменён"_s));
    click(window, u"confirm-order-reopen"_s); // with the reason that is still there
    EXPECT_TRUE(shows(window, u"Заказ возвращён: "_s));
    EXPECT_TRUE(shows(window, u"Ничего не найдено"_s)); // it has left the archive
    EXPECT_EQ(service.requests("POST", path).last().json().value("reason"_L1), u"Клиент передумал"_s);
}

TEST(OrdersArchive, anOrderThatComesBackIsToldUnderTheStageThatItHas)
{
    DemoService service;
    PageServices owner(service, u"owner@rivton.test"_s);
    const QString id = sampleOrderId(SampleOrder::readyForPickup);
    AnsweredDialogs dialogs;
    OrdersArchiveState state(owner.api, owner.session, dialogs, dialogs);
    finished(deleteOrderRequest(owner.api, id, readRevision(finished(fetchOrder(owner.api, id)))));
    dialogs.answers << u"Клиент передумал"_s;
    service.breakOff("POST", orderPath(id, u"/reopen"_s)); // the order alone tells
    finished(state.reopenArchivedOrder(finished(fetchOrder(owner.api, id))));
    EXPECT_EQ(dialogs.told, QStringList(u"Заказ возвращён: Готовность"_s));

    service.answer("POST", orderPath(id, u"/restore"_s), {.status = 504, .raw = "<html>"});
    service.answer("GET", orderPath(id, u"/full"_s), 404, {}); // a colleague has deleted it for good
    dialogs.answers << true;
    finished(state.restoreArchivedOrder({{u"id"_s, id}}));
    EXPECT_NE(dialogs.told.last(), u"Заказ восстановлен"_s);
}

TEST(OrdersArchive, anArchivedOrderIsRestoredOrDeletedForGood)
{
    DemoService service;
    PageServices owner(service, u"owner@rivton.test"_s);
    TestWindow window(new OrdersArchiveScreen(owner));
    const QString path = u"/api/orders/"_s + sampleOrderId(SampleOrder::archived);
    type(window, u"archive-search"_s, u"14267"_s);
    ASSERT_TRUE(shows(window, u"1–1 из 1"_s));
    service.answer("DELETE", path + u"/archive"_s, 403, QJsonObject{{u"detail"_s, u"Нет прав"_s}});
    click(window, u"Удалить из архива"_s);
    click(window, u"Удалить навсегда"_s);
    EXPECT_TRUE(shows(window, u"Ошибка: Нет прав"_s));
    ASSERT_TRUE(waitFor([&] { return service.requests("GET", u"/api/orders/page"_s).size() == 3; }))
        << "the next attempt knows what has changed";
    QCoreApplication::processEvents(); // the row takes clicks again

    service.breakOff("POST", path + u"/restore"_s);
    click(window, u"Восстановить"_s);
    ASSERT_TRUE(shows(window, u"Заказ ФП-14267 вернётся в основной список."_s));
    press(window, Qt::Key_Return);
    EXPECT_TRUE(shows(window, u"Заказ восстановлен"_s)); // the server had done it
    EXPECT_TRUE(shows(window, u"Ничего не найдено"_s));
}

TEST(OrdersArchive, nobodyDeletesForGoodWithoutTheRight)
{
    DemoService service;
    PageServices manager(service);
    AnsweredDialogs dialogs;
    dialogs.answers << true;
    OrdersArchiveState state(manager.api, manager.session, dialogs, dialogs);
    finished(state.deleteArchivedOrder({{u"id"_s, sampleOrderId(SampleOrder::archived)}}));
    EXPECT_TRUE(dialogs.asked.isEmpty());
    EXPECT_EQ(dialogs.told.size(), 1);
    EXPECT_TRUE(service.requests("DELETE").isEmpty());
}

TEST(OrdersArchive, deletingTheLastOrderOfTheLastPageGoesBackAPage)
{
    DemoService service;
    PageServices owner(service, u"owner@rivton.test"_s);
    AnsweredDialogs dialogs;
    OrdersArchiveState state(owner.api, owner.session, dialogs, dialogs);
    finished(state.loadOrdersListPage());
    const int total = state.total();
    service.answer("GET", u"/api/orders/page"_s, 200,
        QJsonObject{{u"items"_s, QJsonArray{state.items().first()}}, {u"skip"_s, 50}, {u"total"_s, 51}});
    state.goToOrdersPage(50);
    ASSERT_TRUE(waitFor([&] { return state.total() == 51; }));

    service.answer("GET", u"/api/orders/page"_s, 200, QJsonObject{{u"skip"_s, 50}, {u"total"_s, 50}});
    dialogs.answers << true;
    const QJsonObject last = state.items().first();
    service.breakOff("DELETE", u"/api/orders/"_s + orderIdOf(last) + u"/archive"_s); // it is gone all the same
    finished(state.deleteArchivedOrder(last));
    EXPECT_EQ(dialogs.told, QStringList(u"Заказ удалён из архива"_s));
    ASSERT_TRUE(waitFor([&] { return !state.isLoading(); }));
    EXPECT_EQ(state.skip(), 0);
    EXPECT_EQ(state.total(), total - 1);
}

TEST(OrdersArchive, anOrderThatWasRestoredOnItsPageLeavesTheList)
{
    DemoService service;
    PageServices owner(service, u"owner@rivton.test"_s);
    auto* page = new OrdersArchiveScreen(owner);
    TestWindow window(page, {700, 800});
    type(window, u"archive-search"_s, u"14267"_s);
    ASSERT_TRUE(shows(window, u"1–1 из 1"_s));
    clickAt(window, {200, 190}); // the card
    ASSERT_TRUE(waitFor([&] { return owner.navigation.pushed != nullptr; }));
    finished(postOrderRestore(owner.api, sampleOrderId(SampleOrder::archived), {}));
    page->hide(); // while the other page lies on it
    page->show();
    EXPECT_TRUE(shows(window, u"Ничего не найдено"_s));
}

} // namespace orders_archive_test
