/*
 * Declares the team page, which owns the state it shows and keeps pointers to the parts that are
 * refilled whenever that state or the session changes.
 */
#pragma once

#include "administration/people/member_rules.h"
#include "administration/team/team_state.h"
#include "ui/navigation.h"
#include "ui/services.h"

class CompanyCard;
class LoadView;
class ManagerOrderAccessCard;
class PeopleSection;
class ScrollPage;
class TeamRow;

// The member's company, his colleagues and who has been invited, for whoever leads the team.
class TeamScreen : public Page {
    Q_OBJECT

public:
    explicit TeamScreen(const Services& services);
    void seenAgain() override { state_.readAgain(); }

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    void refresh();
    void showMembers();
    void showInvitations();
    TeamRow* makeMemberRow(const QString& membershipId);
    void openInviteDialog();
    Task<> giveIssueRight(QString membershipId, bool mayIssue);
    Task<> perform(MemberAction action, QString membershipId);

    Services services_;
    TeamState state_;
    CompanyCard* company_;
    ManagerOrderAccessCard* access_;
    PeopleSection *members_, *invitations_;
    // Must stay above view_: members are initialised in the order of their declaration, and view_
    // is constructed around lists_.
    ScrollPage* lists_;
    LoadView* view_;
};
