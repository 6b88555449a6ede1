#include "demo/releases.h"
#include "tests/app/test_client.h"

#include <gtest/gtest.h>

namespace start_up_test {

using namespace Qt::StringLiterals;

TEST(StartUp, anIncompatibleClientAsksNothingAndTakesNoInput)
{
    TestClient client(u"/"_s, 0, [](DemoService& service) {
        service.data<DemoReleases>().newest.insert("minimum_supported_version"_L1, u"9.0.0"_s);
    });
    EXPECT_TRUE(shows(client.window(), u"Требуется обновление Rivton"_s));
    for (const DemoRequest& request : client.service.requests())
        EXPECT_EQ(request.path, u"/api/client-releases/windows"_s);
    client.service.data<DemoReleases>().newest.insert("minimum_supported_version"_L1, u"1.0.0"_s);
    click(client.window(), u"Проверить ещё раз"_s);
    EXPECT_TRUE(shows(client.window(), u"sign-in-button"_s));
}

TEST(StartUp, aSilentServerLeavesNobodyBeforeARing)
{
    TestClient client;
    client.signIn(u"owner@rivton.test"_s);
    ASSERT_TRUE(shows(client.window(), u"rail-orders"_s));
    const auto held = client.service.hold("GET", u"/auth/me"_s);
    client.restart(u"/settings/sessions"_s);
    client.services().api.patience.opening = std::chrono::milliseconds(200);
    EXPECT_TRUE(shows(client.window(), u"Не удалось восстановить сессию"_s));
    client.picture(u"restore_failed"_s);
    client.services().api.patience.opening = std::chrono::seconds(15);
    client.service.breakOff("POST", u"/auth/login"_s);
    client.signIn(u"owner@rivton.test"_s);
    ASSERT_TRUE(shows(client.window(), u"Ошибка подключения к серверу"_s));
    click(client.window(), u"Повторить"_s);
    EXPECT_TRUE(shows(client.window(), u"rail-orders"_s));
    EXPECT_EQ(client.location(), u"/settings/sessions"_s) << "where the program was sent to";
}

TEST(StartUp, whoIsSignedInComesBackFromAnInvitation)
{
    TestClient client;
    client.signIn(u"owner@rivton.test"_s);
    ASSERT_TRUE(shows(client.window(), u"rail-orders"_s));
    client.restart(u"/invite#token=demo-invitation"_s);
    click(client.window(), u"Вернуться в Rivton"_s);
    EXPECT_TRUE(shows(client.window(), u"rail-orders"_s));
}

TEST(StartUp, aRefusedInvitationIsNoActivatedOne)
{
    TestClient client;
    client.signIn(u"owner@rivton.test"_s);
    ASSERT_TRUE(shows(client.window(), u"rail-orders"_s));
    client.service.answer("GET", u"/auth/me"_s, 500, {});
    client.restart(u"/invite#token=demo-invitation"_s);
    ASSERT_TRUE(shows(client.window(), u"invitation-password"_s));
    client.service.answer("POST", u"/api/auth/invitations/accept"_s,
        DemoReply{.status = 502, .raw = "<html><head><title>502 Bad Gateway</title></head></html>"});
    type(client.window(), u"invitation-full-name"_s, u"Анна"_s);
    type(client.window(), u"invitation-password"_s, u"secret-1"_s);
    type(client.window(), u"invitation-password-confirmation"_s, u"secret-1"_s);
    click(client.window(), u"activate-invitation-button"_s);
    EXPECT_TRUE(shows(client.window(), u"Не удалось активировать доступ: ошибка сервера (502)"_s));
    EXPECT_FALSE(findShown(client.window(), u"Доступ активирован"_s));
}

} // namespace start_up_test
