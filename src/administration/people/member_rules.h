#pragma once

#include "api/session_state.h"

// Who may do what to whom. The lists of people ask here; no widget decides it.

enum class MemberAction {
    changeRole,
    suspend,
    resume,
    issueReadyOrders, // give or withdraw this right
    endSessions,
    setPassword,
    blockAccount, // in every company
    unblockAccount,
    remove
};

// What an operator of the platform may change, as it stands when he opens a company's people.
struct PlatformRights {
    bool invitations = false;
    bool members = false;
    bool users = false;

    static PlatformRights of(const SessionState& session);
};

// Both in the order in which a menu offers them.
QList<MemberAction> teamActionsOn(const CompanyMember& member, const SessionState& session);
QList<MemberAction> platformActionsOn(const CompanyMember& member, const PlatformRights& rights);

bool isOneself(const CompanyMember& member, const SessionState& session);
bool isWorking(const CompanyMember& member); // in this company, with an account that is not switched off
// By role. Everybody else has the right "issue_ready_orders", or doesn't.
bool alwaysIssuesReadyOrders(const CompanyMember& member);
