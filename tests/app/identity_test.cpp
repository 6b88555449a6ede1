#include "administration/people/invite_link.h"
#include "api/session_controller.h"
#include "demo/people/people.h"
#include "tests/app/test_client.h"
#include "tests/support/finished.h"
#include "ui/fields/text_field.h"
#include "ui/layouts.h"
#include "ui/navigation.h"

#include <gtest/gtest.h>

namespace identity_test {

using namespace Qt::StringLiterals;

namespace {

// Somebody is in the middle of writing something.
void openNotePage(TestClient& client)
{
    auto* page = new Page;
    columnIn(page)->addWidget(new TextField({.label = u"Заметка"_s}));
    client.services().navigation.push(page);
    type(client.window(), u"Заметка"_s, u"перезвонить"_s);
}

} // namespace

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

TEST(Identity, tellsInTheNewCompanyWhatIsMissingOfTheSupportSession)
{
    TestClient client;
    client.signIn(u"operator@rivton.test"_s);
    ASSERT_TRUE(shows(client.window(), u"company-support-button-"_s + demoCompany));
    QJsonObject me = client.services().session.state().me;
    me.insert("session_kind"_L1, u"platform_support"_s);
    me.insert("company_id"_L1, demoCompany);
    me.insert("platform_capabilities"_L1, QJsonArray());
    client.service.answer("GET", u"/auth/me"_s, 200, me);
    click(client.window(), u"company-support-button-"_s + demoCompany);
    type(client.window(), u"service-session-reason-field"_s, u"Проверка цен"_s);
    type(client.window(), u"service-session-password-field"_s, u"rivton"_s);
    click(client.window(), u"service-session-confirmation"_s);
    click(client.window(), u"submit-service-session-button"_s);
    ASSERT_TRUE(shows(client.window(), u"rail-orders"_s));
    ASSERT_TRUE(shows(client.window(), u"Сервисный контекст получен с неполными данными"_s));
    finished(client.services().session.refreshMember()); // what went with the old pages has gone by now
    EXPECT_TRUE(findShown(client.window(), u"Сервисный контекст получен с неполными данными"_s));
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

TEST(Identity, invitationsOpenTheProgram)
{
    const QString link = u"https://app.rivton.example/invite#token=demo-invitation"_s;
    TestClient client(locationOfLink(link));
    EXPECT_TRUE(shows(client.window(), u"Доступ в Окна Поволжья"_s));
    typeKeys(client.window(), u"79991234567"_s); // the name is known
    EXPECT_TRUE(shows(client.window(), u"79991234567"_s));
    type(client.window(), u"invitation-password"_s, u"secret-1"_s);
    type(client.window(), u"invitation-password-confirmation"_s, u"secret-2"_s);
    click(client.window(), u"activate-invitation-button"_s);
    EXPECT_TRUE(shows(client.window(), u"Пароли не совпадают"_s));
    type(client.window(), u"invitation-password-confirmation"_s, u"secret-1"_s);
    click(client.window(), u"activate-invitation-button"_s);
    EXPECT_TRUE(shows(client.window(), u"rail-orders"_s));

    // The same person opens a link for somebody else, as the team's page writes it.
    const QString token = u"a +/=я"_s;
    client.service.data<DemoPeople>().invitations[1].token = token;
    client.restart(locationOfLink(buildInviteLink(u"https://app.rivton.example"_s, token, {})));
    EXPECT_TRUE(shows(client.window(), u"Сейчас вы вошли как Анна Тихонова."_s));
    click(client.window(), u"Выйти и продолжить"_s);
    EXPECT_TRUE(shows(client.window(), u"Текущий пароль"_s));
    EXPECT_TRUE(waitFor([&] { return findShown(client.window(), u"invitation-password"_s)->hasFocus(); }));
    EXPECT_FALSE(client.location().contains(u"token"_s)); // it opens an account, and stands nowhere
}

} // namespace identity_test
