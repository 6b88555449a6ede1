#include "orders/list/orders_list_screen.h"

#include "demo/orders/orders.h"
#include "order_data/order_record.h"
#include "order_data/order_requests.h"
#include "orders/list/order_form.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"
#include "ui/dialogs/dialog.h"
#include "ui/lists/lazy_rows.h"

#include <QScrollBar>

#include <gtest/gtest.h>

namespace order_form_test {

using namespace Qt::StringLiterals;

class OrderFormTest : public testing::Test {
protected:
    QJsonObject lastBody(const QByteArray& method, const QString& path) const
    {
        const auto requests = service.requests(method, path);
        return requests.isEmpty() ? QJsonObject() : requests.last().json();
    }

    DemoService service;
    PageServices member{service};
};

TEST_F(OrderFormTest, createsAnOrderWithItsClient)
{
    TestWindow window(new OrdersListScreen(member));
    ASSERT_TRUE(shows(window, u"Мария Кузнецова"_s));
    auto* list = dynamic_cast<LazyRows*>(findShown(window, u"orders-compact-card-list"_s));
    list->verticalScrollBar()->setValue(list->verticalScrollBar()->maximum());
    click(window, u"Новый заказ"_s);
    click(window, u"Создать"_s);
    EXPECT_TRUE(shows(window, u"Введите имя клиента"_s));
    EXPECT_TRUE(shows(window, u"Введите мобильный телефон"_s));
    type(window, u"Имя нового клиента"_s, u" Анна Северная "_s);
    type(window, u"+7 900 000-00-00"_s, u"+7 911 222-33-44"_s);
    clickAt(window, {5, 5}); // beside the form: nothing that was typed is lost
    press(window, Qt::Key_Escape);
    ASSERT_TRUE(shows(window, u"Закрыть без сохранения?"_s));
    press(window, Qt::Key_Return); // a hasty one keeps it, too
    ASSERT_TRUE(hides(window, u"Закрыть без сохранения?"_s));

    service.breakOff("POST", u"/api/clients/"_s);
    click(window, u"Создать"_s);
    ASSERT_TRUE(shows(window, u"Ошибка при создании заказа"_s));
    EXPECT_TRUE(shows(window, u" Анна Северная "_s)); // what was typed is still there
    service.answer("POST", u"/api/orders/"_s, 422, QJsonObject{{u"detail"_s, u"Заказ не принят"_s}});
    click(window, u"Создать"_s);
    ASSERT_TRUE(shows(window, u"Заказ не принят"_s));
    service.forgetRequests();
    click(window, u"Создать"_s);
    EXPECT_TRUE(shows(window, u"Заказ создан"_s));
    EXPECT_TRUE(shows(window, u"Анна Северная"_s)); // in the list
    EXPECT_TRUE(service.requests("POST", u"/api/clients/"_s).isEmpty()); // there is one already
    const QJsonObject order = lastBody("POST", u"/api/orders/"_s);
    EXPECT_EQ(order.keys(), QStringList({u"client_id"_s, u"production_id"_s})); // nothing was typed for the others
}

// Each way in which the answer to the second write can get lost. One form makes one order.
TEST_F(OrderFormTest, anOrderWhoseAnswerWasLostIsNotMadeTwice)
{
    auto& orders = service.data<DemoOrders>();
    const OrderForm form{.clientName = u"Анна Северная"_s, .clientPhone = u"+7 911 222-33-44"_s};
    const auto before = orders.orders.size();
    service.breakOff("POST", u"/api/orders/"_s);
    finished(createOrderWithClient(member.api, std::make_shared<OrderInMaking>(), form)); // found at once
    EXPECT_EQ(orders.orders.size(), before + 1);

    const auto made = std::make_shared<OrderInMaking>();
    service.breakOff("POST", u"/api/orders/"_s);
    service.breakOff("GET", u"/api/orders/page"_s);
    EXPECT_THROW(finished(createOrderWithClient(member.api, made, form)), ConnectionError);
    OrderForm corrected = form;
    corrected.address = u"Самара, ул. Новая, д. 1"_s;
    finished(createOrderWithClient(member.api, made, corrected));
    EXPECT_EQ(orders.orders.size(), before + 2);
    EXPECT_EQ(orders.orders.first().address, corrected.address);

    const auto late = std::make_shared<OrderInMaking>();
    service.answer("POST", u"/api/orders/"_s, {.status = 504, .raw = "<html>"});
    EXPECT_THROW(finished(createOrderWithClient(member.api, late, form)), ApiException);
    finished(postOrder(member.api, lastBody("POST", u"/api/orders/"_s))); // a second later the server has done it
    const auto clients = orders.clients.size();
    finished(createOrderWithClient(member.api, std::make_shared<OrderInMaking>(), form)); // in a new form
    EXPECT_EQ(orders.orders.size(), before + 3);
    EXPECT_EQ(orders.clients.size(), clients);
    finished(createOrderWithClient(member.api, std::make_shared<OrderInMaking>(), form)); // he wants another one
    EXPECT_EQ(orders.orders.size(), before + 4);
}

// Whoever closes the form of a slow server looks for the order in the list, and enters it again where nothing tells.
TEST_F(OrderFormTest, anOrderThatASlowServerIsMakingIsAnnouncedAndItsEndTold)
{
    for (const QString& end : {u"Заказ создан"_s, u"Заказ не принят"_s}) {
        TestWindow window(new OrdersListScreen(member));
        click(window, u"Новый заказ"_s);
        window.findChild<Dialog*>()->patience = std::chrono::milliseconds(50);
        type(window, u"Имя нового клиента"_s, u"Анна Северная"_s);
        type(window, u"+7 900 000-00-00"_s, u"+7 911 222-33-44"_s);
        const auto client = service.hold("POST", u"/api/clients/"_s);
        if (end != u"Заказ создан"_s)
            service.answer("POST", u"/api/orders/"_s, 422, QJsonObject{{u"detail"_s, end}});
        click(window, u"Создать"_s);
        ASSERT_TRUE(waitFor([&] { return findShown(window, u"Закрыть"_s)->isEnabled(); }));
        press(window, Qt::Key_Escape);
        EXPECT_TRUE(shows(window, u"Заказ создаётся и появится в списке"_s));
        client->letGo();
        EXPECT_TRUE(shows(window, end));
        EXPECT_TRUE(end != u"Заказ создан"_s || shows(window, u"Анна Северная"_s));
    }
}

// The window may close after the first of the two writes: the program waits for the second.
TEST_F(OrderFormTest, theClientAndItsOrderBelongTogether)
{
    const auto held = service.hold("POST", u"/api/clients/"_s);
    const auto before = service.data<DemoOrders>().orders.size();
    auto making = createOrderWithClient(
        member.api, std::make_shared<OrderInMaking>(), {.clientName = u"Анна"_s, .clientPhone = u"1"_s});
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    held->letGo();
    finished(member.api.finishWrites());
    EXPECT_EQ(service.data<DemoOrders>().orders.size(), before + 1);
}

TEST_F(OrderFormTest, aRefusedOrderLeavesItsClientAlone)
{
    const QJsonObject order = finished(fetchOrder(member.api, sampleOrderId(SampleOrder::assemblies)));
    OrderForm form = OrderForm::of(order);
    form.clientPhone = u"+7 911 222-33-44"_s;
    form.notes = u"Звонить вечером"_s;
    service.answer("PUT", u"/api/orders/"_s + orderIdOf(order), 403, QJsonObject());
    EXPECT_THROW(finished(updateOrderWithClient(member.api, order, form)), ApiException);
    EXPECT_NE(OrderForm::of(finished(fetchOrder(member.api, orderIdOf(order)))).clientPhone, form.clientPhone);
}

TEST_F(OrderFormTest, aSavedOrderWhoseAnswerWasLostBlamesNobody)
{
    const QString id = sampleOrderId(SampleOrder::assemblies);
    const QJsonObject order = finished(fetchOrder(member.api, id));
    OrderForm form = OrderForm::of(order);
    form.notes = u"Звонить вечером"_s;
    service.breakOff("PUT", u"/api/orders/"_s + id);
    finished(updateOrderWithClient(member.api, order, form));
    EXPECT_EQ(service.requests("PUT", u"/api/orders/"_s + id).size(), 1);
}

TEST_F(OrderFormTest, editsAnOrderOfTheList)
{
    const QString id = sampleOrderId(SampleOrder::assemblies);
    TestWindow window(new OrdersListScreen(member));
    click(window, u"orders-desktop-card-"_s + id, Qt::RightButton);
    click(window, u"Редактировать"_s);
    ASSERT_TRUE(shows(window, u"Редактирование заказа"_s));
    type(window, u"Клиент *"_s, u"Пётр Южный"_s);
    type(window, u"Адрес монтажа"_s, u"  "_s);

    service.answer("PUT", u"/api/orders/"_s + id, 409, QJsonObject{{u"detail"_s, u"Заказ уже изменён"_s}});
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Заказ уже изменён"_s));
    click(window, u"Сохранить"_s);
    EXPECT_TRUE(shows(window, u"Данные заказа обновлены"_s));
    EXPECT_TRUE(shows(window, u"Пётр Южный"_s));
    const QJsonObject changes = lastBody("PUT", u"/api/orders/"_s + id);
    EXPECT_TRUE(changes.value("address"_L1).isNull()); // emptied on the server, too
    EXPECT_FALSE(changes.contains("production_id"_L1)) << "no control shows it";
}

TEST_F(OrderFormTest, twoMembersEditOneOrderAndBothChangesStay)
{
    const QString id = sampleOrderId(SampleOrder::assemblies);
    TestWindow window(new OrdersListScreen(member));
    click(window, u"orders-desktop-card-"_s + id, Qt::RightButton);
    click(window, u"Редактировать"_s);
    type(window, u"Примечания"_s, u"Звонить вечером"_s);

    PageServices colleague(service, u"owner@rivton.test"_s);
    const QJsonObject order = finished(fetchOrder(colleague.api, id));
    finished(putOrder(colleague.api, id, {{u"address"_s, u"Самара, ул. Новая, д. 1"_s}}, readRevision(order)));

    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Данные заказа обновлены"_s));
    const OrderForm saved = OrderForm::of(finished(fetchOrder(colleague.api, id)));
    EXPECT_EQ(saved.address, u"Самара, ул. Новая, д. 1"_s);
    EXPECT_EQ(saved.notes, u"Звонить вечером"_s);
}

// The list may have been read hours ago. A client has no revision that would tell.
TEST_F(OrderFormTest, aPhoneNumberOfTheListReplacesNoNewerOne)
{
    const QString id = sampleOrderId(SampleOrder::assemblies);
    for (const QString& field : {u"Примечания"_s, u"Клиент *"_s}) {
        TestWindow window(new OrdersListScreen(member));
        click(window, u"orders-desktop-card-"_s + id, Qt::RightButton);
        click(window, u"Редактировать"_s);
        type(window, field, u"Звонить вечером"_s);

        PageServices colleague(service, u"owner@rivton.test"_s);
        const QJsonObject order = finished(fetchOrder(colleague.api, id));
        OrderForm changed = OrderForm::of(order);
        changed.clientPhone = u"+7 999 000-00-"_s + QString::number(field.size());
        finished(updateOrderWithClient(colleague.api, order, changed));

        click(window, u"Сохранить"_s);
        ASSERT_TRUE(shows(window, u"Данные заказа обновлены"_s));
        EXPECT_EQ(OrderForm::of(finished(fetchOrder(colleague.api, id))).clientPhone, changed.clientPhone);
    }
}

// The client may have other orders: none of this one's revisions tells that he has a new number.
TEST_F(OrderFormTest, anotherNameLeavesANewerPhoneNumberAlone)
{
    const QJsonObject order = finished(fetchOrder(member.api, sampleOrderId(SampleOrder::assemblies)));
    OrderForm form = OrderForm::of(order);
    finished(
        putClient(member.api, clientIdOf(order), {{u"name"_s, form.clientName}, {u"phone"_s, u"+7 999 000-00-00"_s}}));
    form.clientName = u"Пётр Южный"_s;
    finished(updateOrderWithClient(member.api, order, form));
    const OrderForm saved = OrderForm::of(finished(fetchOrder(member.api, orderIdOf(order))));
    EXPECT_EQ(saved.clientName, form.clientName);
    EXPECT_EQ(saved.clientPhone, u"+7 999 000-00-00"_s);
    for (const QString& notes : {u"Звонить вечером"_s, QString()}) {
        form.notes = notes;
        finished(updateOrderWithClient(member.api, finished(fetchOrder(member.api, orderIdOf(order))), form));
    }
    EXPECT_TRUE(lastBody("PUT", u"/api/orders/"_s + orderIdOf(order)).value("notes"_L1).isNull())
        << "cleared there, too";
}

TEST_F(OrderFormTest, aPhoneNumberFromAnotherOrderOfTheClientIsInSightBeforeItIsReplaced)
{
    const QString id = sampleOrderId(SampleOrder::assemblies);
    TestWindow window(new OrdersListScreen(member));
    click(window, u"orders-desktop-card-"_s + id, Qt::RightButton);
    click(window, u"Редактировать"_s);
    type(window, u"Мобильный телефон *"_s, u"+7 911 222-33-44"_s);
    const QJsonObject order = finished(fetchOrder(member.api, id));
    finished(putClient(member.api, clientIdOf(order),
        {{u"name"_s, OrderForm::of(order).clientName}, {u"phone"_s, u"+7 999 000-00-00"_s}}));
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Мобильный телефон: +7 999 000-00-00"_s));
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Данные заказа обновлены"_s));
    EXPECT_EQ(OrderForm::of(finished(fetchOrder(member.api, id))).clientPhone, u"+7 911 222-33-44"_s);
}

// Who doesn't find it makes another one.
TEST_F(OrderFormTest, aNewOrderIsInSightWhateverWasLookedFor)
{
    for (const bool isAnswerLost : {false, true}) {
        TestWindow window(new OrdersListScreen(member));
        ASSERT_TRUE(shows(window, u"orders-pagination-range"_s)) << "the counts that come with it move the filters";
        click(window, u"orders-status-filter-ready"_s);
        type(window, u"orders-search"_s, u"Кузнецова"_s);
        ASSERT_TRUE(shows(window, u"Ничего не найдено"_s));
        click(window, u"Новый заказ"_s);
        const QString name = isAnswerLost ? u"Пётр Южный"_s : u"Анна Северная"_s;
        type(window, u"Имя нового клиента"_s, name);
        type(window, u"+7 900 000-00-00"_s, u"+7 911 222-33-44"_s);
        if (isAnswerLost) {
            service.breakOff("POST", u"/api/orders/"_s);
            service.breakOff("GET", u"/api/orders/page"_s); // nor can anybody look for it
        }
        click(window, u"Создать"_s);
        if (isAnswerLost) {
            ASSERT_TRUE(shows(window, u"Ошибка при создании заказа"_s));
            click(window, u"Отмена"_s);
        }
        ASSERT_TRUE(hides(window, u"Создать"_s));
        EXPECT_TRUE(shows(window, name));
        EXPECT_FALSE(findShown(window, u"Очистить поиск"_s));
        const auto& orders = service.data<DemoOrders>().orders;
        const auto before = orders.size();
        click(window, u"Новый заказ"_s); // he sees that one and wants another
        type(window, u"Имя нового клиента"_s, name);
        type(window, u"+7 900 000-00-00"_s, u"+7 911 222-33-44"_s);
        click(window, u"Создать"_s);
        ASSERT_TRUE(hides(window, u"Создать"_s));
        EXPECT_EQ(orders.size(), before + 1);
    }
}

TEST_F(OrderFormTest, aColleaguesAddressIsInSightBeforeItIsReplaced)
{
    const QString id = sampleOrderId(SampleOrder::assemblies);
    TestWindow window(new OrdersListScreen(member));
    click(window, u"orders-desktop-card-"_s + id, Qt::RightButton);
    click(window, u"Редактировать"_s);
    type(window, u"Адрес монтажа"_s, u"Самара, ул. Лесная, д. 3"_s);

    PageServices colleague(service, u"owner@rivton.test"_s);
    const QJsonObject order = finished(fetchOrder(colleague.api, id));
    finished(putOrder(colleague.api, id, {{u"address"_s, u"Самара, ул. Новая, д. 1"_s}}, readRevision(order)));
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Адрес монтажа: Самара, ул. Новая, д. 1, у вас Самара, ул. Лесная, д. 3"_s));
    EXPECT_TRUE(shows(window, u"Самара, ул. Лесная, д. 3"_s));
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Данные заказа обновлены"_s));
    EXPECT_EQ(OrderForm::of(finished(fetchOrder(colleague.api, id))).address, u"Самара, ул. Лесная, д. 3"_s);
}

TEST_F(OrderFormTest, refusesAnOrderWithoutAClient)
{
    EXPECT_THROW(finished(updateOrderWithClient(member.api, {{u"id"_s, u"7"_s}}, {})), UnknownClientError);
    EXPECT_TRUE(service.requests("PUT").isEmpty());
}

} // namespace order_form_test
