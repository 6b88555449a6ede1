#include "installations/card/order_picker.h"

#include "installations/card/order_picker_state.h"
#include "tests/support/screen_driver.h"
#include "tests/support/signed_in_client.h"
#include "tests/support/test_window.h"
#include "ui/fields/search_field.h"

#include <gtest/gtest.h>

namespace order_picker_test {

using namespace Qt::StringLiterals;

const QString pagePath = u"/api/orders/page"_s;

QJsonObject order(int number, const QJsonValue& required = true, const QString& installation = {})
{
    return {{u"id"_s, QString::number(number)}, {u"order_number"_s, u"ФП-%1"_s.arg(number)}, {u"status"_s, u"ready"_s},
        {u"client_name"_s, u"Ольга"_s}, {u"installation_required"_s, required},
        {u"installation_state"_s, installation.isEmpty() ? QJsonValue() : QJsonObject{{u"status"_s, installation}}}};
}

DemoReply page(const QJsonArray& orders, int skip, int total)
{
    return {.json = QJsonObject{{u"items"_s, orders}, {u"skip"_s, skip}, {u"total"_s, total}}};
}

QStringList idsIn(const OrderPickerState& state)
{
    QStringList ids;
    for (const OrderAwaitingInstallation& order : state.orders())
        ids << order.id;
    return ids;
}

TEST(OrderPickerState, leavesOutOrdersThatDoNotWaitAndCountsThemAllTheSame)
{
    DemoService service;
    SignedInClient api(service);
    OrderPickerState state(api);
    service.answer("GET", pagePath,
        page({order(1, false), order(2, true, u"planned"_s), order(3, true, u"in_progress"_s), order(4, QJsonValue()),
                 order(5, true, u"cancelled"_s)},
            0, 7));
    finished(state.loadOrdersAwaitingInstallation(true));
    EXPECT_EQ(idsIn(state), QStringList(u"5"_s));
    EXPECT_TRUE(state.hasMore());

    service.answer("GET", pagePath, DemoReply::failure(500, u"База данных не отвечает"_s));
    finished(state.loadOrdersAwaitingInstallation(false));
    EXPECT_EQ(state.error(), u"База данных не отвечает");

    service.answer("GET", pagePath, page({order(6), order(5)}, 5, 7)); // the fifth comes again
    finished(state.loadOrdersAwaitingInstallation(false));
    EXPECT_EQ(service.requests("GET", pagePath).last().query.queryItemValue(u"skip"_s), u"5");
    EXPECT_EQ(idsIn(state), QStringList({u"5"_s, u"6"_s}));
    EXPECT_TRUE(state.error().isEmpty());
    EXPECT_FALSE(state.hasMore());
}

TEST(OrderPickerState, dropsWhatAnswersAnOlderSearch)
{
    DemoService service;
    SignedInClient api(service);
    OrderPickerState state(api);
    service.answer("GET", pagePath, page({order(1)}, 0, 60));
    finished(state.loadOrdersAwaitingInstallation(true));
    const auto held = service.hold("GET", pagePath);
    const auto more = state.loadOrdersAwaitingInstallation(false);
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    state.onOrderSearchChanged();
    EXPECT_TRUE(state.isSearchPending());
    held->letGo();
    finished(more);
    EXPECT_EQ(idsIn(state), QStringList(u"1"_s));
}

TEST(OrderPicker, answersTheOrderThatWasPressed)
{
    SearchField::pause = std::chrono::milliseconds(1);
    DemoService service;
    SignedInClient api(service);
    auto* opener = new QWidget;
    TestWindow window(opener);
    service.answer("GET", pagePath, page({order(1)}, 0, 1));
    const auto chosen = showInstallationOrderPicker(*opener, api, {});
    ASSERT_TRUE(shows(window, u"ФП-1 · Ольга"_s));
    service.answer("GET", pagePath, page({}, 0, 0));
    type(window, u"installation-order-search"_s, u"нет такого"_s);
    ASSERT_TRUE(shows(window, u"Подходящих заказов не найдено\n\nВыбрать можно готовый заказ"_s));
    service.answer("GET", pagePath, page({order(2)}, 0, 1));
    click(window, u"Очистить поиск"_s);
    ASSERT_TRUE(shows(window, u"installation-ready-order-2"_s));
    click(window, u"installation-ready-order-2"_s);
    EXPECT_EQ(finished(chosen).value().orderNumber, u"ФП-2");
}

} // namespace order_picker_test
