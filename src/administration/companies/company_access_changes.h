#pragma once

#include "administration/people/access_change.h"

// What an operator of the platform changes about somebody's access to a company.

AccessChange toggleUserBlock(ApiClient& api, const CompanyMember& member);
AccessChange removeMemberFromCompany(ApiClient& api, const CompanyRecord& company, const CompanyMember& member);
AccessChange toggleMemberSuspension(ApiClient& api, const CompanyRecord& company, const CompanyMember& member);
AccessChange confirmRevokePlatformInvitation(
    ApiClient& api, const CompanyRecord& company, const CompanyInvitation& invitation);

// These ask in dialogs of their own.
std::function<Task<QString>()> changePlatformMemberRole(
    ApiClient& api, const CompanyRecord& company, const CompanyMember& member, CompanyMembershipRole role);
std::function<Task<QString>()> setMemberTemporaryPassword(
    ApiClient& api, const CompanyMember& member, const QString& password);
