#include "api/support_session.h"

#include "api/access_token_store.h"
#include "api/session_requests.h"

using namespace Qt::StringLiterals;

ServiceSessionGrant ServiceSessionGrant::fromJson(const QJsonObject& json)
{
    const auto expiresAt = parseOptionalDateTime(json.value(u"expires_at"));
    const ServiceSessionGrant grant{.accessToken = trimmedTextOf(json, u"access_token"),
        .expiresAt = expiresAt.value_or(QDateTime()),
        .sessionKind = trimmedTextOf(json, u"session_kind"),
        .supportProfile = textOf(json, u"support_profile"),
        .companyId = textOf(json, u"company_id"),
        .companyName = textOf(json, u"company_name")};
    if (grant.accessToken.isEmpty() || !expiresAt || grant.sessionKind.isEmpty())
        throw FormatError(u"Некорректный ответ переключения сессии"_s);
    return grant;
}

Task<ServiceSessionGrant> requestServiceSession(
    ApiClient& api, QString companyId, QString currentPassword, QString reason)
{
    const auto grant = ServiceSessionGrant::fromJson(co_await askForSession(api, "POST",
        u"/api/platform/companies/"_s + encodeUriComponent(companyId) + u"/service-sessions"_s,
        QJsonObject{{u"reason"_s, reason.trimmed()}, {u"current_password"_s, currentPassword}}));
    adoptAccessToken(api, grant.accessToken, StoredSession::ownOnly);
    co_return grant;
}

Task<ServiceSessionGrant> requestServiceSessionExit(ApiClient& api)
{
    const auto grant =
        ServiceSessionGrant::fromJson(co_await askForSession(api, "POST", u"/api/platform/service-session/exit"_s));
    adoptAccessToken(api, grant.accessToken, StoredSession::ownOnly);
    co_return grant;
}

SessionState provisionalSession(const SessionState& session, const ServiceSessionGrant& grant, const QString& reason)
{
    const bool isEntering = !reason.isEmpty();
    QJsonObject me = session.me;
    me.insert("session_kind"_L1, grant.sessionKind);
    me.insert("session_expires_at"_L1, grant.expiresAt.toUTC().toString(Qt::ISODateWithMs));
    me.insert("support_profile"_L1, grant.supportProfile);
    me.insert("support_reason"_L1, textOrNull(reason));
    if (!isEntering)
        me.insert("source_session_id"_L1, QJsonValue::Null);
    me.insert("company_id"_L1, textOrNull(grant.companyId));
    me.insert("company_name"_L1, textOrNull(grant.companyName));
    me.insert("is_service_access"_L1, isEntering);
    for (const auto& rights : {"platform_capabilities"_L1, "company_capabilities"_L1, "capabilities"_L1})
        me.insert(rights, QJsonArray());
    return {.isLoading = true, .isAuthenticated = true, .me = me, .company = {}};
}
