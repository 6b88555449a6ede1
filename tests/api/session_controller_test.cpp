#include "api/access_rules.h"
#include "api/session_controller.h"
#include "demo/demo_service.h"

#include <gtest/gtest.h>
#include <QTest>

using namespace Qt::StringLiterals;

namespace {

class SessionTest : public testing::Test {
protected:
    template <typename T> bool ends(const Task<T>& task)
    {
        return QTest::qWaitFor([&] { return task.isReady(); });
    }
    void signIn(const QString& email) { ASSERT_TRUE(ends(session.signIn(email, u"rivton"_s))); }

    DemoService service;
    ApiClient api{service.url()};
    SessionController session{api};
};

} // namespace

TEST_F(SessionTest, signsInAndOut)
{
    signIn(u"owner@rivton.test"_s);
    EXPECT_TRUE(session.state().isAuthenticated);
    EXPECT_FALSE(session.state().isLoading);
    EXPECT_EQ(currentCompanyRole(session.state()), CompanyMembershipRole::owner);

    ASSERT_TRUE(ends(session.signOut()));
    EXPECT_EQ(session.state(), SessionState());
    EXPECT_FALSE(api.hasToken());
    EXPECT_EQ(service.requests("POST", u"/auth/logout"_s).size(), 1);
}

TEST_F(SessionTest, aRefusedSignInSaysWhy)
{
    ASSERT_TRUE(ends(session.signIn(u"owner@rivton.test"_s, u"wrong"_s)));
    EXPECT_EQ(session.state(), SessionState{.message = u"Неверный e-mail или пароль"_s});
    service.breakOff("POST", u"/auth/login"_s);
    signIn(u"owner@rivton.test"_s);
    EXPECT_EQ(session.state().message, u"Ошибка подключения к серверу"_s);
}
