#include "api/session_requests.h"

#include "api/access_token_store.h"
#include "core/json.h"

#include <QDeadlineTimer>

using namespace Qt::StringLiterals;

namespace {

constexpr std::chrono::seconds patienceWithLogout{10};

// Without a session, so that a refusal says nothing about the one that may still be there. An answer that carries a
// token counts only in the generation that asked for it: it must not push aside a newer session.
Task<QJsonObject> postPublic(ApiClient& api, QString path, QJsonObject body, std::optional<int> generation = {})
{
    ApiReply reply = co_await api.send({.method = "POST",
        .path = path,
        .headers = api.publicRequestHeaders(),
        .body = encodeJson(body),
        .patience = api.patience.opening});
    reply.authContextGeneration = generation;
    api.checkApiResponse(reply, false);
    co_return responseObject(reply);
}

} // namespace

Task<QJsonObject> askForSession(ApiClient& api, QByteArray method, QString path, QJsonValue body)
{
    const ApiReply reply = co_await api.send({.method = method,
        .path = path,
        .headers = api.sessionHeaders(),
        .body = body.isUndefined() ? QByteArray() : encodeJson(body),
        .patience = api.patience.opening});
    api.checkApiResponse(reply);
    co_return responseObject(reply);
}

Task<QJsonObject> fetchMe(ApiClient& api)
{
    return askForSession(api, "GET", u"/auth/me"_s);
}

Task<CompanyContext> fetchCompanyContext(ApiClient& api)
{
    co_return CompanyContext::fromJson(co_await askForSession(api, "GET", u"/api/company"_s));
}

Task<CompanyTeam> fetchCompanyMembers(ApiClient& api)
{
    const ApiReply reply = co_await api.send({.path = u"/api/company/members"_s, .headers = api.sessionHeaders()});
    api.checkApiResponse(reply);
    co_return CompanyTeam::fromJson(responseJson(reply));
}

Task<> postLogin(ApiClient& api, QString email, QString password)
{
    const QJsonObject answer = co_await postPublic(
        api, u"/auth/login"_s, {{u"email"_s, email}, {u"password"_s, password}}, api.authContextGeneration());
    adoptAccessToken(api, answer.value(u"access_token").toString(), StoredSession::any);
}

void adoptAccessToken(ApiClient& api, const QString& token, StoredSession replaced)
{
    if (token.trimmed().isEmpty())
        throw FormatError(u"Сервер не вернул токен сессии"_s);
    api.beginSession(token.trimmed());
    api.persistTokenSerially(token.trimmed(), replaced);
}

Task<bool> postAcceptInvitation(ApiClient& api, QString token, QString fullName, QString password, QString phone)
{
    QJsonObject body{{u"token"_s, token}, {u"password"_s, password}};
    if (!fullName.trimmed().isEmpty())
        body.insert(u"full_name"_s, fullName.trimmed());
    if (!phone.trimmed().isEmpty())
        body.insert(u"phone"_s, phone.trimmed());
    const QJsonObject answer =
        co_await postPublic(api, u"/api/auth/invitations/accept"_s, body, api.authContextGeneration());

    QJsonValue given = firstOf(answer, {"access_token"_L1});
    if (given.isUndefined())
        given = firstOf(objectOf(answer, u"auth"), {"access_token"_L1});
    if (given.isUndefined())
        given = answer.value(u"token");
    if (textOf(given).trimmed().isEmpty())
        co_return false;
    adoptAccessToken(api, textOf(given), StoredSession::any);
    co_return true;
}

Task<bool> finishLastWrites(ApiClient& api)
{
    const QDeadlineTimer limit(std::chrono::seconds(3));
    bool isRefused = false;
    const QObject watch; // ends before what it sets
    QObject::connect(&api, &ApiClient::writeFailed, &watch, [&isRefused] { isRefused = true; });
    while (api.writesUnderWay() > 0 && !limit.hasExpired())
        co_await api.finishWrites(); // and again: the answer to one may lead to the next
    co_return !isRefused;
}

Task<> postChangePassword(ApiClient& api, QString currentPassword, QString newPassword)
{
    const QJsonObject passwords{{u"current_password"_s, currentPassword}, {u"new_password"_s, newPassword}};
    api.checkApiResponse(co_await api.send({.method = "POST",
        .path = u"/auth/change-password"_s,
        .headers = api.sessionHeaders(),
        .body = encodeJson(passwords),
        .patience = api.patience.opening}));
}

Task<bool> tryPassword(ApiClient& api, QString email, QString password)
{
    const ApiReply reply = co_await api.send({.method = "POST",
        .path = u"/auth/login"_s,
        .headers = api.publicRequestHeaders(),
        .body = encodeJson(QJsonObject{{u"email"_s, email}, {u"password"_s, password}}),
        .patience = api.patience.opening,
        .storesNothing = true});
    constexpr int tooManyTries = 429;
    if (reply.status >= 500 || reply.status == tooManyTries)
        throw ApiException(reply.status, apiErrorMessage(reply), apiErrorDetail(reply));
    if (reply.status >= 300)
        co_return false;
    const QString token = textOf(responseObject(reply), u"access_token");
    postLogout(api, api.publicRequestHeaders() + ApiHeaders{{"Authorization", "Bearer " + token.toUtf8()}});
    co_return true;
}

Task<> postLogout(ApiClient& api, ApiHeaders session)
{
    const ApiRequest farewell{.method = "POST",
        .path = u"/auth/logout"_s,
        .headers = session,
        .timeout = patienceWithLogout,
        .isMembersWork = false};
    try {
        co_await api.send(farewell); // nobody reads the answer: the session is over
    } catch (const ConnectionError&) {
    } catch (const AuthContextChangedError&) {
    }
}

InvitationPreview InvitationPreview::fromJson(const QJsonObject& json)
{
    const QJsonValue companyName = firstOf(json, {"company_name"_L1});
    const QJsonValue name = companyName.isUndefined() ? firstOf(objectOf(json, u"company"), {"name"_L1}) : companyName;
    const QJsonValue status = firstOf(json, {"status"_L1});
    return {.companyName = name.isUndefined() ? u"Компания"_s : textOf(name),
        .email = textOf(firstOf(json, {"email"_L1, "masked_email"_L1, "invited_email_masked"_L1})),
        .fullName = textOf(json, u"full_name"),
        .phone = textOf(json, u"phone"),
        .role = parseCompanyRole(json.value(u"role")),
        .status = status.isUndefined() ? u"pending"_s : textOf(status),
        .existingUser = isTrue(json, u"existing_user")};
}

Task<InvitationPreview> fetchInvitationPreview(ApiClient& api, QString token)
{
    co_return InvitationPreview::fromJson(
        co_await postPublic(api, u"/api/auth/invitations/preview"_s, {{u"token"_s, token}}));
}

Task<QJsonArray> fetchOwnSessions(ApiClient& api)
{
    const ApiReply reply = co_await api.send({.path = u"/auth/sessions"_s, .headers = api.sessionHeaders()});
    api.checkApiResponse(reply);
    const QJsonValue answer = responseJson(reply);
    if (!answer.isArray())
        throw FormatError(u"Сервер прислал не список сессий"_s);
    co_return unwrapListResponse(answer);
}

Task<> deleteOwnSession(ApiClient& api, QString id)
{
    return api.remove(u"/auth/sessions/"_s + encodeUriComponent(id));
}

Task<> postRevokeOtherSessions(ApiClient& api)
{
    co_await api.post(u"/auth/sessions/revoke-others"_s);
}
