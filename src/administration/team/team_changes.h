#pragma once

#include "administration/people/access_change.h"

// What a member who leads the team changes about a colleague.

AccessChange toggleMemberBlock(ApiClient& api, const CompanyMember& member);
AccessChange confirmRevokeSessions(ApiClient& api, const CompanyMember& member);
AccessChange confirmRevokeInvitation(ApiClient& api, const CompanyInvitation& invitation);

// These need no question of this kind. Each answers what to tell afterwards.
Task<QString> changeMemberRole(ApiClient& api, QString membershipId, CompanyMembershipRole role);
Task<QString> toggleIssueReadyOrders(ApiClient& api, QString membershipId, bool mayIssue);
Task<QString> setManagerOrderAccessPolicy(ApiClient& api, ManagerOrderAccessMode mode);
