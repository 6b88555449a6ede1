#pragma once

#include "administration/people/people_state.h"
#include "api/session_controller.h"

// The signed-in member's own team. The company and what the member may do in it stand in the session, which is read
// again with the lists: a right that was taken away ends with the next load.
class TeamState : public PeopleState {
    Q_OBJECT

public:
    TeamState(ApiClient& api, SessionController& session);

    const QList<CompanyInvitation>& shownInvitations() const;
    QList<CompanyMembershipRole> teamRoleOptions() const; // that this member may give

    bool showsAccessCard() const; // what managers may do with orders of their colleagues: the owner's decision
    bool isSavingAccess() const { return isSavingAccess_; }
    Task<> changeManagerOrderAccess(ManagerOrderAccessMode mode);

protected:
    Task<CompanyTeam> fetchTeam() override;

private:
    SessionController& session_;
    bool isSavingAccess_ = false;
};
