#pragma once

#include "api/api_client.h"
#include "api/company_records.h"

// What the session asks of the server.

// For steps that leave the member with nothing but a ring: a silent server gets less patience.
Task<QJsonObject> askForSession(
    ApiClient& api, QByteArray method, QString path, QJsonValue body = QJsonValue::Undefined);

Task<QJsonObject> fetchMe(ApiClient& api);
Task<CompanyContext> fetchCompanyContext(ApiClient& api);
Task<CompanyTeam> fetchCompanyMembers(ApiClient& api);

// These begin a new session on the client with the token that the server gives.
Task<> postLogin(ApiClient& api, QString email, QString password);
Task<bool> postAcceptInvitation(ApiClient& api, QString token, QString fullName, QString password, QString phone);
// Installs the token and keeps it for the next start: in the place of any session after a sign-in, else of the own one.
// Throws FormatError when it is blank.
void adoptAccessToken(ApiClient& api, const QString& token, StoredSession replaced);

// Waits for what was clicked just before, but not for ever. False: some of it was refused, or has no answer; whoever
// sent it tells.
Task<bool> finishLastWrites(ApiClient& api);

Task<> postChangePassword(ApiClient& api, QString currentPassword, QString newPassword);
// Signs in with it, and out again. Throws when the server has no answer to that.
Task<bool> tryPassword(ApiClient& api, QString email, QString password);
// Ends the session of these headers on the server; nobody minds when that fails.
Task<> postLogout(ApiClient& api, ApiHeaders session);

struct InvitationPreview {
    QString companyName;
    QString email; // perhaps masked
    QString fullName;
    QString phone;
    std::optional<CompanyMembershipRole> role;
    QString status;
    bool existingUser = false;

    static InvitationPreview fromJson(const QJsonObject& json);
};
Task<InvitationPreview> fetchInvitationPreview(ApiClient& api, QString token);

Task<QJsonArray> fetchOwnSessions(ApiClient& api);
Task<> deleteOwnSession(ApiClient& api, QString id);
Task<> postRevokeOtherSessions(ApiClient& api);
