#include "orders/order_detail_page.h"

#include "demo/orders.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

TEST(OrderDetailPage, showsTheOrder)
{
    DemoService service;
    PageServices member(service);
    TestWindow window(new OrderDetailPage(member, sampleOrderId(SampleOrder::everyConstruction)));
    EXPECT_TRUE(hides(window, u"Заказ"_s)); // the number takes its place
}
