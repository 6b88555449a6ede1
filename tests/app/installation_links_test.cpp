#include "demo/installations/installations.h"
#include "demo/orders/orders.h"
#include "tests/app/test_client.h"

#include <gtest/gtest.h>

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
    return service.data<DemoOrders>().find(one->orderId)->displayNumber();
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

} // namespace installation_links_test
