#pragma once

#include "api/session_state.h"

// What the signed-in member may see and do, worked out from the session alone. Nothing is remembered, so a new state
// changes every answer at once; what is absent or malformed answers "no".

QSet<QString> capabilitySet(const SessionState& session, QStringView key);
bool hasPlatformCapability(const SessionState& session, const QString& name);
bool hasCapability(const SessionState& session, const QString& name);

bool isSupportSession(const SessionState& session); // a platform operator works inside a customer's company
bool isServiceAccess(const SessionState& session);
bool isPlatformAdministrator(const SessionState& session);
bool isPlatformCompaniesReader(const SessionState& session);
bool isMasterCatalogDeveloper(const SessionState& session);
bool hasCompanyContext(const SessionState& session);
bool mustChangePassword(const SessionState& session);
bool canEnterSupportSession(const SessionState& session);

std::optional<CompanyMembershipRole> currentCompanyRole(const SessionState& session);
bool isInstaller(const SessionState& session);
bool canAccessInstallations(const SessionState& session);
bool canManageInstallations(const SessionState& session); // plan and edit them; see their settings
bool canEditInstallationSettings(const SessionState& session); // installers outside the system, working hours
bool canManageInstallationMaterials(const SessionState& session); // the catalog of a production
bool canReadFinance(const SessionState& session);
bool canReadOrders(const SessionState& session);
bool canManageCommercialPricing(const SessionState& session); // recalculate orders, change their terms, issue offers
bool canViewAiAttention(const SessionState& session);
bool canUseAiSupervisor(const SessionState& session);
bool canEditDocumentDesign(const SessionState& session);
bool canManageTeam(const SessionState& session);
bool canManageProductionCatalog(const SessionState& session);
bool mustCompleteProductionCatalog(const SessionState& session);
bool canViewCompanyActivity(const SessionState& session); // everybody's entries of the activity journal

bool teamManagementGranted(const CompanyContext& context);
bool isPilotCompany(const CompanyRecord& company);
bool isProductionCatalogReady(const CompanyRecord& company);

QString homeRouteFor(const SessionState& session);

// Changes when somebody else signs in or the same person enters another company: every page starts afresh then.
// Nothing while the session loads.
std::optional<QString> sessionIdentityKey(const SessionState& session);

struct SupportSessionInfo {
    QString companyId;
    QString companyName;
    QString supportProfile;
    QString supportReason;
    QDateTime expiresAt;
};
// Nothing when it is no support session, or when one of its details is missing.
std::optional<SupportSessionInfo> parseSupportSession(const QJsonObject& me);
