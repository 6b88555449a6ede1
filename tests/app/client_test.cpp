#include "demo/orders.h"
#include "tests/app/test_client.h"

#include <gtest/gtest.h>
#include <QTest>

using namespace Qt::StringLiterals;

TEST(Client, opensTheSectionsOfEachRole)
{
    const struct {
        QString email;
        QString home;
        QString seen;
        QString unseen;
    } cases[] = {
        {u"owner@rivton.test"_s, u"/ai"_s, u"rail-finance"_s, u"rail-service-companies"_s},
        {u"manager@rivton.test"_s, u"/orders"_s, u"rail-orders"_s, u"rail-finance"_s},
        {u"installer@rivton.test"_s, u"/installations"_s, u"rail-installations"_s, u"rail-orders"_s},
        {u"operator@rivton.test"_s, u"/service/companies"_s, u"rail-service-companies"_s, u"rail-orders"_s},
    };
    for (const auto& [email, home, seen, unseen] : cases) {
        TestClient client;
        ASSERT_TRUE(shows(client.window(), u"Войти"_s));
        client.signIn(email);
        EXPECT_TRUE(waitFor([&] { return client.location() == home; })) << qPrintable(client.location());
        EXPECT_TRUE(shows(client.window(), seen));
        EXPECT_FALSE(findShown(client.window(), unseen));
        client.picture(u"home-"_s + email.section(u'@', 0, 0));
    }
}

TEST(Client, theTypedEmailSurvivesAFailedSignIn)
{
    TestClient client;
    type(client.window(), u"sign-in-email"_s, u"nobody@rivton.test"_s);
    type(client.window(), u"sign-in-password"_s, u"wrong"_s);
    client.picture(u"sign-in"_s);
    click(client.window(), u"sign-in-button"_s);
    EXPECT_TRUE(shows(client.window(), u"Неверный e-mail или пароль"_s));
    EXPECT_TRUE(shows(client.window(), u"nobody@rivton.test"_s));
    client.picture(u"sign-in-refused"_s);
}

TEST(Client, comesBackSignedInAfterARestart)
{
    TestClient client;
    client.signIn(u"manager@rivton.test"_s);
    ASSERT_TRUE(shows(client.window(), u"rail-orders"_s));
    client.restart();
    EXPECT_TRUE(shows(client.window(), u"rail-orders"_s));
    EXPECT_EQ(client.location(), u"/orders"_s);
}

TEST(Client, settingsAndSessions)
{
    for (const int theme : {0, 4}) {
        TestClient client(u"/"_s, theme);
        client.picture(u"sign-in-%1"_s.arg(theme));
        client.signIn(u"owner@rivton.test"_s);
        ASSERT_TRUE(shows(client.window(), u"rail-settings"_s));
        client.open(u"/settings"_s);
        ASSERT_TRUE(shows(client.window(), u"Тема оформления"_s));
        client.picture(u"settings-%1"_s.arg(theme));
        click(client.window(), u"Устройства и сессии"_s);
        ASSERT_TRUE(shows(client.window(), u"Текущая"_s));
        client.picture(u"sessions-%1"_s.arg(theme));
        client.open(u"/settings/version"_s);
        ASSERT_TRUE(shows(client.window(), u"Проверить обновления"_s));
        client.picture(u"version-%1"_s.arg(theme));
        client.open(u"/change-password"_s);
        ASSERT_TRUE(shows(client.window(), u"Сохранить пароль"_s));
        client.picture(u"password-%1"_s.arg(theme));
        client.open(u"/settings"_s);
        click(client.window(), u"shell-member-menu"_s);
        ASSERT_TRUE(shows(client.window(), u"Изменить пароль"_s));
        client.picture(u"member-menu-%1"_s.arg(theme));
    }
}

TEST(Client, leadsFromTheListIntoAnOrderAndBack)
{
    TestClient client;
    client.signIn(u"manager@rivton.test"_s);
    const QString id = sampleOrderId(SampleOrder::changedSinceOffer);
    click(client.window(), u"Зайцев Виктор Павлович"_s);
    EXPECT_TRUE(shows(client.window(), u"5 позиций (8 изделий)"_s));
    EXPECT_EQ(client.location(), u"/orders/"_s + id);
    client.picture(u"order"_s);
    click(client.window(), u"Открыть позицию 1 "_s);
    EXPECT_TRUE(shows(client.window(), u"Раздел готовится"_s));
    click(client.window(), u"Назад"_s);
    EXPECT_TRUE(shows(client.window(), u"5 позиций (8 изделий)"_s));
    click(client.window(), u"Назад"_s);
    EXPECT_TRUE(waitFor([&] { return client.location() == u"/orders"_s; }));
}
