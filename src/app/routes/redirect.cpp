/*
 * Judges one address against the session and names another to go to, or nothing if it may be
 * opened. The checks run from the general to the particular: invitation, loading, signed out, then
 * the rights of the member. The first that applies decides, so their order is part of the rules.
 * One call gives one step, and the caller has to ask again with the result.
 */
#include "app/routes/redirect.h"

#include "api/access_rules.h"
#include "api/api_reply.h"

using namespace Qt::StringLiterals;

namespace {

using Target = std::optional<QString>;

Target afterLoading(const SessionState& session, const Location& location)
{
    if (!session.isAuthenticated)
        return u"/login"_s;
    const QString from = location.query.queryItemValue(u"from"_s, QUrl::FullyDecoded);
    // "/auth-loading?from=%2Forders%2F7" leads on to "/orders/7". The loading and sign-in pages
    // are refused as targets, since they would only lead round again.
    const bool isUsable = !from.isEmpty() && !from.startsWith("/auth-loading"_L1) && !from.startsWith("/login"_L1);
    return isUsable ? from : homeRouteFor(session);
}

Target platformOperatorRedirect(const SessionState& session, const QString& path)
{
    // A reader of companies who is in no company gets only these addresses. The target below
    // begins with "/service/" itself, so it is not redirected again.
    if (!isPlatformCompaniesReader(session) || hasCompanyContext(session) || path == "/change-password"_L1
        || path.startsWith("/service/"_L1))
        return {};
    const bool isCatalog = path == "/catalog"_L1 || path.startsWith("/catalog/"_L1);
    if (isCatalog && isMasterCatalogDeveloper(session))
        return {};
    return u"/service/companies"_s;
}

bool isAtOrBelow(const QString& path, QLatin1StringView section)
{
    // "/ai" and "/ai/x" belong to "/ai", but "/aid" does not. A path that starts with the section
    // without being equal to it is longer, so the index is in range.
    return path == section || (path.startsWith(section) && path[section.size()] == u'/');
}

// Sections that this member may not open at all.
bool isClosed(const SessionState& session, const QString& path)
{
    const bool hasCompany = session.company || !textOf(session.me, u"company_id").isEmpty();
    return (path.startsWith("/finance"_L1) && !canReadFinance(session))
        || (isInstaller(session) && !path.startsWith("/installations"_L1) && path != "/activity"_L1)
        || (isAtOrBelow(path, "/ai"_L1) && !canViewAiAttention(session))
        || (path.startsWith("/production"_L1) && !canManageProductionCatalog(session))
        || (path == "/activity"_L1 && !hasCompany)
        || (path.startsWith("/service/"_L1) && (!isPlatformCompaniesReader(session) || isSupportSession(session)))
        || (path.startsWith("/installations"_L1) && !canAccessInstallations(session));
}

Target forMember(const SessionState& session, const QString& path)
{
    // Comes before the forced change, which would otherwise redirect the password page to itself.
    if (path == "/change-password"_L1)
        return {}; // everybody may change the own password, an installer, too
    if (mustChangePassword(session))
        return u"/change-password"_s;
    if (const Target target = platformOperatorRedirect(session, path))
        return target;
    if (isAtOrBelow(path, "/dashboard"_L1) && !isInstaller(session))
        return canViewAiAttention(session) ? u"/ai"_s : homeRouteFor(session);
    if (isClosed(session, path))
        return homeRouteFor(session);
    // The settings themselves stay open to this member, so a closed page within them leads there
    // and not home.
    if ((path == "/settings/team"_L1 && !canManageTeam(session))
        || (path == "/settings/company/document-design"_L1 && !canEditDocumentDesign(session)))
        return u"/settings"_s;
    return {};
}

} // namespace

std::optional<QString> redirectForSession(const SessionState& session, const Location& location)
{
    const QString& path = location.path;
    // Comes before the loading check, so an invitation opens in every state of the session.
    if (path == "/invite"_L1)
        return {};
    if (session.isLoading) {
        if (path == "/auth-loading"_L1)
            return {};
        // Encoded, so that a "?" or "&" of the address stays within "from". text() keeps the
        // fragment out of it.
        return u"/auth-loading?from="_s + encodeUriComponent(location.text());
    }
    if (path == "/auth-loading"_L1)
        return afterLoading(session, location);
    if (!session.isAuthenticated)
        return path == "/login"_L1 ? Target() : u"/login"_s;
    if (path == "/login"_L1 || path == "/"_L1)
        return homeRouteFor(session);
    const Target target = forMember(session, path);
    return target == path ? Target() : target; // the home of a member may be the very page that was asked for
}
