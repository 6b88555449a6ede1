#include "orders/orders_rights.h"

#include "api/access_rules.h"
#include "core/json.h"

using namespace Qt::StringLiterals;

using enum CompanyMembershipRole;

bool canCreateOrders(const SessionState& session)
{
    return canReadOrders(session)
        && (isSupportSession(session) ? canManageOrders(session) : currentCompanyRole(session) != warehouseKeeper);
}

bool canManageOrders(const SessionState& session)
{
    if (isSupportSession(session))
        return hasCapability(session, u"orders.manage"_s);
    const auto role = currentCompanyRole(session);
    return role == owner || role == seniorManager;
}

bool canIssueReadyOrders(const SessionState& session)
{
    if (isServiceAccess(session))
        return false;
    const auto role = currentCompanyRole(session);
    return hasCapability(session, u"issue_ready_orders"_s) || role == owner || role == productionHead
        || role == warehouseKeeper;
}

bool canDeleteFromArchive(const SessionState& session)
{
    if (isSupportSession(session) || isServiceAccess(session))
        return false;
    const QString role = textOf(session.me, u"role");
    return role == "admin"_L1 || role == "company_owner"_L1 || isTrue(session.me, u"is_master_catalog_developer");
}

bool showsOrdersScopeToggle(const SessionState& session)
{
    return currentCompanyRole(session) == manager
        && (!session.company || session.company->company.managerOrderAccessMode != ManagerOrderAccessMode::ownOnly);
}
