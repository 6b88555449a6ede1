#include "api/access_rules.h"
#include "api/session_controller.h"
#include "demo/people/people.h"
#include "tests/support/finished.h"

#include <gtest/gtest.h>

namespace support_session_test {

using namespace Qt::StringLiterals;

namespace {

const QString company = u"c0000000-0000-0000-0000-000000000001"_s;
const QString entrance = u"/api/platform/companies/"_s + company + u"/service-sessions"_s;
const QString exitPath = u"/api/platform/service-session/exit"_s;
const QString unconfirmed = u"Контекст сессии не подтверждён. Войдите снова."_s;

class SupportSessionTest : public testing::Test {
protected:
    SupportSessionTest() { signIn(); }
    void signIn() { finished(session.signIn(u"operator@rivton.test"_s, u"rivton"_s)); }
    Task<std::optional<QString>> enter()
    {
        return session.enterSupportSession(company, u"rivton"_s, u" Настройка цен "_s);
    }

    DemoService service;
    ApiClient api{service.url()};
    SessionController session{api};
};

QJsonObject grant(const QString& kind, const QString& companyId = company)
{
    return {{u"access_token"_s, u"x"_s}, {u"expires_at"_s, u"2030-01-01T00:00:00Z"_s}, {u"session_kind"_s, kind},
        {u"support_profile"_s, u"pilot"_s}, {u"company_id"_s, companyId}};
}

} // namespace

TEST_F(SupportSessionTest, worksInsideACompanyAndComesBack)
{
    EXPECT_EQ(homeRouteFor(session.state()), u"/service/companies"_s);
    EXPECT_EQ(finished(session.exitSupportSession()), std::nullopt) << "there is none to leave";

    EXPECT_EQ(finished(enter()), std::nullopt);
    EXPECT_TRUE(isSupportSession(session.state()));
    EXPECT_TRUE(canReadOrders(session.state()));
    EXPECT_EQ(parseSupportSession(session.state().me)->supportReason, u"Настройка цен"_s);
    EXPECT_EQ(finished(enter()), u"Нет права открывать сервисную сессию компании"_s);

    EXPECT_EQ(finished(session.exitSupportSession()), std::nullopt);
    EXPECT_EQ(homeRouteFor(session.state()), u"/service/companies"_s);
}

TEST_F(SupportSessionTest, aFailureBeforeTheNewTokenChangesNothingAndAfterItSignsOut)
{
    const struct {
        int status;
        QJsonObject answer;
        QString told;
        QString message; // of the state; empty: the one that was told, in the session as it was
    } cases[] = {
        {403, {{u"detail"_s, u"Нельзя"_s}}, u"Нельзя"_s, {}},
        {200, {{u"access_token"_s, u"x"_s}}, u"Не удалось открыть сервисный режим"_s, {}},
        {200, grant(u"platform"_s), u"Не удалось открыть сервисный режим"_s, unconfirmed},
        {200, grant(u"platform_support"_s, u"other"_s), u"Не удалось открыть сервисный режим"_s, unconfirmed},
        {200, grant(u"platform_support"_s), u"Требуется вход"_s, u"Требуется вход"_s}, // the token is not good
    };
    for (const auto& [status, answer, told, message] : cases) {
        signIn();
        const QString token = api.accessToken();
        service.answer("POST", entrance, status, answer);
        EXPECT_EQ(finished(enter()), told);
        EXPECT_EQ(session.state().isAuthenticated, message.isEmpty());
        EXPECT_EQ(session.state().message, message.isEmpty() ? told : message);
        EXPECT_EQ(api.accessToken(), message.isEmpty() ? token : QString());
        EXPECT_FALSE(session.state().isLoading);
    }
}

TEST_F(SupportSessionTest, oneSwitchAtATimeAndSigningOutWaitsForIt)
{
    const auto held = service.hold("POST", entrance);
    const auto entering = enter();
    EXPECT_TRUE(session.state().isLoading);
    EXPECT_EQ(finished(enter()), u"Переключение контекста уже выполняется"_s);
    const auto leaving = session.signOut();
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    held->letGo();
    EXPECT_EQ(finished(entering), std::nullopt);
    finished(leaving);
    EXPECT_EQ(session.state(), SessionState());
    EXPECT_FALSE(api.hasToken());
    EXPECT_EQ(service.requests("POST", u"/auth/logout"_s).size(), 1);
}

} // namespace support_session_test
