#include "api/session_controller.h"

#include "api/access_rules.h"
#include "api/access_token_store.h"
#include "api/lost_answer.h"
#include "api/support_session.h"
#include "core/answer.h"
#include "core/busy.h"

using namespace Qt::StringLiterals;

namespace {

const QString expired = u"Сессия истекла. Войдите снова."_s;
const QString switchIsRunning = u"Переключение контекста уже выполняется"_s;
const QString perhapsChanged =
    u"Возможно, новый пароль уже действует: сервер не ответил на его изменение. Нажмите «Сохранить пароль» ещё раз, чтобы проверить это."_s;
const QString unconfirmedContext = u"Контекст сессии не подтверждён. Войдите снова."_s;

// What was sent and had no answer, by invitation and for the member who is signed in.
struct UnansweredInvitations {
    using Acceptance = Unanswered<bool>; // whether a session came of it

    std::shared_ptr<Acceptance> of(const QString& token)
    {
        auto& found = byToken[token];
        if (!found)
            found = std::make_shared<Acceptance>();
        return found;
    }
    QHash<QString, std::shared_ptr<Acceptance>> byToken;
};
struct UnansweredPassword : Unanswered<QString> { }; // the one in force

Task<std::optional<bool>> findAcceptedInvitation(ApiClient& api, QString token)
{
    const InvitationPreview preview = co_await fetchInvitationPreview(api, token);
    co_return preview.status == "accepted"_L1 ? std::optional(false) : std::nullopt;
}

Task<QString> sendNewPassword(ApiClient& api, QString currentPassword, QString newPassword)
{
    co_await postChangePassword(api, currentPassword, newPassword);
    co_return newPassword;
}

Task<std::optional<QString>> findNewPassword(ApiClient& api, QString email, QString newPassword)
{
    co_return co_await tryPassword(api, email, newPassword) ? std::optional(newPassword) : std::nullopt;
}

// The one lost connection that the member can do something about.
bool isAboutClock(const std::exception& failure)
{
    const auto* connection = dynamic_cast<const ConnectionError*>(&failure);
    return connection && connection->cause == ConnectionError::Cause::certificateDate;
}

void openCacheFor(ApiClient& api, const SessionState& session)
{
    const QString companyId = trimmedOrNull(session.me, u"company_id").value_or(u"platform"_s);
    api.switchClientContext(session.company ? session.company->company.id : companyId, canReadFinance(session),
        trimmedOrNull(session.me, u"id").value_or(u"unknown"_s));
}

} // namespace

SessionController::SessionController(ApiClient& api, QObject* parent) : QObject(parent), api_(api)
{
    api_.onUnauthorized = [self = QPointer(this)] {
        if (self)
            self->setState({.message = expired});
    };
    api_.onForbidden = [self = QPointer(this)] {
        if (self)
            self->rereadRights();
    };
}

void SessionController::setState(SessionState state)
{
    if (!state.isLoading && !state.isAuthenticated && api_.hasToken())
        api_.resetAuthentication();
    if (state == state_)
        return;
    state_ = std::move(state);
    emit changed();
}

void SessionController::setBusy()
{
    SessionState busy = state_;
    busy.isLoading = true;
    busy.message.clear();
    busy.isGoodNews = false;
    setState(busy);
}

Task<> SessionController::restoreSession()
{
    setBusy();
    QString problem = u"Не удалось восстановить сессию"_s;
    try {
        const bool hasToken = co_await api_.restoreStoredToken();
        setState(hasToken ? co_await loadSession() : SessionState());
        co_return;
    } catch (const ApiException& failure) {
        if (failure.statusCode == 401 || failure.statusCode == 403) {
            setState({.message = expired});
            co_return;
        }
    } catch (const std::exception& failure) {
        if (isAboutClock(failure))
            problem = wordsOfFailure(failure, problem);
    }
    api_.beginSession({}); // the stored token stays: nobody has refused it
    setState({.message = problem, .canRestore = true});
}

Task<SessionState> SessionController::loadSession()
{
    SessionState session{.isAuthenticated = true, .me = co_await fetchMe(api_)};
    const bool isPlatformOnly = isPlatformAdministrator(session) && !hasCompanyContext(session);
    if (!mustChangePassword(session) && !isPlatformOnly) {
        try {
            session.company = co_await fetchCompanyContext(api_);
        } catch (const ApiException& failure) {
            if (failure.statusCode != 403 && failure.statusCode != 404) // a member without a company is no failure
                throw;
        }
    }
    openCacheFor(api_, session);
    co_return session;
}

// The session of the last run is still stored, unless another one has begun.
void SessionController::refuse(const QString& problem)
{
    setState({.message = problem, .canRestore = state_.canRestore && !api_.hasToken()});
}

Task<bool> SessionController::signIn(QString email, QString password)
{
    setBusy();
    QString problem;
    try {
        co_await postLogin(api_, email, password);
        setState(co_await loadSession());
        co_return true;
    } catch (const std::exception& failure) {
        const auto* refusal = dynamic_cast<const ApiException*>(&failure);
        const bool isUnknown = refusal && refusal->statusCode == 401 && !refusal->hasServersWords;
        problem = isUnknown         ? u"Неверный email или пароль"_s
            : refusal               ? messageOf(failure, u"Не удалось войти"_s)
            : isAboutClock(failure) ? wordsOfFailure(failure, u"Не удалось войти"_s)
                                    : u"Ошибка подключения к серверу"_s;
    }
    refuse(problem);
    co_return false;
}

Task<> SessionController::signOut()
{
    if (contextSwitch_.isRunning())
        co_await contextSwitch_;
    const int generation = api_.authContextGeneration();
    if (!co_await confirmEnd(u"Выйти"_s))
        co_return;
    if (api_.authContextGeneration() != generation)
        co_return; // the server ended the session meanwhile, and another member may have signed in
    std::optional<Task<>> farewell;
    if (!isOpenElsewhere())
        farewell = postLogout(api_, api_.sessionHeaders());
    api_.beginSession({});
    api_.deleteStoredTokenSerially(StoredSession::any); // whoever starts the program next signs in
    setState({});
    if (farewell)
        co_await *farewell;
}

Task<std::optional<QString>> SessionController::changePassword(QString currentPassword, QString newPassword)
{
    const std::shared_ptr<Unanswered<QString>> earlier = api_.memory<UnansweredPassword>();
    const QString email = textOf(state_.me, u"email");
    QString inForce;
    try {
        inForce = co_await answerOrFound<QString>(
            *this, earlier, [=, &api = api_] { return sendNewPassword(api, currentPassword, newPassword); },
            [=, &api = api_] { return findNewPassword(api, email, newPassword); });
    } catch (const std::exception& failure) {
        const bool isUncertain = earlier->find && !isRefusedByServer(failure);
        co_return isUncertain ? perhapsChanged : wordsOfFailure(failure, u"Не удалось изменить пароль"_s);
    }
    if (inForce != newPassword) // that of an earlier try, which has arrived after all
        co_return co_await changePassword(inForce, newPassword);
    co_await reloadAfterPasswordChange();
    co_return std::nullopt;
}

// The password is changed, whatever becomes of this.
Task<> SessionController::reloadAfterPasswordChange()
{
    try {
        setState(co_await loadSession());
        co_return;
    } catch (const std::exception&) {
    }
    if (mustChangePassword(state_)) // nothing else of the session is known yet
        setState({.message = u"Пароль изменён. Войдите с новым паролем."_s, .isGoodNews = true});
}

Task<InvitationOutcome> SessionController::acceptInvitation(
    QString token, QString fullName, QString password, QString phone)
{
    setBusy();
    const auto earlier = api_.memory<UnansweredInvitations>()->of(token);
    QString problem;
    std::optional<bool> hasSession; // nothing: it is not accepted
    try {
        hasSession = co_await answerOrFound<bool>(
            *this, earlier, [=, &api = api_] { return postAcceptInvitation(api, token, fullName, password, phone); },
            [=, &api = api_] { return findAcceptedInvitation(api, token); });
        if (*hasSession) {
            setState(co_await loadSession());
            co_return InvitationOutcome::signedIn;
        }
    } catch (const std::exception& failure) {
        problem = messageOf(failure, u"Не удалось активировать доступ"_s);
    }
    if (hasSession) {
        setState({.message = u"Доступ активирован. Теперь войдите в Rivton."_s, .isGoodNews = true});
        co_return InvitationOutcome::accepted;
    }
    refuse(problem);
    co_return InvitationOutcome::refused;
}

Task<std::optional<QString>> SessionController::refreshCompanyContext()
{
    if (!state_.isAuthenticated || !hasCompanyContext(state_))
        co_return std::nullopt;
    const int refresh = ++newestRefresh_;
    std::optional<CompanyContext> company;
    std::optional<QString> problem;
    try {
        company = co_await fetchCompanyContext(api_);
    } catch (const ApiException& failure) {
        problem = failure.message;
    }
    SessionState next = state_;
    // A refusal that ended the session has said so already.
    if (!next.isAuthenticated || refresh != newestRefresh_)
        co_return problem;
    if (company)
        next.company = company;
    next.message = problem.value_or(QString());
    setState(next);
    co_return problem;
}

Task<> SessionController::refreshMember()
{
    const QJsonObject me = co_await fetchMe(api_);
    if (!state_.isAuthenticated || state_.isLoading) // another session is on its way
        co_return;
    SessionState next = state_;
    next.me = me;
    setState(next);
}

// What a refusal tells of: the pages and buttons of a right that was taken away go without a new sign-in.
Task<> SessionController::rereadRights()
{
    if (areRightsRead_ || state_.isLoading || !state_.isAuthenticated)
        co_return;
    areRightsRead_ = true;
    const BusyGuard reading(this, [this] { areRightsRead_ = false; });
    try {
        co_await refreshMember();
        co_await refreshCompanyContext();
    } catch (const std::exception&) { // the next refusal asks again
    }
    if (state_.isAuthenticated && !state_.isLoading)
        openCacheFor(api_, state_); // without prices, for whoever may not see them any more
}

// A failure before the new token leaves the member where he was; after it nobody knows who is signed in.
Task<std::optional<QString>> SessionController::switchContext(
    std::function<Task<SessionState>()> load, QString failureText)
{
    const Answer<bool> running; // ends with this coroutine, on every path
    contextSwitch_ = running.future();
    const SessionState previous = state_;
    const int generation = api_.authContextGeneration();
    setBusy();
    QString problem;
    bool isServersWord = false;
    try {
        const SessionState next = co_await load();
        setState(next);
        co_return next.message.isEmpty() ? std::nullopt : std::optional(next.message);
    } catch (const std::exception& failure) {
        problem = messageOf(failure, failureText);
        isServersWord = dynamic_cast<const ApiException*>(&failure);
    }
    if (api_.authContextGeneration() == generation) {
        SessionState unchanged = previous;
        unchanged.message = problem;
        setState(unchanged);
    } else {
        setState({.message = isServersWord ? problem : unconfirmedContext});
    }
    co_return problem;
}

Task<std::optional<QString>> SessionController::enterSupportSession(
    QString companyId, QString currentPassword, QString reason)
{
    if (contextSwitch_.isRunning())
        co_return switchIsRunning;
    if (!canEnterSupportSession(state_))
        co_return u"Нет права открывать сервисную сессию компании"_s;
    co_return co_await switchContext([&] { return loadSupportSession(companyId, currentPassword, reason); },
        u"Не удалось открыть сервисный режим"_s);
}

Task<SessionState> SessionController::loadSupportSession(QString companyId, QString currentPassword, QString reason)
{
    const auto grant = co_await requestServiceSession(api_, companyId, currentPassword, reason);
    if (grant.sessionKind != u"platform_support" || grant.companyId != companyId || grant.supportProfile.isEmpty())
        throw FormatError(u"Сервер вернул другой контекст сервисной сессии"_s);
    setState(provisionalSession(state_, grant, reason.trimmed()));

    SessionState session = co_await loadSession();
    const auto support = parseSupportSession(session.me);
    if (!support || support->companyId != companyId)
        session.message = u"Сервисный контекст получен с неполными данными"_s;
    co_return session;
}

Task<std::optional<QString>> SessionController::exitSupportSession()
{
    if (!isSupportSession(state_))
        co_return std::nullopt;
    if (contextSwitch_.isRunning())
        co_return switchIsRunning;
    co_return co_await switchContext([&] { return loadOwnSession(); }, u"Не удалось выйти из сервисного режима"_s);
}

Task<SessionState> SessionController::loadOwnSession()
{
    const auto grant = co_await requestServiceSessionExit(api_);
    if (grant.sessionKind == u"platform_support")
        throw FormatError(u"Сервисная сессия не была закрыта"_s);
    setState(provisionalSession(state_, grant, {}));

    const SessionState session = co_await loadSession();
    if (isSupportSession(session))
        throw FormatError(u"Сервисный контекст остался активным"_s);
    co_return session;
}
