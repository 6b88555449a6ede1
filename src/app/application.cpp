#include "app/application.h"

#include "api/access_rules.h"
#include "app/routes/route_table.h"
#include "app/shell/navigation_shell.h"
#include "app/updates/critical_update_gate.h"
#include "documents/files/document_files.h"
#include "ui/dialogs/toast.h"
#include "ui/dialogs/unsaved_work_guard.h"
#include "ui/fields/text_field.h"

#include <QApplication>
#include <QCloseEvent>
#include <QTimer>

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

static void initAssets()
{
    Q_INIT_RESOURCE(assets);
} // those of a static library are not found by themselves

Application::Application(
    const QString& baseUrl, ClientInfo client, QSettings& preferences, CredentialStore& credentials)
    : programs_(DesktopCache::usualFolder() + u"/running"_s), tokens_(credentials, preferences), cache_(credentials),
      api_(baseUrl, &tokens_), session_(api_), diagnostics_(api_, session_), theme_(preferences), updates_(api_),
      window_(theme_), router_(new Router(session_)), geometry_(window_, preferences), preferences_(preferences)
{
    initAssets();
    QApplication::setQuitOnLastWindowClosed(false); // it ends when the last change has been saved
    api_.setClientInfo(std::move(client));
    api_.useDesktopCache(&cache_);
    QObject::connect(&geometry_, &WindowGeometryKeeper::closed, &api_, [this] { quitWhenWritten(); });
    QObject::connect(&api_, &ApiClient::changeTaken, &window_, [this] { letFailuresGo(window_); });
    QObject::connect(&api_, &ApiClient::workLost, &window_,
        [this](const QString& message) { showTopToast(window_, message, {.type = TopToastType::error}); });
    shareWithOtherWindows();
    router_->setPages(routeTable(services(), updates_), branchRoots(),
        [this](QWidget* branches) { return new NavigationShell(services(), *router_, updates_, branches); });
    window_.setPage(new CriticalUpdateGate(updates_, router_));
}

void Application::shareWithOtherWindows()
{
    const auto clearUp = [this] {
        if (!programs_.hasOthers()) // else a document may be open from there
            removeTemporaryDocuments();
    };
    clearUp(); // after the last run
    QObject::connect(&api_, &ApiClient::sessionBegan, &api_, clearUp);
    // The session in a customer's company is another one, and leads back to the member's own.
    const auto nameSession = [this] {
        const QString own = session_.state().isAuthenticated ? tokens_.ownSession() : QString();
        programs_.setSession(isSupportSession(session_.state()) ? own + u"-support"_s : own);
    };
    QObject::connect(&session_, &SessionController::changed, &api_, nameSession);
    session_.isOpenElsewhere = [this] { return programs_.hasOthersOfSession(); };
}

Services Application::services()
{
    return {.api = api_, .session = session_, .theme = theme_, .preferences = preferences_, .navigation = *router_};
}

static Task<> checkForUpdate(UpdateController& updates, std::optional<WayToServer> wayToServer)
{
    if (wayToServer)
        co_await *wayToServer;
    co_await updates.checkForClientUpdate();
}

void Application::start(const QString& location, std::optional<WayToServer> wayToServer)
{
    firstLocation_ = location;
    geometry_.show();
    // Reading the picture would hold the first screen up. Until then the system shows the icon of the program's file.
    QTimer::singleShot(100ms, &window_, [this] { window_.setWindowIcon(QIcon(u":/assets/logos/rivton-icon.png"_s)); });
    auto* guard = new UnsavedWorkGuard(window_, api_); // comes before what ends the program with its window
    session_.confirmEnd = [guard](QString deed) { return guard->confirmEnd(std::move(deed)); };
    QObject::connect(&updates_, &UpdateController::changed, router_, [=, this] { openInterface(wayToServer); });
    checkForUpdate(updates_, wayToServer);
}

// Who has begun to type signs in himself, and who came with an invitation has come for another session.
static bool isSessionWanted(const Router& router)
{
    return !router.location().startsWith("/invite"_L1)
        && std::ranges::none_of(router.findChildren<TextField*>(), &TextField::holdsTypedText);
}

// What seems to be the network of the last run may be another one with the same addresses. Its way leads nowhere there.
static Task<> restoreByFoundWay(
    SessionController& session, const Router& router, Task<> firstTry, WayToServer wayToServer)
{
    const Task<bool> search = co_await wayToServer;
    if (search.isReady())
        co_return; // the first try goes by what it has found
    co_await firstTry;
    const SessionState failed = session.state();
    if (failed.canRestore && co_await search && session.state() == failed && isSessionWanted(router))
        session.restoreSession();
}

void Application::openInterface(const std::optional<WayToServer>& wayToServer)
{
    if (!firstLocation_ || updates_.status() == ClientUpdateStatus::checking || updates_.isIncompatible())
        return;
    const QString location = *std::exchange(firstLocation_, {});
    const Task<> firstTry = session_.restoreSession();
    if (wayToServer)
        restoreByFoundWay(session_, *router_, firstTry, *wayToServer);
    router_->start(location);
}

// A session that is stored no more, because its member has signed out or in anew in another window, ends with the last
// window that uses it: the next start can't. `closing` ends when the window comes back.
static Task<> quit(QObject& /*closing*/, ApiClient& api, AccessTokenStore& tokens, const RunningPrograms& programs)
{
    if (api.hasToken() && !programs.hasOthersOfSession() && !co_await tokens.isOwnSessionStored())
        co_await postLogout(api, api.sessionHeaders());
    QApplication::quit();
}

// What was changed last may still be on its way, one number after the other. When one is lost the window comes back as
// soon as there stands what has become of it, and the member can do something about it.
void Application::quitWhenWritten()
{
    closing_ = std::make_unique<QObject>();
    const auto end = [this] { quit(*closing_, api_, tokens_, programs_); };
    if (api_.writesUnderWay() == 0)
        end();
    else
        QObject::connect(&api_, &ApiClient::writesEnded, closing_.get(), end, Qt::SingleShotConnection);
    const auto longest = 2 * api_.patience.working; // only a key ring that hangs takes longer
    QTimer::singleShot(longest, closing_.get(), [] { QApplication::quit(); });
    QObject::connect(&api_, &ApiClient::writeFailed, closing_.get(), [this] {
        QObject::connect(&api_, &ApiClient::writesEnded, &window_, &QWidget::show, Qt::SingleShotConnection);
        closing_.reset(); // last: it owns this very function
    });
}
