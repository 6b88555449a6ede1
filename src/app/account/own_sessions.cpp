#include "app/account/own_sessions.h"

#include "api/company_records.h"
#include "api/session_requests.h"
#include "core/text.h"

#include <algorithm>

using namespace Qt::StringLiterals;

OwnSession OwnSession::fromJson(const QJsonObject& json)
{
    const QString version = textOf(json, u"client_version");
    const QString build = textOf(json, u"client_build");
    return {.id = textOf(json, u"id"),
        .isCurrent = isTrue(json, u"is_current"),
        .platform = textOf(json, u"platform"),
        .deviceName = trimmedTextOf(json, u"device_name"),
        .clientLabel = version.isEmpty() || build.isEmpty() ? version : version + u'+' + build,
        .lastSeenAt = parseOptionalDateTime(json.value(u"last_seen_at"))};
}

QString OwnSession::title() const
{
    const QString place = platform.isEmpty() ? u"браузер"_s : platform;
    return deviceName.isEmpty() ? place : deviceName + u" · "_s + place;
}

QString OwnSession::details() const
{
    const QString seen = u"Активность: "_s + (lastSeenAt ? formatDateTime(*lastSeenAt) : u"нет данных"_s);
    return clientLabel.isEmpty() ? seen : u"Rivton "_s + clientLabel + u'\n' + seen;
}

bool OwnSessionsState::hasOthers() const
{
    return !std::ranges::all_of(sessions_, &OwnSession::isCurrent);
}

Task<> OwnSessionsState::loadOwnSessions()
{
    const int load = load_.begin();
    emit changed();
    QList<OwnSession> loaded;
    QString error;
    try {
        loaded = recordsOf<OwnSession>(co_await fetchOwnSessions(api_));
    } catch (const std::exception& failure) {
        error = u"Не удалось загрузить сессии: "_s + failureText(failure);
    }
    if (!load_.end(load, error))
        co_return;
    if (error.isEmpty())
        sessions_ = loaded;
    emit changed();
}

Task<> OwnSessionsState::revokeOwnSession(QString id)
{
    return revoke(deleteOwnSession(api_, id), u"Не удалось завершить сессию: "_s,
        [id](const OwnSession& session) { return session.id == id; });
}

Task<> OwnSessionsState::revokeOtherSessions()
{
    return revoke(
        postRevokeOtherSessions(api_), u"Не удалось завершить сессии: "_s, std::not_fn(&OwnSession::isCurrent));
}

// The list tells what has become of it, also when the answer was lost or somebody else was faster.
Task<> OwnSessionsState::revoke(Task<> request, QString failureWords, std::function<bool(const OwnSession&)> isMeant)
{
    QString problem;
    try {
        co_await request;
    } catch (const std::exception& failure) {
        problem = failureWords + failureText(failure);
    }
    co_await loadOwnSessions();
    if (!problem.isEmpty() && std::ranges::any_of(sessions_, isMeant))
        emit failed(problem);
}
