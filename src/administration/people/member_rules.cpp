#include "administration/people/member_rules.h"

#include "api/access_rules.h"
#include "core/json.h"

using namespace Qt::StringLiterals;

using Role = CompanyMembershipRole;
using Action = MemberAction;

PlatformRights PlatformRights::of(const SessionState& session)
{
    return {.invitations = hasPlatformCapability(session, u"platform.company_invitations.manage"_s),
        .members = hasPlatformCapability(session, u"platform.company_members.manage"_s),
        .users = hasPlatformCapability(session, u"platform.users.manage"_s)};
}

bool isOneself(const CompanyMember& member, const SessionState& session)
{
    return member.isCurrentUser || (!member.userId.isEmpty() && member.userId == textOf(session.me, u"id"));
}

bool isWorking(const CompanyMember& member)
{
    return member.status == "active"_L1 && member.userIsActive;
}

bool alwaysIssuesReadyOrders(const CompanyMember& member)
{
    return !member.isServiceAccess
        && (member.role == Role::owner || member.role == Role::productionHead || member.role == Role::warehouseKeeper);
}

QList<MemberAction> teamActionsOn(const CompanyMember& member, const SessionState& session)
{
    QList<MemberAction> actions;
    if (!canManageTeam(session) || isOneself(member, session))
        return actions;
    const bool isOwner = member.role == Role::owner;
    const bool hasAccount = !member.userId.isEmpty();
    if (!isOwner && !alwaysIssuesReadyOrders(member))
        actions << Action::issueReadyOrders;
    if (!isOwner && hasAccount)
        actions << Action::changeRole << (isWorking(member) ? Action::suspend : Action::resume);
    if (hasAccount)
        actions << Action::endSessions;
    return actions;
}

QList<MemberAction> platformActionsOn(const CompanyMember& member, const PlatformRights& rights)
{
    QList<MemberAction> actions;
    if (member.isServiceAccess)
        return actions;
    const bool isOwner = member.role == Role::owner;
    if (rights.members && !isOwner)
        actions << Action::changeRole << (member.status == "active"_L1 ? Action::suspend : Action::resume);
    if (rights.users)
        actions << Action::setPassword;
    if (rights.users && !isOwner)
        actions << (member.userIsActive ? Action::blockAccount : Action::unblockAccount);
    if (rights.members && !isOwner)
        actions << Action::remove;
    return actions;
}
