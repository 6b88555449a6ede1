#include "api/access_rules.h"
#include "api/access_token_store.h"
#include "api/desktop_cache.h"
#include "api/session_controller.h"
#include "api/session_requests.h"
#include "demo/people/people.h"
#include "tests/support/finished.h"

#include <gtest/gtest.h>
#include <QTemporaryDir>

namespace session_controller_test {

using namespace Qt::StringLiterals;

namespace {

const QString password = u"rivton"_s;
const QString expired = u"Сессия истекла. Войдите снова."_s;

// One start of the client on the member's computer.
struct Client {
    Client(DemoService& service, CredentialStore& credentials, QSettings& preferences)
        : tokens(credentials, preferences), api(service.url(), &tokens)
    {
    }

    bool signIn(const QString& name) { return finished(session.signIn(name + u"@rivton.test"_s, password)); }
    QString name() const { return textOf(session.state().me, u"email").section(u'@', 0, 0); }

    AccessTokenStore tokens;
    ApiClient api;
    SessionController session{api};
};

class SessionTest : public testing::Test {
protected:
    bool hasArrived(const std::shared_ptr<HeldAnswer>& held)
    {
        return waitFor([&] { return held->hasArrived(); });
    }
    int requests(const char* method, const QString& path) const { return int(service.requests(method, path).size()); }

    QTemporaryDir folder;
    QSettings preferences{folder.filePath(u"preferences.ini"_s), QSettings::IniFormat};
    MemoryCredentialStore credentials;
    AccessTokenStore tokens{credentials, preferences};
    DemoService service;
    DemoPeople& people = service.data<DemoPeople>();
    Client client{service, credentials, preferences};
    SessionController& session = client.session;
};

} // namespace

TEST_F(SessionTest, everySampleAccountSignsInUnlessItIsShutOut)
{
    for (const DemoMember& member : QList(people.members)) {
        const bool works = member.membership.isEmpty() || textOf(member.membership, u"status") == "active"_L1;
        const bool mayEnter = works && member.isActive;
        EXPECT_EQ(finished(session.signIn(member.email, member.password)), mayEnter) << qPrintable(member.about);
        EXPECT_EQ(session.state().isAuthenticated, mayEnter);
        EXPECT_EQ(session.state().company.has_value(),
            mayEnter && !member.companyId.isEmpty() && !member.me.contains("must_change_password"_L1));
    }
}

TEST_F(SessionTest, aRefusedSignInSaysWhy)
{
    EXPECT_FALSE(finished(session.signIn(u"owner@rivton.test"_s, u"wrong"_s)));
    EXPECT_EQ(session.state(), SessionState{.message = u"Неверный email или пароль"_s});
    service.breakOff("POST", u"/auth/login"_s);
    EXPECT_FALSE(client.signIn(u"owner"_s));
    EXPECT_EQ(session.state().message, u"Ошибка подключения к серверу"_s);
    service.answer("POST", u"/auth/login"_s, 502, {});
    EXPECT_FALSE(client.signIn(u"owner"_s));
    EXPECT_EQ(session.state().message, u"Не удалось войти: ошибка сервера (502)"_s);
    service.answer("POST", u"/auth/login"_s, 200, QJsonObject{{u"access_token"_s, u" "_s}});
    EXPECT_FALSE(client.signIn(u"owner"_s));
    EXPECT_FALSE(client.api.hasToken());
}

TEST_F(SessionTest, theNextStartRestoresIt)
{
    client.signIn(u"owner"_s);
    const struct {
        int status; // of /auth/me; 0: the demo service answers by itself
        SessionState state;
        bool staysStored;
    } cases[] = {
        {500, {.message = u"Не удалось восстановить сессию"_s, .canRestore = true}, true},
        {403, {.message = expired}, false},
        {0, {}, true},
        {401, {.message = expired}, false},
    };
    for (const auto& [status, state, staysStored] : cases) {
        client.signIn(u"owner"_s);
        Client next(service, credentials, preferences);
        EXPECT_TRUE(next.session.state().isLoading);
        if (status)
            service.answer("GET", u"/auth/me"_s, status, QJsonObject{{u"detail"_s, u"Нет"_s}});
        finished(next.session.restoreSession());
        if (status)
            EXPECT_EQ(next.session.state(), state) << status;
        else
            EXPECT_EQ(next.name(), u"owner"_s);
        EXPECT_EQ(next.api.hasToken(), next.session.state().isAuthenticated) << status;
        EXPECT_EQ(!finished(tokens.readToken()).isEmpty(), staysStored) << status;
        if (next.session.state().canRestore) {
            finished(next.session.restoreSession());
            EXPECT_EQ(next.name(), u"owner"_s) << "the second try";
        }
    }
    Client without(service, credentials, preferences);
    finished(without.session.restoreSession());
    EXPECT_EQ(without.session.state(), SessionState());
}

TEST_F(SessionTest, aTokenThatTheServerReplacedIsTheOneThatIsKept)
{
    people.rotatesTokens = true;
    client.signIn(u"owner"_s);
    const QString rotated = client.api.accessToken();
    EXPECT_NE(rotated, u"demo-token-1"_s);
    EXPECT_EQ(finished(tokens.readToken()), rotated);
    EXPECT_TRUE(session.state().company) << "a replaced token is no new session";
}

// A token that the server replaces, or a customer's company that is left, must not bring back what was signed out of.
TEST_F(SessionTest, aWindowThatStaysOpenKeepsItsSessionToItself)
{
    people.rotatesTokens = true;
    client.signIn(u"operator"_s);
    Client other(service, credentials, preferences);
    finished(other.session.restoreSession());
    EXPECT_EQ(other.tokens.ownSession(), client.tokens.ownSession()) << "although their tokens differ";
    finished(client.session.refreshMember());
    EXPECT_EQ(finished(tokens.readToken()), client.api.accessToken()) << "the newest one, whose window it may be";

    other.session.isOpenElsewhere = [] { return true; };
    finished(other.session.signOut());
    EXPECT_EQ(finished(tokens.readToken()), u""_s);
    finished(session.refreshMember());
    finished(session.enterSupportSession(demoCompany, password, u"Проверка цен"_s));
    ASSERT_TRUE(isSupportSession(session.state()));
    finished(session.exitSupportSession());
    EXPECT_EQ(client.name(), u"operator"_s);
    EXPECT_EQ(finished(tokens.readToken()), u""_s);
    other.signIn(u"manager"_s);
    finished(session.refreshMember());
    EXPECT_EQ(finished(tokens.readToken()), other.api.accessToken());
}

TEST_F(SessionTest, aSessionThatIsOverLeavesTheOneOfAnotherWindowStored)
{
    client.signIn(u"owner"_s);
    Client other(service, credentials, preferences);
    other.signIn(u"manager"_s);
    service.answer("GET", u"/auth/me"_s, 401, {});
    EXPECT_THROW(finished(fetchMe(client.api)), ApiException);
    Client next(service, credentials, preferences);
    finished(next.session.restoreSession());
    EXPECT_EQ(next.name(), u"manager"_s);
}

TEST_F(SessionTest, anOutdatedTokenLeavesTheNewerOneOfAnotherWindowStored)
{
    people.rotatesTokens = true;
    client.signIn(u"owner"_s);
    Client other(service, credentials, preferences);
    finished(other.session.restoreSession());
    finished(session.refreshMember());
    service.answer("GET", u"/auth/me"_s, 401, {});
    EXPECT_THROW(finished(fetchMe(other.api)), ApiException);
    EXPECT_EQ(finished(tokens.readToken()), client.api.accessToken());
    service.answer("GET", u"/auth/me"_s, 401, {});
    EXPECT_THROW(finished(fetchMe(client.api)), ApiException);
    EXPECT_EQ(finished(tokens.readToken()), u""_s) << "now nobody can use it any more";
}

TEST_F(SessionTest, aRefusalDuringOtherRequestsEndsTheSessionOnce)
{
    client.signIn(u"owner"_s);
    int changes = 0;
    QObject::connect(&session, &SessionController::changed, [&] { ++changes; });
    const auto late = service.hold("GET", u"/api/company"_s);
    const auto waiting = fetchCompanyContext(client.api);
    int refused = 0;
    int abandoned = 0;
    service.answer("GET", u"/auth/me"_s, 401, {});
    service.answer("GET", u"/auth/me"_s, 401, {});
    for (const auto& request : {fetchMe(client.api), fetchMe(client.api)}) {
        try {
            finished(request);
        } catch (const ApiException&) {
            ++refused;
        } catch (const Abandoned&) {
            ++abandoned;
        }
    }
    EXPECT_EQ(refused, 1) << "the one whose answer came first";
    EXPECT_EQ(abandoned, 1);
    ASSERT_TRUE(hasArrived(late));
    late->letGo();
    EXPECT_THROW(finished(waiting), Abandoned);
    EXPECT_EQ(session.state(), SessionState{.message = expired});
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(finished(tokens.readToken()), u""_s);
}

TEST_F(SessionTest, anOlderAnswerAboutTheCompanyBringsNothingBack)
{
    client.signIn(u"owner"_s);
    const auto late = service.hold("GET", u"/api/company"_s);
    const auto older = session.refreshCompanyContext();
    ASSERT_TRUE(hasArrived(late));
    people.companies[demoCompany].insert("name"_L1, u"Новое имя"_s);
    finished(session.refreshCompanyContext());
    late->letGo();
    finished(older);
    EXPECT_EQ(session.state().company->company.name, u"Новое имя"_s);
}

TEST_F(SessionTest, pricesLeaveTheComputerWithTheRightToSeeThem)
{
    DesktopCache cache(credentials, folder.filePath(u"cache"_s));
    client.api.useDesktopCache(&cache);
    client.signIn(u"owner"_s);
    ASSERT_TRUE(canReadFinance(session.state()));
    const auto isPriceKept = [&] {
        return finished(cache.readDesktopCacheEntry(u"prices"_s, CacheRowKind::encrypted)).has_value();
    };
    finished(cache.writeDesktopCacheEntry(
        {.rowKey = u"prices"_s, .cacheNamespace = u"finance:1"_s, .body = "[1]", .kind = CacheRowKind::encrypted}));
    ASSERT_TRUE(isPriceKept());
    DemoMember& owner = *people.withEmail(u"owner@rivton.test"_s);
    owner.me.insert("role"_L1, u"measurer"_s);
    owner.membership.insert("role"_L1, u"measurer"_s);
    service.answer("GET", u"/api/finance/pricing-rules"_s, 403, QJsonObject());
    EXPECT_THROW(finished(client.api.get(u"/api/finance/pricing-rules"_s)), ApiException);
    ASSERT_TRUE(waitFor([&] { return !canReadFinance(session.state()); }));
    EXPECT_TRUE(waitFor([&] { return !isPriceKept(); }));
}

TEST_F(SessionTest, nothingOfAMemberReachesTheNextOne)
{
    struct Seen {
        int orders = 0;
    };
    service.answer(
        "GET", u"/api/company"_s, {.json = QJsonObject(), .headers = {{"Set-Cookie", "session=owner; Path=/"}}});
    client.signIn(u"owner"_s);
    client.api.memory<Seen>()->orders = 7;
    client.api.revisions().remember(u"order"_s, 3);
    const auto farewell = service.hold("POST", u"/auth/logout"_s);
    const auto late = service.hold("GET", u"/api/company"_s);
    const auto refresh = session.refreshCompanyContext();
    ASSERT_TRUE(hasArrived(late));

    const auto signingOut = session.signOut();
    EXPECT_EQ(session.state(), SessionState()) << "without waiting for the server";
    ASSERT_TRUE(client.signIn(u"manager"_s));
    const SessionState manager = session.state();
    late->letGo();
    ASSERT_TRUE(hasArrived(farewell));
    farewell->letGo();
    finished(signingOut);
    EXPECT_THROW(finished(refresh), Abandoned);

    EXPECT_EQ(session.state(), manager);
    EXPECT_EQ(client.name(), u"manager"_s);
    EXPECT_EQ(client.api.memory<Seen>()->orders, 0);
    EXPECT_EQ(client.api.revisions().of(u"order"_s), std::nullopt);
    EXPECT_EQ(finished(tokens.readToken()), client.api.accessToken());
    EXPECT_FALSE(service.requests("GET", u"/auth/me"_s).last().headers.contains("cookie"));
    EXPECT_EQ(
        service.requests("POST", u"/auth/logout"_s).first().headers.value("authorization"), "Bearer demo-token-1");
}

TEST_F(SessionTest, aSignOutThatTheServerForestalledLeavesTheNextMemberAlone)
{
    client.signIn(u"owner"_s);
    auto lastChange = client.api.announceWrite();
    const auto signingOut = session.signOut(); // waits for it
    service.answer("GET", u"/auth/me"_s, 401, {});
    EXPECT_THROW(finished(fetchMe(client.api)), ApiException);
    EXPECT_EQ(session.state().message, expired);
    ASSERT_TRUE(client.signIn(u"manager"_s));
    lastChange.reset();
    finished(signingOut);
    EXPECT_EQ(client.name(), u"manager"_s);
    EXPECT_TRUE(client.api.hasToken());
}

TEST_F(SessionTest, aConnectionLostByTheFormerSessionEndsNoNewOne)
{
    client.signIn(u"owner"_s);
    Client next(service, credentials, preferences);
    const int before = requests("GET", u"/auth/me"_s);
    service.breakOff("GET", u"/auth/me"_s);
    service.setDelay(std::chrono::milliseconds(500));
    const auto restoring = next.session.restoreSession();
    ASSERT_TRUE(waitFor([&] { return requests("GET", u"/auth/me"_s) > before; }));
    service.setDelay({});
    ASSERT_EQ(finished(next.session.acceptInvitation(u"demo-invitation"_s, u"Анна"_s, u"password"_s, {})),
        InvitationOutcome::signedIn);
    ASSERT_FALSE(restoring.isReady());
    for (int i = 0; i < 5; ++i) // Qt tries again
        service.breakOff("GET", u"/auth/me"_s);
    EXPECT_THROW(finished(restoring), Abandoned);
    EXPECT_EQ(next.name(), u"guest"_s);
}

TEST_F(SessionTest, whoSignsOutStaysWhenTheLastChangeIsRefused)
{
    client.signIn(u"owner"_s);
    service.answer("POST", u"/auth/sessions/revoke-others"_s, 500, {});
    const auto changing = postRevokeOtherSessions(client.api);
    const auto signingOut = session.signOut();
    EXPECT_THROW(finished(changing), ApiException) << "whoever sent it tells";
    finished(signingOut);
    EXPECT_EQ(client.name(), u"owner"_s);
    finished(session.signOut());
    EXPECT_EQ(session.state(), SessionState());
}

TEST_F(SessionTest, signingOutWorksWithoutTheServer)
{
    client.signIn(u"owner"_s);
    service.breakOff("POST", u"/auth/logout"_s);
    finished(session.signOut());
    EXPECT_EQ(session.state(), SessionState());
    EXPECT_EQ(finished(tokens.readToken()), u""_s);
}

TEST_F(SessionTest, aTemporaryPasswordHasToBeChanged)
{
    client.signIn(u"new"_s);
    EXPECT_EQ(homeRouteFor(session.state()), u"/change-password"_s);
    EXPECT_EQ(requests("GET", u"/api/company"_s), 0);
    EXPECT_EQ(finished(session.changePassword(u"wrong"_s, u"another1"_s)), u"Текущий пароль указан неверно"_s);
    EXPECT_TRUE(session.state().isAuthenticated);
    EXPECT_EQ(finished(session.changePassword(password, u"another1"_s)), std::nullopt);
    EXPECT_EQ(homeRouteFor(session.state()), u"/orders"_s);
}

TEST_F(SessionTest, endsTheOtherSessionsOfTheMember)
{
    client.signIn(u"owner"_s);
    MemoryCredentialStore otherCredentials;
    Client other(service, otherCredentials, preferences);
    other.signIn(u"owner"_s);
    EXPECT_EQ(finished(fetchOwnSessions(client.api)).size(), 2);
    finished(postRevokeOtherSessions(client.api));
    EXPECT_EQ(finished(fetchOwnSessions(client.api)).size(), 1);
    EXPECT_THROW(finished(fetchMe(other.api)), ApiException);
    EXPECT_EQ(other.session.state().message, expired);
    EXPECT_TRUE(session.state().isAuthenticated);
}

TEST_F(SessionTest, acceptsInvitations)
{
    using enum InvitationOutcome;
    const auto preview = finished(fetchInvitationPreview(client.api, u"demo-invitation"_s));
    EXPECT_EQ(preview.companyName, u"Окна Поволжья"_s);
    EXPECT_EQ(preview.role, CompanyMembershipRole::manager);
    EXPECT_FALSE(preview.existingUser);
    EXPECT_EQ(finished(session.acceptInvitation(u"demo-invitation-late"_s, {}, u"password"_s, {})), refused);
    EXPECT_EQ(session.state().message, u"Приглашение недействительно"_s);

    EXPECT_EQ(finished(session.acceptInvitation(u"demo-invitation"_s, u" Анна "_s, u"password"_s, u" "_s)), signedIn);
    EXPECT_EQ(client.name(), u"guest"_s);
    const DemoRequest sent = service.requests("POST", u"/api/auth/invitations/accept"_s).last();
    EXPECT_EQ(sent.json().keys(), (QStringList{u"full_name"_s, u"password"_s, u"token"_s}));
    EXPECT_FALSE(sent.headers.contains("authorization"));
}

// However it comes that no session follows, the member learns that the invitation went well, and is signed out for
// good.
TEST_F(SessionTest, anAcceptedInvitationIsNeverCalledRefused)
{
    const QString path = u"/api/auth/invitations/accept"_s;
    const std::function<void()> faults[] = {
        [&] { service.answer("POST", path, 200, QJsonObject()); },
        [&] { service.breakOff("POST", path); },
        [&] { service.answer("GET", u"/auth/me"_s, 500, {}); },
    };
    for (const auto& prepare : faults) {
        people = DemoPeople();
        prepare();
        EXPECT_EQ(finished(session.acceptInvitation(u"demo-invitation"_s, u"Анна"_s, u"password"_s, {})),
            InvitationOutcome::accepted);
        const SessionState activated{.message = u"Доступ активирован. Теперь войдите в Rivton."_s, .isGoodNews = true};
        EXPECT_EQ(session.state(), activated);
        EXPECT_FALSE(client.api.hasToken());
    }
}

TEST_F(SessionTest, anInvitationThatIsAcceptedLateIsFoundByTheNextTry)
{
    const QString path = u"/api/auth/invitations/accept"_s, invitation = u"demo-invitation"_s;
    for (const bool isFoundBefore : {true, false}) { // the next try; else that one is refused, and then it is found
        people = DemoPeople();
        service.answer("POST", path, 504, {});
        const auto accept = [&] {
            return finished(session.acceptInvitation(invitation, u"Анна"_s, u"password"_s, {}));
        };
        EXPECT_EQ(accept(), InvitationOutcome::refused);
        if (!isFoundBefore)
            service.answer("POST", u"/api/auth/invitations/preview"_s, 200, QJsonObject());
        std::ranges::find(people.invitations, invitation, &DemoInvitation::token)
            ->json.insert("status"_L1, u"accepted"_s);
        EXPECT_EQ(accept(), InvitationOutcome::accepted);
        EXPECT_TRUE(session.state().isGoodNews);
    }
}

// A failed restore, then a refusal: nothing of the first may make a success of the second.
TEST_F(SessionTest, aRefusedInvitationIsNoSuccessAfterAFailedRestore)
{
    client.signIn(u"owner"_s);
    Client next(service, credentials, preferences);
    service.answer("GET", u"/auth/me"_s, 500, {});
    finished(next.session.restoreSession());
    service.answer("POST", u"/api/auth/invitations/accept"_s, 410, QJsonObject{{u"detail"_s, u"Отозвано"_s}});
    EXPECT_EQ(finished(next.session.acceptInvitation(u"demo-invitation"_s, u"Анна"_s, u"password"_s, {})),
        InvitationOutcome::refused);
    const SessionState refused{.message = u"Отозвано"_s, .canRestore = true};
    EXPECT_EQ(next.session.state(), refused);
}

// Nobody has refused it.
TEST_F(SessionTest, theLastSessionCanStillBeRestoredAfterAPasswordThatFailed)
{
    client.signIn(u"owner"_s);
    Client next(service, credentials, preferences);
    service.answer("GET", u"/auth/me"_s, 500, {});
    finished(next.session.restoreSession());
    service.breakOff("POST", u"/auth/login"_s);
    EXPECT_FALSE(next.signIn(u"manager"_s));
    EXPECT_TRUE(next.session.state().canRestore);
    service.answer("GET", u"/auth/me"_s, 500, {});
    EXPECT_FALSE(next.signIn(u"manager"_s));
    EXPECT_FALSE(next.session.state().canRestore) << "a new session has taken its place";
}

TEST_F(SessionTest, aSilentServerEndsTheRestoreWithWords)
{
    client.signIn(u"owner"_s);
    Client next(service, credentials, preferences);
    next.api.patience.opening = std::chrono::milliseconds(100);
    const auto held = service.hold("GET", u"/auth/me"_s);
    finished(next.session.restoreSession());
    EXPECT_TRUE(next.session.state().canRestore);
}

TEST_F(SessionTest, aChangedPasswordIsNeverCalledUnchanged)
{
    const QString path = u"/auth/change-password"_s;
    client.signIn(u"owner"_s);
    const SessionState before = session.state();
    service.answer("GET", u"/auth/me"_s, 502, {});
    EXPECT_EQ(finished(session.changePassword(password, u"another1"_s)), std::nullopt);
    EXPECT_EQ(session.state(), before);

    service.breakOff("POST", path);
    EXPECT_EQ(finished(session.changePassword(u"another1"_s, u"another2"_s)), std::nullopt) << "it opens the account";
    EXPECT_TRUE(waitFor([&] { return people.sessions.size() == 1; })) << "trying that leaves nothing behind";
    EXPECT_EQ(finished(session.changePassword(password, u"another3"_s)), u"Текущий пароль указан неверно"_s);
}

// A gateway has given up on the first try while the server is still at work.
TEST_F(SessionTest, aPasswordThatIsChangedLateIsFoundByTheNextTry)
{
    const QString path = u"/auth/change-password"_s, first = u"another1"_s;
    const struct {
        const char* what;
        QString second;
        bool isFoundBefore; // the next try; else that one is refused, and then it is found
        int tries;
    } cases[] = {
        {"the same password", first, true, 1},
        {"the same password, found after a refusal", first, false, 2},
        {"another password", u"another2"_s, true, 2},
    };
    for (const auto& [what, second, isFoundBefore, tries] : cases) {
        SCOPED_TRACE(what);
        people = DemoPeople();
        client.signIn(u"new"_s);
        const int before = requests("POST", path);
        service.answer("POST", path, 504, {});
        EXPECT_TRUE(finished(session.changePassword(password, first))
                        .value_or(QString())
                        .startsWith(u"Возможно, новый пароль уже действует"_s));
        DemoMember* member = people.withEmail(u"new@rivton.test"_s);
        member->password = first;
        member->me.remove("must_change_password"_L1);
        if (!isFoundBefore)
            service.answer("POST", u"/auth/login"_s, 401, {});
        EXPECT_EQ(finished(session.changePassword(password, second)), std::nullopt);
        EXPECT_EQ(people.withEmail(u"new@rivton.test"_s)->password, second);
        EXPECT_EQ(requests("POST", path) - before, tries);
        EXPECT_EQ(homeRouteFor(session.state()), u"/orders"_s);
    }
}

TEST_F(SessionTest, aTemporaryPasswordChangedWithoutAnAnswerAboutTheMemberLeadsToTheSignIn)
{
    client.signIn(u"new"_s);
    service.answer("GET", u"/auth/me"_s, 502, {});
    EXPECT_EQ(finished(session.changePassword(password, u"another1"_s)), std::nullopt);
    const SessionState changed{.message = u"Пароль изменён. Войдите с новым паролем."_s, .isGoodNews = true};
    EXPECT_EQ(session.state(), changed);
    EXPECT_FALSE(client.api.hasToken());
}

} // namespace session_controller_test
