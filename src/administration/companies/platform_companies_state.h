#pragma once

#include "administration/companies/company_requests.h"
#include "api/page_load.h"
#include "api/session_controller.h"
#include "core/busy.h"
#include "core/state.h"

// Whether an operator of the platform may create companies and invite their owners.
bool canManagePlatformCompanies(const SessionState& session);

// All customers of the service, for its operators.
class PlatformCompaniesState : public State {
    Q_OBJECT

public:
    PlatformCompaniesState(ApiClient& api, SessionController& session) : api_(api), session_(session) { }

    const QList<CompanyRecord>& companies() const { return companies_; }
    CompanyRecord companyOf(const QString& id) const; // an empty one when it has gone
    bool isLoading() const { return load_.isRunning(); }
    const QString& errorText() const { return load_.error(); }

    // The newest answer counts. The operator's own rights are read with it: one that was taken away ends here.
    Task<> reloadPlatformCompanies();
    Task<> readAgain()
    {
        load_.keepContent();
        return reloadPlatformCompanies();
    }

    bool isLookingUpOwner(const QString& companyId) const { return lookUps_.contains(companyId); }
    struct OwnerLookUp {
        std::optional<CompanyInvitation> waiting; // to be made anew
        QString problem; // why nothing can be made anew
    };
    // The invitation that a company's owner has not accepted yet. A company that waits for none has none.
    Task<OwnerLookUp> findOwnerInvitation(QString companyId);

private:
    ApiClient& api_;
    SessionController& session_;
    QList<CompanyRecord> companies_;
    PageLoad load_{[this] { reloadPlatformCompanies(); }};
    BusyIds lookUps_;
};
