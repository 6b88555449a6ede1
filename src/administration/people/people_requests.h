#pragma once

#include "api/api_client.h"
#include "api/company_records.h"

// Members and invitations of a company: of the signed-in member's own, or of any for the operators of the platform.

struct InvitationDraft {
    QString email;
    QString fullName;
    QString phone;
    CompanyMembershipRole role = CompanyMembershipRole::manager;
};

// Only what is given changes.
struct MemberChange {
    std::optional<CompanyMembershipRole> role = {};
    QString status = {};
    std::optional<QSet<QString>> capabilities = {}; // all of them: the others are withdrawn
};

// The answer is the only place where the one-time link ever stands: show it, and keep it nowhere.
Task<CompanyInvitation> createCompanyInvitation(ApiClient& api, InvitationDraft draft);
Task<> revokeCompanyInvitation(ApiClient& api, QString invitationId);
Task<CompanyMember> updateCompanyMember(ApiClient& api, QString membershipId, MemberChange change);

Task<CompanyTeam> fetchPlatformCompanyMembers(ApiClient& api, QString companyId);
Task<CompanyInvitation> createPlatformInvitation(ApiClient& api, QString companyId, InvitationDraft draft);
Task<> revokePlatformInvitation(ApiClient& api, QString companyId, QString invitationId);
Task<CompanyMember> updatePlatformMember(ApiClient& api, QString companyId, QString membershipId, MemberChange change);

// The account itself, whatever companies it works in.
Task<> revokeUserSessions(ApiClient& api, QString userId);
Task<> setUserActive(ApiClient& api, QString userId, bool isActive);
Task<> setTemporaryPassword(ApiClient& api, QString userId, QString password);
