#include "order_data/orders_page.h"

#include "order_data/order_record.h"
#include "order_data/order_requests.h"
#include "order_data/statics_settings.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

namespace orders_page_test {

using namespace Qt::StringLiterals;

TEST(OrdersPage, readsBadNumbersAsNothingAndRefusesABrokenOrder)
{
    const OrdersPage empty = parseOrdersPage({});
    EXPECT_TRUE(empty.items.isEmpty());
    EXPECT_EQ(empty.total + empty.skip, 0);

    const OrdersPage page = parseOrdersPage({{u"total"_s, u"12"_s}, {u"skip"_s, -50},
        {u"status_counts"_s, QJsonObject{{u"ready"_s, 2.9}, {u"in_work"_s, u"-3"_s}, {u"other"_s, true}}}});
    EXPECT_EQ(page.total, 12);
    EXPECT_EQ(page.skip, 0);
    EXPECT_EQ(page.statusCounts.value(u"ready"_s), 2);
    EXPECT_EQ(page.statusCounts.value(u"in_work"_s, -1), 0);
    EXPECT_EQ(page.statusCounts.value(u"other"_s, -1), 0);

    EXPECT_THROW(parseOrdersPage({{u"items"_s, QJsonArray{QJsonObject(), u"order"_s}}}), FormatError);
}

TEST(OrdersPage, sendsWhatWasTypedAsItWasTyped)
{
    DemoService service;
    SignedInClient api(service);
    for (const QString& typed : {u"+7 900 12-34"_s, u"50%25 & кв. 7#"_s}) {
        finished(fetchOrdersPage(api, {.search = u"  "_s + typed}));
        const QUrlQuery query = service.requests("GET", u"/api/orders/page"_s).last().query;
        EXPECT_EQ(query.queryItemValue(u"search"_s, QUrl::FullyDecoded), typed);
    }
    finished(fetchOrdersPage(api, {.search = u"   "_s}));
    EXPECT_FALSE(service.requests("GET", u"/api/orders/page"_s).last().query.hasQueryItem(u"search"_s));
}

TEST(StaticsSettings, haveARevisionOfTheirOwn)
{
    DemoService service;
    SignedInClient api(service);
    const QString id = sampleOrderId(SampleOrder::assemblies);
    const auto revision = readRevision(finished(fetchOrder(api, id)));
    service.answer("GET", orderPath(id, u"/statics-settings"_s), 200, QJsonObject{{u"revision"_s, 999}});
    finished(fetchStaticsSettings(api, id));
    EXPECT_EQ(api.revisions().of(id), revision);
}

TEST(OrdersPage, knowsTheRevisionOfEachOrderThatItShows)
{
    DemoService service;
    SignedInClient api(service);
    const OrdersPage page = finished(fetchOrdersPage(api, {.skip = 50}));
    ASSERT_EQ(page.items.size(), ordersPageSize);
    for (const QJsonObject& order : page.items)
        EXPECT_EQ(api.revisions().of(orderIdOf(order)), readRevision(order));
}

} // namespace orders_page_test
