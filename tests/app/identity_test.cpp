#include "api/session_controller.h"
#include "api/session_requests.h"
#include "demo/people.h"
#include "tests/app/test_client.h"
#include "tests/support/finished.h"
#include "ui/dialog.h"
#include "ui/layouts.h"
#include "ui/navigation.h"
#include "ui/text_field.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

namespace {

// Somebody is in the middle of writing something.
Page* openNotePage(TestClient& client)
{
    auto* page = new Page;
    columnIn(page)->addWidget(new TextField({.label = u"Заметка"_s}));
    client.services().navigation.push(page);
    type(client.window(), u"Заметка"_s, u"перезвонить"_s);
    return page;
}

} // namespace

// The server no longer knows the session while three dialogs are open and another answer is still to come.
TEST(Identity, refusedSessionsEndEverythingThatIsOpen)
{
    TestClient client;
    client.signIn(u"owner@rivton.test"_s);
    Page* page = openNotePage(client);
    QWidget* opener = page;
    QList<QFuture<std::optional<bool>>> answers;
    for (const QString& title : {u"Первый"_s, u"Второй"_s, u"Третий"_s}) {
        auto* dialog = new DialogOf<bool>({.title = title});
        answers.append(openDialog(*opener, dialog));
        opener = dialog;
    }
    ApiClient& api = client.services().api;
    const auto late = client.service.hold("GET", u"/auth/sessions"_s);
    const Task<QJsonArray> lateAnswer = fetchOwnSessions(api);
    client.service.answer("POST", u"/auth/sessions/revoke-others"_s, 401, QJsonObject());
    EXPECT_THROW(finished(postRevokeOtherSessions(api)), ApiException);

    EXPECT_TRUE(shows(client.window(), u"Сессия истекла. Войдите снова."_s));
    for (const auto& answer : answers)
        EXPECT_TRUE(waitFor([&] { return answer.isFinished(); }) && !answer.result());
    client.signIn(u"manager@rivton.test"_s);
    late->letGo();
    EXPECT_THROW(finished(lateAnswer), Abandoned); // the owner's devices never reach the manager
    EXPECT_TRUE(shows(client.window(), u"rail-orders"_s));
}

// A slow server still says farewell to the first member when the second one is there.
TEST(Identity, anotherMemberFollowsAtOnce)
{
    TestClient client;
    client.signIn(u"owner@rivton.test"_s);
    openNotePage(client);
    const auto farewell = client.service.hold("POST", u"/auth/logout"_s);
    click(client.window(), u"shell-member-menu"_s);
    click(client.window(), u"Выйти"_s);
    client.signIn(u"manager@rivton.test"_s);
    ASSERT_TRUE(waitFor([&] { return farewell->hasArrived(); }));
    farewell->letGo();

    EXPECT_TRUE(shows(client.window(), u"Мария Кузнецова"_s));
    EXPECT_TRUE(hides(client.window(), u"Заметка"_s));
    EXPECT_FALSE(findShown(client.window(), u"rail-finance"_s));
    client.restart();
    EXPECT_TRUE(shows(client.window(), u"Мария Кузнецова"_s)); // it was the owner's token that went
}

TEST(Identity, supportSessionsAreEnteredAndLeft)
{
    TestClient client;
    client.signIn(u"operator@rivton.test"_s);
    ASSERT_EQ(client.location(), u"/service/companies"_s);
    SessionController& session = client.services().session;
    const QString company = client.service.data<DemoPeople>().members.first().companyId;
    EXPECT_EQ(finished(session.enterSupportSession(company, u"rivton"_s, u"Проверка цен"_s)), std::nullopt);
    ASSERT_TRUE(shows(client.window(), u"rail-finance"_s));
    EXPECT_FALSE(findShown(client.window(), u"rail-service-companies"_s));

    openNotePage(client);
    client.service.answer(
        "POST", u"/api/platform/service-session/exit"_s, 503, QJsonObject{{u"detail"_s, u"Сервер перезапускается"_s}});
    click(client.window(), u"shell-member-menu"_s);
    click(client.window(), u"Выйти из сервисного режима"_s);
    EXPECT_TRUE(shows(client.window(), u"Сервер перезапускается"_s));
    EXPECT_TRUE(shows(client.window(), u"перезвонить"_s)); // nothing that was written is lost

    click(client.window(), u"shell-member-menu"_s);
    click(client.window(), u"Выйти из сервисного режима"_s);
    EXPECT_TRUE(waitFor([&] { return client.location() == u"/service/companies"; }));
    EXPECT_TRUE(hides(client.window(), u"rail-finance"_s));
}

TEST(Identity, losingARightClosesItsPages)
{
    TestClient client;
    client.signIn(u"owner@rivton.test"_s);
    client.open(u"/finance"_s);
    auto& owner = client.service.data<DemoPeople>().members.first();
    owner.membership.insert("role"_L1, u"manager"_s);
    finished(client.services().session.refreshCompanyContext());
    EXPECT_TRUE(hides(client.window(), u"rail-finance"_s));
    EXPECT_EQ(client.location(), u"/orders"_s);
}

TEST(Identity, invitationsAreReadWhileTheSessionIsRestored)
{
    DemoService service;
    ApiClient api(service.url());
    const auto answer = service.hold("POST", u"/api/auth/invitations/preview"_s);
    const Task<InvitationPreview> preview = fetchInvitationPreview(api, u"demo-invitation"_s);
    ASSERT_TRUE(waitFor([&] { return answer->hasArrived(); }));
    api.beginSession(u"token of the last run"_s);
    answer->letGo();
    EXPECT_EQ(finished(preview).email, u"guest@rivton.test"_s);
}

TEST(Identity, invitationsOpenTheProgram)
{
    const QString link = u"https://app.rivton.example/invite#token=demo-invitation"_s;
    TestClient client(locationOfLink(link));
    EXPECT_TRUE(shows(client.window(), u"Доступ в Окна Поволжья"_s));
    type(client.window(), u"invitation-password"_s, u"secret-1"_s);
    type(client.window(), u"invitation-password-confirmation"_s, u"secret-2"_s);
    click(client.window(), u"activate-invitation-button"_s);
    EXPECT_TRUE(shows(client.window(), u"Пароли не совпадают"_s));
    type(client.window(), u"invitation-password-confirmation"_s, u"secret-1"_s);
    click(client.window(), u"activate-invitation-button"_s);
    EXPECT_TRUE(shows(client.window(), u"rail-orders"_s));

    // The same person opens a link for somebody else.
    client.restart(u"/invite#token=demo-invitation-staff"_s);
    EXPECT_TRUE(shows(client.window(), u"Сейчас вы вошли как Анна Тихонова."_s));
    click(client.window(), u"Выйти и продолжить"_s);
    EXPECT_TRUE(shows(client.window(), u"Текущий пароль"_s));
    EXPECT_FALSE(client.location().contains(u"demo"_s)); // a token opens an account: it stands nowhere
}
