#pragma once

#include "api/api_client.h"
#include "api/company_records.h"

// The customers of the service, for operators of the platform.

// Who leads a company, or will.
struct OwnerDraft {
    QString email;
    QString fullName;
    QString phone;
};

// Link and token open the owner's account, and stand in this answer only: show them, and keep them nowhere.
struct CompanyCreationResult {
    CompanyRecord company;
    QString inviteUrl;
    QString invitationToken;

    static CompanyCreationResult fromJson(const QJsonObject& answer);
};

Task<QList<CompanyRecord>> fetchPlatformCompanies(ApiClient& api);
Task<CompanyCreationResult> createPlatformCompany(ApiClient& api, QString name, QString slug, OwnerDraft owner);
// Makes the owner's link; the one before it opens nothing any more.
Task<CompanyInvitation> requestOwnerInvitation(ApiClient& api, QString companyId, OwnerDraft owner);
CompanyInvitation ownerInvitationOf(const QJsonObject& answer);
