/*
 * Starts the whole client against a demo service and checks what people see when a start goes
 * wrong or leads through an invitation. The usual path is to sign in once, prepare a bad or held
 * reply to /auth/me, and call restart, which builds a new application over the same service,
 * settings and credentials. The session of the first run is therefore what the second one tries to
 * restore.
 */
#include "core/answer.h"
#include "demo/releases.h"
#include "tests/app/test_client.h"

#include <gtest/gtest.h>
#include <QTest>

namespace start_up_test {

using namespace Qt::StringLiterals;

TEST(StartUp, anIncompatibleClientAsksNothingAndTakesNoInput)
{
    // The client reports version 1.4.2, so a minimum of 9.0.0 shuts it out and the 1.0.0 set
    // further down lets it in. The value has to be there before the application starts, hence the
    // callback.
    TestClient client(u"/"_s, 0, [](DemoService& service) {
        service.data<DemoReleases>().newest.insert("minimum_supported_version"_L1, u"9.0.0"_s);
    });
    EXPECT_TRUE(shows(client.window(), u"Требуется обновление Rivton"_s));
    // Any request for a session or for orders would have another path and fail here.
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
    // Set after the restart, since the services belong to the application that restart has just
    // built.
    client.services().api.patience.opening = std::chrono::milliseconds(200);
    EXPECT_TRUE(shows(client.window(), u"Не удалось восстановить сессию"_s));
    client.picture(u"restore_failed"_s);
    // Long again, so that the next sign-in fails by the broken connection and not by the short
    // wait.
    client.services().api.patience.opening = std::chrono::seconds(15);
    client.service.breakOff("POST", u"/auth/login"_s);
    client.signIn(u"owner@rivton.test"_s);
    ASSERT_TRUE(shows(client.window(), u"Ошибка подключения к серверу"_s));
    click(client.window(), u"Повторить"_s);
    EXPECT_TRUE(shows(client.window(), u"rail-orders"_s));
    EXPECT_EQ(client.location(), u"/settings/sessions"_s) << "where the program was sent to";
}

// The outer coroutine awaits nothing and hands over the inner task, which waits for the future.
// The future is a parameter of the lambda and not a capture, because a coroutine keeps its
// parameters, while captures go with the temporary closure.
static WayToServer wayThatIsSearched(QFuture<std::optional<bool>> isOther)
{
    co_return [](QFuture<std::optional<bool>> search) -> Task<bool> { co_return *co_await search; }(isOther);
}

TEST(StartUp, isTriedAgainWhenAnotherWayToTheServerIsFound)
{
    const QString failure = u"Не удалось восстановить сессию"_s, invitation = u"/invite#token=demo-invitation"_s;
    // `password` is typed before the search ends: empty leaves the form alone, "ano" stays
    // unfinished, and the line break in "another\n" submits it. `shown` is what must be on the
    // screen after the search.
    const struct {
        const char* what;
        bool isOtherWay;
        QString location, password, shown;
    } cases[] = {
        {"another way", true, u"/"_s, {}, u"rail-orders"_s},
        {"the way of the last run", false, u"/"_s, {}, failure},
        {"another way for somebody who types", true, u"/"_s, u"ano"_s, failure},
        {"another way for somebody who signs in by hand", true, u"/"_s, u"another\n"_s, u"Неверный email или пароль"_s},
        {"another way for somebody who is invited", true, invitation, {}, u"invitation-password"_s},
    };
    for (const auto& [what, isOtherWay, location, password, shown] : cases) {
        SCOPED_TRACE(what);
        TestClient client;
        client.signIn(u"owner@rivton.test"_s);
        ASSERT_TRUE(shows(client.window(), u"rail-orders"_s));
        client.service.answer("GET", u"/auth/me"_s, 500, {});
        Answer<bool> search;
        client.restart(location, wayThatIsSearched(search.future()));
        ASSERT_TRUE(shows(client.window(), failure));
        if (!password.isEmpty()) {
            type(client.window(), u"sign-in-email"_s, u"owner@rivton.test"_s);
            type(client.window(), u"sign-in-password"_s, password);
            ASSERT_TRUE(shows(client.window(), shown));
        }
        search.give(isOtherWay);
        // Where nothing may change, the expected screen is there already and a check at once would
        // prove nothing. The pause gives the client time to react wrongly.
        QTest::qWait(50);
        EXPECT_TRUE(shows(client.window(), shown));
    }
}

TEST(StartUp, whoIsSignedInComesBackFromAnInvitation)
{
    TestClient client;
    client.signIn(u"owner@rivton.test"_s);
    ASSERT_TRUE(shows(client.window(), u"rail-orders"_s));
    client.restart(u"/invite#token=demo-invitation"_s);
    // Nobody signs in again here: the credentials outlived the restart.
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
    // The body is a web page and not JSON, as a gateway sends it, so the message can only name the
    // status.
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
