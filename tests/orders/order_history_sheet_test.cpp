#include "orders/page/order_history_sheet.h"

#include "demo/demo_service.h"
#include "orders/page/responsible_manager_picker.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"

#include <gtest/gtest.h>

namespace order_history_sheet_test {

using namespace Qt::StringLiterals;

TEST(OrderHistorySheet, showsWhatWasBeforeAndAfter)
{
    DemoService service;
    PageServices member(service);
    TestWindow window(new QWidget);
    const QJsonObject change{{u"label"_s, u"Количество"_s}, {u"before"_s, 1}, {u"after"_s, 2}};
    const QJsonObject entry{
        {u"action"_s, u"status_changed"_s}, {u"position_label"_s, u"3"_s}, {u"changes"_s, QJsonArray{change}}};
    service.answer("GET", u"/api/orders/7/change-history"_s, 200, QJsonArray{entry});
    openOrderHistorySheet(window, member.api, u"7"_s);
    EXPECT_TRUE(shows(window, u"Изменён статус · 3"_s));
    EXPECT_TRUE(shows(window, u"1 → 2"_s));
    press(window, Qt::Key_Escape);

    service.answer("GET", u"/api/orders/7/change-history"_s, 500, u"x"_s);
    openOrderHistorySheet(window, member.api, u"7"_s);
    EXPECT_TRUE(shows(window, u"Не удалось загрузить историю заказа"_s));
}

TEST(ResponsibleManagerPicker, thePresentOneCannotBeChosenAgain)
{
    TestWindow window(new QWidget);
    const QList<QJsonObject> managers{
        {{u"id"_s, 2}, {u"display_name"_s, u"Борис"_s}}, {{u"id"_s, 1}, {u"display_name"_s, u"Анна"_s}}};
    const auto chosen = showResponsibleManagerPicker(window, managers, u"1"_s);
    ASSERT_TRUE(shows(window, u"Анна"_s));
    press(window, Qt::Key_Down);
    click(window, u"Борис"_s);
    EXPECT_EQ(finished(chosen), u"2"_s);
}

} // namespace order_history_sheet_test
