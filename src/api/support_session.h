#pragma once

#include "api/api_client.h"
#include "api/session_state.h"

// A platform operator can work inside a customer's company for a few hours. The server gives a token of its own for
// that, tied to the company and to the stated reason, and another one on the way back.

struct ServiceSessionGrant {
    QString accessToken;
    QDateTime expiresAt;
    QString sessionKind; // "platform_support" inside a company
    QString supportProfile;
    QString companyId;
    QString companyName;

    static ServiceSessionGrant fromJson(const QJsonObject& json); // throws FormatError when it lacks the first three
};

// Both install the new token.
Task<ServiceSessionGrant> requestServiceSession(
    ApiClient& api, QString companyId, QString currentPassword, QString reason);
Task<ServiceSessionGrant> requestServiceSessionExit(ApiClient& api);

// What holds between the new token and the reloaded session: no rights at all. An empty reason: on the way back.
SessionState provisionalSession(const SessionState& session, const ServiceSessionGrant& grant, const QString& reason);
