#include "api/keychain_credential_store.h"
#include "demo/people/people.h"
#include "documents/files/document_files.h"
#include "tests/app/test_client.h"
#include "tests/support/signed_in_client.h"
#include "ui/dialogs/dialog.h"
#include "ui/dialogs/toast.h"

#include <gtest/gtest.h>
#include <QDirIterator>
#include <QTemporaryDir>
#include <QTest>

#include <algorithm>

namespace session_safety_test {

using namespace Qt::StringLiterals;

namespace {

const QString expired = u"Сессия истекла. Войдите снова."_s;

Page* pageInFront(const OverlayHost& window)
{
    const auto pages = window.findChildren<Page*>();
    const auto shown = std::ranges::find_if(pages, &QWidget::isVisible);
    return shown == pages.end() ? nullptr : *shown;
}

void signIn(OverlayHost& window, const QString& name)
{
    type(window, u"sign-in-email"_s, name + u"@rivton.test"_s);
    type(window, u"sign-in-password"_s, u"rivton"_s);
    click(window, u"sign-in-button"_s);
}

void chooseSignOut(OverlayHost& window)
{
    click(window, u"shell-member-menu"_s);
    click(window, u"Выйти"_s);
}

// What the client writes goes into empty folders: into a home of its own, and on systems that do not ask for the home's
// place into the folder that only this run of the tests has.
class OwnHome {
public:
    OwnHome()
    {
        qputenv("HOME", folder_.path().toUtf8());
        QDir(DesktopCache::usualFolder()).removeRecursively();
    }
    ~OwnHome() { qputenv("HOME", before_); }

    QString cacheFile() const { return DesktopCache::usualFolder() + u"/desktop-cache-v1.sqlite"_s; }
    QByteArray everythingWritten() const
    {
        QByteArray written;
        for (const QString& folder : {folder_.path(), DesktopCache::usualFolder()}) {
            QDirIterator files(folder, QDir::Files | QDir::Hidden, QDirIterator::Subdirectories);
            while (files.hasNext()) {
                QFile file(files.next());
                if (file.open(QIODevice::ReadOnly))
                    written += file.readAll();
            }
        }
        return written;
    }

private:
    QByteArray before_ = qgetenv("HOME");
    QTemporaryDir folder_;
};

} // namespace

TEST(SessionSafety, aRefusalClosesThreeDialogsAndLeavesAFormThatWorks)
{
    TestClient client;
    client.signIn(u"owner@rivton.test"_s);
    client.open(u"/settings"_s);
    ASSERT_TRUE(shows(client.window(), u"Тема оформления"_s));
    const auto late = client.service.hold("GET", u"/auth/sessions"_s);
    client.open(u"/settings/sessions"_s);
    ASSERT_TRUE(waitFor([&] { return late->hasArrived(); }));

    client.service.setDelay(std::chrono::milliseconds(300));
    client.service.answer("GET", u"/api/orders/page"_s, 401, {});
    client.open(u"/orders"_s);
    QWidget* opener = pageInFront(client.window());
    ASSERT_TRUE(opener);
    QList<QFuture<std::optional<bool>>> answers;
    for (const QString& title : {u"Первый"_s, u"Второй"_s, u"Третий"_s}) {
        auto* dialog = new DialogOf<bool>({.title = title});
        answers << openDialog(*opener, dialog);
        opener = dialog;
    }
    ASSERT_TRUE(shows(client.window(), expired));
    EXPECT_TRUE(hides(client.window(), u"Первый"_s));
    EXPECT_TRUE(hides(client.window(), u"Третий"_s));
    for (const auto& answer : answers)
        EXPECT_TRUE(waitFor([&] { return answer.isFinished(); }));
    client.service.setDelay(std::chrono::milliseconds(0));

    client.signIn(u"manager@rivton.test"_s);
    ASSERT_TRUE(shows(client.window(), u"rail-orders"_s));
    late->letGo();
    QTest::qWait(50);
    EXPECT_EQ(client.location(), u"/orders"_s);
    EXPECT_FALSE(findShown(client.window(), u"rail-finance"_s));
}

TEST(SessionSafety, onlyTheSignInFormTellsThatTheSessionIsOver)
{
    TestClient client;
    const SignedInClient other(client.service, u"owner@rivton.test"_s);
    client.signIn(u"owner@rivton.test"_s);
    ASSERT_TRUE(shows(client.window(), u"rail-finance"_s));
    client.open(u"/settings/sessions"_s);
    ASSERT_TRUE(shows(client.window(), u"Текущая"_s));
    client.service.answer("POST", u"/auth/sessions/revoke-others"_s, 401, {});
    click(client.window(), u"Завершить остальные"_s);
    ASSERT_TRUE(shows(client.window(), expired));
    QTest::qWait(100);
    EXPECT_FALSE(findShown(client.window(), u"snack-bar"_s));
}

TEST(SessionSafety, nothingOfAMemberIsLeftForTheNextOne)
{
    TestClient client;
    client.signIn(u"owner@rivton.test"_s);
    ASSERT_TRUE(shows(client.window(), u"rail-finance"_s));
    const auto late = client.service.hold("GET", u"/auth/sessions"_s);
    client.open(u"/settings/sessions"_s);
    ASSERT_TRUE(waitFor([&] { return late->hasArrived(); }));
    const auto farewell = client.service.hold("POST", u"/auth/logout"_s);
    const QString offer = writeTemporaryPdf({"%PDF-", u"КП 7.pdf"_s}); // looked at in another program
    int undone = 0;
    showTopToast(*pageInFront(client.window()), u"Заказ удалён"_s,
        {.action = {u"Вернуть"_s, [&] { ++undone; }}, .duration = std::chrono::seconds(15)});

    chooseSignOut(client.window());
    ASSERT_TRUE(shows(client.window(), u"sign-in-button"_s));
    EXPECT_TRUE(hides(client.window(), u"Заказ удалён"_s)) << "the next one could undo it";
    EXPECT_FALSE(QFile::exists(offer));
    const auto before = client.service.requests().size();
    client.signIn(u"manager@rivton.test"_s);
    ASSERT_TRUE(shows(client.window(), u"rail-orders"_s));
    late->letGo();
    farewell->letGo();
    QTest::qWait(50);

    EXPECT_EQ(client.location(), u"/orders"_s);
    EXPECT_FALSE(findShown(client.window(), u"rail-finance"_s));
    const QByteArray ownersToken = client.service.requests("POST", u"/auth/logout"_s).first().headers["authorization"];
    for (const DemoRequest& request : client.service.requests().sliced(before))
        EXPECT_TRUE(request.path == "/auth/logout"_L1 || request.headers.value("authorization") != ownersToken)
            << qPrintable(request.path);
    client.restart();
    ASSERT_TRUE(shows(client.window(), u"rail-orders"_s));
    EXPECT_FALSE(findShown(client.window(), u"rail-finance"_s));
}

TEST(SessionSafety, anInvitationOpensWhileTheStoredSessionTurnsOutToBeOver)
{
    TestClient client;
    client.signIn(u"owner@rivton.test"_s);
    ASSERT_TRUE(shows(client.window(), u"rail-finance"_s));
    const auto refusal = client.service.hold("GET", u"/auth/me"_s);
    const auto preview = client.service.hold("POST", u"/api/auth/invitations/preview"_s);
    client.service.data<DemoPeople>().endSessions([](const DemoSession&) { return true; });
    client.restart(u"/invite#token=demo-invitation"_s);
    ASSERT_TRUE(waitFor([&] { return refusal->hasArrived() && preview->hasArrived(); }));
    refusal->letGo();
    ASSERT_TRUE(waitFor([&] { return finished(client.credentials.read(u"rivton.auth.access_token.v1"_s)).isEmpty(); }));
    preview->letGo();
    EXPECT_TRUE(shows(client.window(), u"Доступ в Окна Поволжья"_s));
}

TEST(SessionSafety, startsWithoutPreferencesCacheAndKeyRing)
{
    const OwnHome home;
    const auto spoil = [](const QString& path) {
        QDir().mkpath(QFileInfo(path).path());
        QFile file(path);
        ASSERT_TRUE(file.open(QIODevice::WriteOnly));
        file.write(QByteArray(5000, '\x07') + "[=]\n%%%");
    };
    const QTemporaryDir folder;
    spoil(folder.filePath(u"preferences.ini"_s));
    spoil(home.cacheFile());
    QSettings preferences(folder.filePath(u"preferences.ini"_s), QSettings::IniFormat);
    KeychainCredentialStore credentials(std::chrono::milliseconds(50)); // on Linux none answers here
    const DemoService service;
    Application client(service.url(), {.platform = u"windows"_s}, preferences, credentials);
    client.start();
    for (const QString& member : {u"owner"_s, u"manager"_s}) {
        signIn(client.window(), member);
        ASSERT_TRUE(shows(client.window(), u"rail-orders"_s)) << qPrintable(member);
        chooseSignOut(client.window());
    }
    EXPECT_TRUE(shows(client.window(), u"sign-in-button"_s));
}

TEST(SessionSafety, twoClientsRunSideBySide)
{
    TestClient first;
    first.signIn(u"owner@rivton.test"_s);
    ASSERT_TRUE(shows(first.window(), u"rail-finance"_s));
    const QString document = writeTemporaryPdf({"%PDF-", u"offer.pdf"_s});
    const auto signOut = [](OverlayHost& window) {
        chooseSignOut(window);
        ASSERT_TRUE(shows(window, u"sign-in-button"_s));
    };
    {
        Application second(
            first.service.url(), {.platform = u"windows"_s}, first.preferences.settings, first.credentials);
        second.start();
        ASSERT_TRUE(shows(second.window(), u"rail-finance"_s)) << "with the session of the first";
        signOut(second.window());
    }
    EXPECT_TRUE(QFile::exists(document)) << "the first may have it open";
    first.open(u"/settings/sessions"_s);
    ASSERT_TRUE(shows(first.window(), u"Текущая"_s)) << "its session goes on";
    EXPECT_TRUE(first.service.requests("POST", u"/auth/logout"_s).isEmpty());
    signOut(first.window());
    EXPECT_TRUE(waitFor([&] { return !first.service.requests("POST", u"/auth/logout"_s).isEmpty(); }));
    EXPECT_FALSE(QFile::exists(document));
    first.signIn(u"manager@rivton.test"_s);
    ASSERT_TRUE(shows(first.window(), u"rail-orders"_s));
    first.restart();
    EXPECT_TRUE(shows(first.window(), u"rail-orders"_s));
}

// Whoever starts the program next signs in, whatever other windows there were, and the server keeps no session that
// nobody can use.
TEST(SessionSafety, afterASignOutTheNextStartAsksForThePassword)
{
    enum Second { none, sameSession, sameSessionAndThird, ownSession };
    const struct {
        const char* what;
        Second second;
        bool hasLeftoverMark; // of a program that a power cut ended
    } cases[] = {
        {"one window", none, false},
        {"one window and a leftover mark", none, true},
        {"two windows with one session", sameSession, false},
        {"three windows with one session", sameSessionAndThird, false},
        {"two windows with two sessions", ownSession, false},
    };
    for (const auto& [what, second, hasLeftoverMark] : cases) {
        SCOPED_TRACE(what);
        TestClient client;
        auto& people = client.service.data<DemoPeople>();
        people.rotatesTokens = true;
        std::unique_ptr<Application> other, third;
        const auto openOther = [&] {
            other = std::make_unique<Application>(
                client.service.url(), ClientInfo(), client.preferences.settings, client.credentials);
            other->start();
        };
        if (second == ownSession)
            openOther();
        client.signIn(u"owner@rivton.test"_s);
        if (second == sameSession || second == sameSessionAndThird)
            openOther();
        else if (second == ownSession)
            signIn(other->window(), u"owner"_s); // this one is stored now
        if (second == sameSessionAndThird) {
            ASSERT_TRUE(shows(other->window(), u"rail-finance"_s));
            third = std::move(other);
            openOther();
        }
        if (other)
            ASSERT_TRUE(shows(other->window(), u"rail-finance"_s));
        ASSERT_TRUE(shows(client.window(), u"rail-finance"_s));
        const QDir marks(DesktopCache::usualFolder() + u"/running"_s);
        if (hasLeftoverMark)
            for (const QString& mark : marks.entryList({u"*.lock"_s}))
                EXPECT_TRUE(
                    QFile(marks.filePath(QString(mark).replace(u".lock"_s, u"0.lock"_s))).open(QFile::WriteOnly));

        chooseSignOut(client.window());
        ASSERT_TRUE(shows(client.window(), u"sign-in-button"_s));
        EXPECT_TRUE(waitFor([&] { return people.sessions.size() == (other ? 1 : 0); }));
        if (third) {
            third->window().close();
            QTest::qWait(50);
            EXPECT_EQ(people.sessions.size(), 1) << "the other window uses it";
            third.reset();
        }
        if (other) {
            finished(other->services().session.refreshMember()); // it goes on, with a new token
            other->window().close();
            EXPECT_TRUE(waitFor([&] { return people.sessions.isEmpty(); })) << "nobody can use it any more";
            other.reset();
        }
        client.restart();
        EXPECT_TRUE(shows(client.window(), u"sign-in-button"_s));
        EXPECT_FALSE(client.services().api.hasToken());
    }
}

TEST(SessionSafety, aWindowThatClosesLeavesASessionThatMayBeStored)
{
    TestClient client;
    client.signIn(u"owner@rivton.test"_s);
    ASSERT_TRUE(shows(client.window(), u"rail-finance"_s));
    client.credentials.isSilent = true;
    client.window().close();
    QTest::qWait(50);
    client.credentials.isSilent = false;
    client.restart();
    EXPECT_TRUE(shows(client.window(), u"rail-finance"_s));
}

TEST(SessionSafety, aSignOutInACustomersCompanyEndsTheSessionThereAlthoughAnotherWindowIsOpen)
{
    TestClient client;
    const auto& people = client.service.data<DemoPeople>();
    client.signIn(u"operator@rivton.test"_s);
    Application other(client.service.url(), ClientInfo(), client.preferences.settings, client.credentials);
    other.start();
    SessionController &inside = client.services().session, &own = other.services().session;
    ASSERT_TRUE(waitFor([&] { return own.state().isAuthenticated && !own.state().isLoading; }));
    finished(inside.enterSupportSession(demoCompany, u"rivton"_s, u"Проверка цен"_s));
    ASSERT_EQ(people.sessions.size(), 2);
    finished(inside.signOut());
    EXPECT_EQ(people.sessions.size(), 1);
    finished(own.refreshMember());
    EXPECT_TRUE(own.state().isAuthenticated);
}

static QByteArray logged;

TEST(SessionSafety, writesNoSecretIntoLogsReportsAndFiles)
{
    const OwnHome home;
    logged.clear();
    const auto before = qInstallMessageHandler(
        [](QtMsgType, const QMessageLogContext&, const QString& text) { logged += text.toUtf8() + '\n'; });
    const QByteArray password = "Parole-0451";
    TestClient client;
    client.service.data<DemoPeople>().withEmail(u"manager@rivton.test"_s)->password = QString::fromUtf8(password);
    for (const QByteArray& typed : {password + "x", password}) {
        type(client.window(), u"sign-in-email"_s, u"manager@rivton.test"_s);
        type(client.window(), u"sign-in-password"_s, QString::fromUtf8(typed));
        click(client.window(), u"sign-in-button"_s);
        ASSERT_TRUE(shows(client.window(), typed == password ? u"rail-orders"_s : u"Неверный email или пароль"_s));
    }
    const QByteArray token =
        client.service.requests("GET", u"/auth/me"_s).last().headers.value("authorization").sliced(7);
    onUnhandledError(std::make_exception_ptr(std::runtime_error(("Bearer " + token + ' ' + password).toStdString())));
    const QString reports = u"/api/client-diagnostics/events"_s;
    ASSERT_TRUE(waitFor([&] { return !client.service.requests("POST", reports).isEmpty(); }));
    ASSERT_TRUE(waitFor([&] { return home.everythingWritten().contains("cache_entries"); }));
    client.preferences.settings.sync();
    QFile preferences(client.preferences.settings.fileName());
    EXPECT_TRUE(preferences.open(QIODevice::ReadOnly));
    const QByteArray written =
        home.everythingWritten() + preferences.readAll() + client.service.requests("POST", reports).last().body;
    qInstallMessageHandler(before);
    for (const QByteArray& secret : {password, token}) {
        EXPECT_FALSE(logged.contains(secret));
        EXPECT_FALSE(written.contains(secret));
    }
}

} // namespace session_safety_test
