#include "demo/installations/installations.h"
#include "demo/orders/orders.h"
#include "tests/app/test_client.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace installation_links_test {

using namespace Qt::StringLiterals;

// The journal, the orders and the notifications lead to one installation.
static QString linkTo(SampleInstallation installation)
{
    return u"/installations?installation_id="_s + sampleInstallationId(installation);
}

static QString orderNumberOf(DemoService& service, SampleInstallation installation)
{
    const DemoInstallation* one = service.data<DemoInstallations>().find(sampleInstallationId(installation));
    return std::ranges::find(service.data<DemoOrders>().orders, one->orderId, &DemoOrder::id)->displayNumber();
}

TEST(InstallationLinks, openTheCardEachTimeTheyAreFollowed)
{
    TestClient client;
    client.signIn(u"manager@rivton.test"_s);
    const QString title = u"Монтаж · заказ "_s + orderNumberOf(client.service, SampleInstallation::acrossMonths);
    for (int times = 0; times < 2; ++times) {
        client.open(linkTo(SampleInstallation::acrossMonths));
        ASSERT_TRUE(shows(client.window(), title));
        ASSERT_TRUE(shows(client.window(), u"Сохранить"_s)); // it has loaded
        click(client.window(), u"Закрыть"_s);
        ASSERT_TRUE(hides(client.window(), title));
    }
}

TEST(InstallationLinks, leadFromAnOrderAndBack)
{
    TestClient client;
    client.signIn(u"manager@rivton.test"_s);
    client.services().navigation.push(linkTo(SampleInstallation::cancelled));
    ASSERT_TRUE(
        shows(client.window(), u"Монтаж · заказ "_s + orderNumberOf(client.service, SampleInstallation::cancelled)));
    ASSERT_TRUE(shows(client.window(), u"Сохранить"_s));
    click(client.window(), u"Закрыть"_s);
    click(client.window(), u"Назад"_s);
    EXPECT_TRUE(waitFor([&] { return client.location() == u"/orders"_s; }));
}

TEST(InstallationLinks, leadFromTheInstallersToTheTeamAndBack)
{
    TestClient client;
    client.signIn(u"owner@rivton.test"_s);
    client.open(u"/installations"_s);
    for (const QString& step : {u"Настройки монтажа"_s, u"Монтажники"_s, u"Команда"_s})
        click(client.window(), step);
    ASSERT_TRUE(shows(client.window(), u"Сотрудники"_s));
    click(client.window(), u"Назад"_s);
    EXPECT_TRUE(waitFor([&] { return client.location() == u"/installations"_s; }));
}

} // namespace installation_links_test
