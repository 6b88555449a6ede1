#include "assistant/order_actions/eligible_orders.h"

#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

namespace eligible_orders_test {

using namespace Qt::StringLiterals;

const QString path = u"/api/ai/product-drafts/workspace/actions/eligible-orders"_s;
const QString production = u"a0000000-0000-0000-0000-000000000001"_s;

QJsonObject order(int number, const QString& productionId = production)
{
    return {{u"order_id"_s, u"b0000000-0000-0000-0000-%1"_s.arg(number, 12, 10, QChar(u'0'))},
        {u"order_number"_s, number}, {u"order_number_display"_s, u"ФП-%1"_s.arg(number)},
        {u"client_display_name"_s, u"Анна Орлова"_s}, {u"status"_s, u"Новый"_s}, {u"production_id"_s, productionId},
        {u"revision"_s, 3}};
}

QJsonObject page(int skip, int count, int total, const QString& productionId = production)
{
    QJsonArray items;
    for (int number = skip; number < skip + count; ++number)
        items.append(order(14000 + number, productionId));
    return {
        {u"contract_version"_s, u"1"_s}, {u"items"_s, items}, {u"total"_s, total}, {u"skip"_s, skip}, {u"limit"_s, 20}};
}

struct EligibleOrdersTest : testing::Test {
    DemoService service;
    SignedInClient client{service};
    EligibleOrders orders{client, production};

    void willAnswer(const QJsonObject& json) { service.answer("GET", path, 200, json); }
};

TEST_F(EligibleOrdersTest, pageFollowsPageUntilAllAreThere)
{
    willAnswer(page(0, 20, 41));
    finished(orders.search(u" Орлова "_s));
    EXPECT_TRUE(orders.hasMore());
    const QUrlQuery sent = service.requests("GET", path).last().query;
    EXPECT_EQ(sent.queryItemValue(u"search"_s, QUrl::FullyDecoded), u"Орлова"_s);

    service.answer("GET", path, 500, {});
    finished(orders.loadMore());
    EXPECT_EQ(orders.orders().size(), 20);
    EXPECT_EQ(orders.error(), u"Не удалось загрузить следующую страницу."_s);

    willAnswer(page(19, 20, 41)); // another place than the one asked for
    finished(orders.loadMore());
    EXPECT_FALSE(orders.error().isEmpty());

    willAnswer(page(20, 20, 41));
    finished(orders.loadMore());
    EXPECT_EQ(orders.orders().size(), 40);
    EXPECT_TRUE(orders.error().isEmpty());
    willAnswer(page(40, 0, 41)); // the last one has gone meanwhile
    finished(orders.loadMore());
    EXPECT_FALSE(orders.hasMore());
}

TEST_F(EligibleOrdersTest, onlyWhatWasSearchedForLastIsShown)
{
    willAnswer(page(0, 20, 40));
    finished(orders.search({}));
    const auto late = service.hold("GET", path);
    orders.loadMore();
    ASSERT_TRUE(waitFor([&] { return late->hasArrived(); }));
    willAnswer(page(0, 1, 1));
    finished(orders.search(u"14000"_s));
    EXPECT_EQ(orders.orders().size(), 1);
    late->letGo();
    willAnswer(page(0, 2, 2));
    finished(orders.search(u"1400"_s));
    EXPECT_EQ(orders.orders().size(), 2);
    EXPECT_TRUE(orders.error().isEmpty());
}

TEST_F(EligibleOrdersTest, anOrderOfAnotherProductionRefusesThePage)
{
    willAnswer(page(0, 2, 2, u"a0000000-0000-0000-0000-000000000002"_s));
    finished(orders.search({}));
    EXPECT_TRUE(orders.orders().isEmpty());
    EXPECT_EQ(orders.error(), u"Не удалось загрузить доступные заказы."_s);
}

} // namespace eligible_orders_test
