/*
 * Answers what the current session may do and where it should start, from the server's `me` object
 * and the company context. The checks are pure functions of SessionState and build on each other:
 * names of rights and the company role at the bottom, single permissions above them, the home
 * route on top. A support session has no company role and is judged by named rights. For other
 * sessions roles decide, in places narrowed or replaced by named rights.
 */
#include "api/access_rules.h"

#include "core/json.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

using Role = CompanyMembershipRole;

const QString pilotCompanyId = u"00000000-0000-0000-0000-000000000001"_s;

// No role means no. Since currentCompanyRole gives none for support and service access, a check by
// role alone refuses both.
bool hasRole(const SessionState& session, std::initializer_list<Role> roles)
{
    const auto role = currentCompanyRole(session);
    return role && std::ranges::find(roles, *role) != roles.end();
}

// Asks whether the server sent the list, not whether it holds anything: an empty list is an answer
// too and means no rights.
bool hasCompanyCapabilityList(const SessionState& session)
{
    return session.me.contains("company_capabilities"_L1);
}

bool hasPlatformCapabilityList(const SessionState& session)
{
    return session.me.contains("platform_capabilities"_L1);
}

// What the owner may do until the server sends rights by name.
bool mayAsOwnerOr(const SessionState& session, const QString& capability)
{
    // Reading orders is a precondition for the rights checked this way, whatever the list or the
    // role says.
    if (!canReadOrders(session))
        return false;
    // A support session has to go by name even without a company list, because the owner check
    // below would refuse it.
    if (isSupportSession(session) || hasCompanyCapabilityList(session))
        return hasCapability(session, capability);
    return hasRole(session, {Role::owner});
}

// A support session has a right by name in place of a role.
bool managesInstallationsAs(const SessionState& session, std::initializer_list<Role> roles)
{
    if (isSupportSession(session))
        return hasCompanyContext(session) && hasCapability(session, u"installations.manage"_s);
    return hasRole(session, roles);
}

} // namespace

QSet<QString> capabilitySet(const SessionState& session, QStringView key)
{
    return parseCapabilitySet(session.me.value(key));
}

bool hasPlatformCapability(const SessionState& session, const QString& name)
{
    // A platform list replaces the general one altogether. If it is there and lacks a name, the
    // same name in `capabilities` does not count.
    const QString key = hasPlatformCapabilityList(session) ? u"platform_capabilities"_s : u"capabilities"_s;
    return capabilitySet(session, key).contains(name);
}

bool hasCapability(const SessionState& session, const QString& name)
{
    // Once the company list is sent, nothing else is asked. With company_capabilities [] and
    // capabilities ["orders.read"] the answer for orders.read is no; without the first key it is
    // yes.
    if (hasCompanyCapabilityList(session))
        return capabilitySet(session, u"company_capabilities").contains(name);
    return capabilitySet(session, u"capabilities").contains(name)
        || (session.company && session.company->capabilities.contains(name));
}

bool isSupportSession(const SessionState& session)
{
    return textOf(session.me, u"session_kind") == u"platform_support";
}

bool isServiceAccess(const SessionState& session)
{
    // Support comes first, so that a session is never both kinds at once.
    if (isSupportSession(session))
        return false;
    const auto& company = session.company;
    return isTrue(session.me, u"is_service_access")
        || (company && company->membership && company->membership->isServiceAccess);
}

// One sign is enough. Being able to read the platform's companies counts as well, so this is wider
// than the two flags and the platform role. currentCompanyRole calls this function, so it must not
// ask for the company role in turn, or the two would call each other without end.
bool isPlatformAdministrator(const SessionState& session)
{
    const QString platformRole = textOf(session.me, u"platform_role");
    return isTrue(session.me, u"is_service_admin") || isTrue(session.me, u"is_platform_admin")
        || platformRole == u"service_admin" || platformRole == u"platform_admin" || isPlatformCompaniesReader(session)
        || textOf(session.me, u"role") == u"admin";
}

bool isPlatformCompaniesReader(const SessionState& session)
{
    return hasPlatformCapability(session, u"platform.companies.read"_s)
        || hasPlatformCapability(session, u"manage_platform_companies"_s);
}

bool isMasterCatalogDeveloper(const SessionState& session)
{
    // The flag is heeded only while the server sends no platform list; with a list, one of the two
    // names has to be in it.
    return hasPlatformCapability(session, u"master_catalog.manage"_s)
        || hasPlatformCapability(session, u"manage_master_catalog"_s)
        || (!hasPlatformCapabilityList(session) && isTrue(session.me, u"is_master_catalog_developer"));
}

bool hasCompanyContext(const SessionState& session)
{
    // A company_id that is absent and one that is null both mean no company. The loaded context is
    // enough by itself, even if `me` names no company.
    const QJsonValue companyId = session.me.value(u"company_id");
    return session.company || (!companyId.isUndefined() && !companyId.isNull());
}

bool mustChangePassword(const SessionState& session)
{
    return isTrue(session.me, u"must_change_password");
}

bool canEnterSupportSession(const SessionState& session)
{
    return !session.isLoading && !isSupportSession(session)
        && hasPlatformCapability(session, u"platform.support.enter"_s);
}

// Tries the sources from the most specific to the least: the membership in the company context,
// the membership in `me`, then the plain role in `me`. The first that names a role wins.
std::optional<CompanyMembershipRole> currentCompanyRole(const SessionState& session)
{
    if (isSupportSession(session) || isServiceAccess(session))
        return std::nullopt;
    if (session.company && session.company->membership && session.company->membership->role)
        return session.company->membership->role;
    if (const auto role = parseCompanyRole(objectOf(session.me, u"membership").value(u"role")))
        return role;
    // For a platform administrator without a company the plain role is not taken as a company
    // role. Otherwise it could open company pages to somebody who belongs to no company.
    const QJsonValue companyId = session.me.value(u"company_id");
    if (isPlatformAdministrator(session) && (companyId.isUndefined() || companyId.isNull()))
        return std::nullopt;
    return parseCompanyRole(session.me.value(u"role"));
}

// An installer who also administers the platform is not treated as one, which keeps him off the
// installer's home page.
bool isInstaller(const SessionState& session)
{
    return hasRole(session, {Role::installer}) && !isPlatformAdministrator(session);
}

// Wider than canManageInstallations: the installer is let in here but may not manage. In a support
// session the right to manage includes the right to read.
bool canAccessInstallations(const SessionState& session)
{
    if (isSupportSession(session))
        return hasCompanyContext(session)
            && (hasCapability(session, u"installations.read"_s) || hasCapability(session, u"installations.manage"_s));
    return hasRole(session, {Role::owner, Role::seniorManager, Role::manager, Role::productionHead, Role::installer});
}

bool canManageInstallations(const SessionState& session)
{
    return managesInstallationsAs(session, {Role::owner, Role::seniorManager, Role::manager, Role::productionHead});
}

// Narrower than managing: a manager or a head of production can manage installations but not
// change their settings.
bool canEditInstallationSettings(const SessionState& session)
{
    return managesInstallationsAs(session, {Role::owner, Role::seniorManager});
}

bool canManageInstallationMaterials(const SessionState& session)
{
    return managesInstallationsAs(session, {Role::owner, Role::seniorManager, Role::productionHead});
}

bool canReadFinance(const SessionState& session)
{
    if (isSupportSession(session))
        return hasCompanyContext(session)
            && (hasCapability(session, u"finance.read"_s) || hasCapability(session, u"finance.manage"_s));
    return hasRole(session, {Role::owner, Role::seniorManager, Role::productionHead});
}

bool canReadOrders(const SessionState& session)
{
    if (!hasCompanyContext(session))
        return false;
    if (isSupportSession(session))
        return hasCapability(session, u"orders.read"_s);
    // The role is required in any case, and a company list can only take away. A measurer without
    // a list may read orders; with a list that lacks orders.read he may not. An installer may not
    // even if the list names the right.
    const bool hasOrderRole = hasRole(session,
        {Role::owner, Role::seniorManager, Role::manager, Role::measurer, Role::productionHead, Role::warehouseKeeper});
    return hasOrderRole && (!hasCompanyCapabilityList(session) || hasCapability(session, u"orders.read"_s));
}

bool canManageCommercialPricing(const SessionState& session)
{
    if (isSupportSession(session))
        return hasCompanyContext(session) && hasCapability(session, u"commercial_pricing.manage"_s);
    return hasRole(session, {Role::owner, Role::seniorManager, Role::manager});
}

bool canViewAiAttention(const SessionState& session)
{
    return mayAsOwnerOr(session, u"ai.attention.view"_s);
}

bool canUseAiSupervisor(const SessionState& session)
{
    return mayAsOwnerOr(session, u"ai.supervisor.use"_s);
}

bool canEditDocumentDesign(const SessionState& session)
{
    // hasRole also shuts out support sessions here, as no named right is offered in place of the
    // role.
    return hasCompanyContext(session) && hasRole(session, {Role::owner});
}

// Support and service access are refused before anything else, so a right by name cannot let them
// in. After that one grant is enough: from the company context, by name from the session, or by
// the owner's role.
bool canManageTeam(const SessionState& session)
{
    if (isSupportSession(session) || isServiceAccess(session))
        return false;
    if (session.company && teamManagementGranted(*session.company))
        return true;
    if (hasCapability(session, u"company.team.manage"_s) || hasCapability(session, u"manage_company_team"_s))
        return true;
    // The owner's role decides here only if `me` has no array of capabilities. If there is one,
    // even an empty one, the named rights checked above were the answer.
    return !session.me.value(u"capabilities").isArray() && hasRole(session, {Role::owner});
}

bool canManageProductionCatalog(const SessionState& session)
{
    if (!hasCompanyContext(session))
        return false;
    return isSupportSession(session) ? hasCapability(session, u"production.catalog.manage"_s)
                                     : hasRole(session, {Role::owner, Role::productionHead});
}

// Whoever must complete the catalog may also manage it. The reverse does not hold: a head of
// production manages it but is not sent to complete it.
bool mustCompleteProductionCatalog(const SessionState& session)
{
    if (!canManageProductionCatalog(session))
        return false;
    return isSupportSession(session) ? hasCapability(session, u"production.catalog.complete"_s)
                                     : hasRole(session, {Role::owner});
}

bool canViewCompanyActivity(const SessionState& session)
{
    if (isSupportSession(session))
        return hasCapability(session, u"activity.view_company"_s);
    // Both are needed: a colleague who was given the team to manage but is not the owner sees no
    // company activity.
    return canManageTeam(session) && hasRole(session, {Role::owner});
}

bool teamManagementGranted(const CompanyContext& context)
{
    // Several spellings of one right; a single match grants it.
    static const QSet<QString> names{u"company.members.manage"_s, u"company_members_manage"_s,
        u"manage_company_members"_s, u"manage_company_team"_s, u"company.team.manage"_s};
    // The role is optional, and an empty one compares unequal to owner, so a membership without a
    // role grants nothing.
    return context.capabilities.intersects(names) || (context.membership && context.membership->role == Role::owner);
}

bool isPilotCompany(const CompanyRecord& company)
{
    return company.id == pilotCompanyId || company.slug == u"current-pilot";
}

bool isProductionCatalogReady(const CompanyRecord& company)
{
    // The pilot company counts as ready whatever its flags say; for others one of the two flags is
    // enough.
    return isPilotCompany(company) || isTrue(company.featureFlags, u"production_ready")
        || isTrue(company.featureFlags, u"production_catalog_configured");
}

// The first match wins, so the order is the rule. A forced password change precedes everything.
// Somebody without a company who may both read companies and develop the catalog lands on
// /service/companies.
QString homeRouteFor(const SessionState& session)
{
    if (mustChangePassword(session))
        return u"/change-password"_s;
    if (!hasCompanyContext(session) && isPlatformCompaniesReader(session))
        return u"/service/companies"_s;
    if (!hasCompanyContext(session) && isMasterCatalogDeveloper(session))
        return u"/catalog"_s;
    // Has to precede the last line: an installer has no right to orders, and /orders would be the
    // fallback for him.
    if (isInstaller(session))
        return u"/installations"_s;
    // Needs the loaded company, as its flags tell whether the catalog is ready. Without it the
    // choice falls through to the line below.
    if (mustCompleteProductionCatalog(session) && session.company
        && !isProductionCatalogReady(session.company->company))
        return u"/production/profiles"_s;
    return canViewAiAttention(session) ? u"/ai"_s : u"/orders"_s;
}

// Gives a text that differs when the user, the kind of session, the company or the membership
// differs, so two sessions can be told apart by comparing it. Nothing is returned while loading,
// which is not the same as being signed out: that has the key `anonymous`.
std::optional<QString> sessionIdentityKey(const SessionState& session)
{
    if (session.isLoading)
        return std::nullopt;
    if (!session.isAuthenticated)
        return u"anonymous"_s;
    const auto& me = session.me;
    const auto& company = session.company;
    const auto support = parseSupportSession(me);
    // In a support session its own company goes first, then the loaded context, and the id in `me`
    // last.
    const QString companyId = support ? support->companyId
        : company                     ? company->company.id
                                      : trimmedTextOf(me, u"company_id");
    const QString membershipId =
        company && company->membership ? company->membership->membershipId : trimmedTextOf(me, u"membership_id");
    const QString usualKind = companyId.isEmpty() ? u"platform"_s : u"company_member"_s;
    // Empty parts keep their place, so that values cannot slide into each other's position. User
    // u1 in company c1 with membership m1 gives `u1|company_member|c1|m1||`.
    return QStringList{trimmedTextOf(me, u"id"), trimmedOrNull(me, u"session_kind").value_or(usualKind), companyId,
        membershipId, trimmedTextOf(me, u"source_session_id"), trimmedTextOf(me, u"support_profile")}
        .join(u'|');
}

std::optional<SupportSessionInfo> parseSupportSession(const QJsonObject& me)
{
    // The end of the session is required: without a readable time there is no support session to
    // describe.
    const auto expiresAt = parseOptionalDateTime(me.value(u"session_expires_at"));
    if (textOf(me, u"session_kind") != u"platform_support" || !expiresAt)
        return std::nullopt;
    const SupportSessionInfo info{.companyId = trimmedTextOf(me, u"company_id"),
        .companyName = trimmedTextOf(me, u"company_name"),
        .supportProfile = trimmedTextOf(me, u"support_profile"),
        .supportReason = trimmedTextOf(me, u"support_reason"),
        .expiresAt = *expiresAt};
    // All four texts must be there, or the whole is given up. isSupportSession looks at the kind
    // alone, so it can be true where this returns nothing.
    const bool isWhole = !info.companyId.isEmpty() && !info.companyName.isEmpty() && !info.supportProfile.isEmpty()
        && !info.supportReason.isEmpty();
    return isWhole ? std::optional(info) : std::nullopt;
}
