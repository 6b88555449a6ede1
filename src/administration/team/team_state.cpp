/*
 * Loads the signed-in member's team together with the session and answers what the page may offer.
 * Lists come from the team, rights and company from the session, so a load refreshes both before
 * it counts as done. An error told to the user starts another load.
 */
#include "administration/team/team_state.h"

#include "administration/people/role_dialog.h"
#include "administration/team/team_changes.h"
#include "api/access_rules.h"
#include "api/session_requests.h"

using namespace Qt::StringLiterals;

TeamState::TeamState(ApiClient& api, SessionController& session) : PeopleState(api), session_(session)
{
    // Whoever is refused looks at old data: the right has gone, or the colleague has.
    connect(this, &PeopleState::told, this, [this](const QString& /*text*/, bool isError) {
        if (isError)
            reload();
    });
}

Task<CompanyTeam> TeamState::fetchTeam()
{
    const Task<> member = session_.refreshMember(); // the server may name rights there, too
    const Task<std::optional<QString>> company = session_.refreshCompanyContext();
    const Task<CompanyTeam> team = fetchCompanyMembers(api_);
    // Waits for all three before taking a result, so a failure of one does not leave the others
    // running behind. The results are then taken in turn, which decides whose error is told first.
    co_await allEnded(member, company, team);
    co_await member;
    // This request returns its refusal as text. Throwing it makes the load fail like it does for
    // the other requests.
    if (const std::optional<QString> refusal = co_await company)
        throw std::runtime_error(refusal->toStdString());
    if (!session_.state().company)
        throw std::runtime_error("Сервер не назвал компанию");
    co_return co_await team;
}

const QList<CompanyInvitation>& TeamState::shownInvitations() const
{
    const std::optional<CompanyContext>& company = session_.state().company;
    // The session's invitations stand in when the team names none. The reference points into the
    // team or the session and is good until that is replaced.
    return team().invitations.isEmpty() && company ? company->invitations : team().invitations;
}

QList<CompanyMembershipRole> TeamState::teamRoleOptions() const
{
    const std::optional<CompanyContext>& company = session_.state().company;
    // An empty list from the server counts as not named and falls back to all roles but the
    // owner's.
    return company && !company->assignableRoles.isEmpty() ? company->assignableRoles : rolesBesidesOwner();
}

bool TeamState::showsAccessCard() const
{
    const SessionState& session = session_.state();
    return canManageTeam(session) && currentCompanyRole(session) == CompanyMembershipRole::owner;
}

Task<> TeamState::changeManagerOrderAccess(ManagerOrderAccessMode mode)
{
    // A second save during the first is dropped. The guard keeps the flag set until the coroutine
    // ends, also when it ends by an exception.
    if (isSavingAccess_)
        co_return;
    const BusyGuard saving = marked(isSavingAccess_);
    co_await run(u"order-access"_s, [&api = api_, mode] { return setManagerOrderAccessPolicy(api, mode); });
}
