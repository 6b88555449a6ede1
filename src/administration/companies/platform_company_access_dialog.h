/*
 * Declares the dialog and the state behind it: PeopleState runs the loading and the writes, and
 * the subclass only says where one company's team is fetched from.
 */
#pragma once

#include "administration/companies/company_access_changes.h"
#include "administration/people/member_rules.h"
#include "ui/dialogs/dialog.h"

class LoadView;
class PeopleSection;

class CompanyAccessState : public PeopleState {
    Q_OBJECT

public:
    CompanyAccessState(ApiClient& api, const QString& companyId) : PeopleState(api), companyId_(companyId) { }

protected:
    Task<CompanyTeam> fetchTeam() override { return fetchPlatformCompanyMembers(api_, companyId_); }

private:
    // Its own copy, since a fetch may come long after the constructor's argument is gone.
    const QString companyId_;
};

// Everybody who has access to a company or waits for it, for an operator of the platform.
class PlatformCompanyAccessDialog : public Dialog {
    Q_OBJECT

public:
    PlatformCompanyAccessDialog(ApiClient& api, const CompanyRecord& company, PlatformRights rights);

private:
    QWidget* buildLists();
    void refresh();
    void showMembers(PeopleSection& section, const QList<CompanyMember>& members);
    void showInvitations();

    void invitePlatformMember();
    Task<> perform(MemberAction action, QString membershipId);

    ApiClient& api_;
    const CompanyRecord company_;
    // Fixed at opening: a reload can change the rows, but not the rights they are measured
    // against.
    const PlatformRights rights_;
    CompanyAccessState state_;
    PeopleSection *members_, *invitations_, *service_;
    LoadView* view_;
};
