#include "administration/people/member_rules.h"
#include "administration/people/people_requests.h"
#include "api/session_controller.h"
#include "api/session_requests.h"
#include "demo/people/people.h"
#include "tests/support/finished.h"

#include <gtest/gtest.h>

namespace member_rules_test {

using namespace Qt::StringLiterals;
using Action = MemberAction;

namespace {

// One request for each; what undoes another counts as one with it.
constexpr MemberAction actions[] = {Action::changeRole, Action::suspend, Action::issueReadyOrders, Action::endSessions,
    Action::setPassword, Action::blockAccount, Action::remove};

MemberAction opposite(MemberAction action)
{
    return action == Action::suspend     ? Action::resume
        : action == Action::blockAccount ? Action::unblockAccount
                                         : action;
}

// Somebody who has signed in, and the list of people that he sees.
struct Actor {
    Actor(const DemoService& service, const QString& email, const QString& platformCompany)
        : api(service.url()), companyId(platformCompany)
    {
        if (!finished(session.signIn(email, u"rivton"_s)))
            throw std::runtime_error(email.toStdString() + " cannot sign in");
    }

    QList<CompanyMember> people()
    {
        return finished(companyId.isEmpty() ? fetchCompanyMembers(api) : fetchPlatformCompanyMembers(api, companyId))
            .members;
    }
    QList<MemberAction> offered(const CompanyMember& member) const
    {
        return companyId.isEmpty() ? teamActionsOn(member, session.state())
                                   : platformActionsOn(member, PlatformRights::of(session.state()));
    }
    Task<CompanyMember> update(const CompanyMember& member, const MemberChange& change)
    {
        return companyId.isEmpty() ? updateCompanyMember(api, member.membershipId, change)
                                   : updatePlatformMember(api, companyId, member.membershipId, change);
    }
    void perform(MemberAction action, const CompanyMember& member)
    {
        if (action == Action::changeRole)
            finished(update(member, {.role = CompanyMembershipRole::measurer}));
        else if (action == Action::suspend)
            finished(update(member, {.status = u"suspended"_s}));
        else if (action == Action::issueReadyOrders)
            finished(update(member, {.capabilities = QSet{u"issue_ready_orders"_s}}));
        else if (action == Action::remove)
            finished(update(member, {.status = u"removed"_s}));
        else if (action == Action::endSessions)
            finished(revokeUserSessions(api, member.userId));
        else if (action == Action::setPassword)
            finished(setTemporaryPassword(api, member.userId, u"временный"_s));
        else
            finished(setUserActive(api, member.userId, !member.userIsActive));
    }

    ApiClient api;
    SessionController session{api};
    QString companyId; // empty: he manages his own team
};

bool isAccepted(Actor& actor, MemberAction action, const CompanyMember& member)
{
    try {
        actor.perform(action, member);
        return true;
    } catch (const ApiException& refusal) {
        EXPECT_EQ(refusal.statusCode, 403) << refusal.what();
        return false;
    }
}

} // namespace

// Whoever sees a menu entry can use it, and the server refuses what no menu offers.
TEST(MemberRules, offerWhatTheServerAccepts)
{
    DemoService service;
    auto& people = service.data<DemoPeople>();
    const QPair<QString, QString> actors[] = {{u"kama"_s, {}}, {u"team"_s, {}}, {u"stock"_s, {}}, {u"duty"_s, {}},
        {u"owner"_s, {}}, {u"operator"_s, demoLargeCompany}, {u"observer"_s, demoLargeCompany}};
    for (const auto& [name, companyId] : actors) {
        Actor actor(service, name + u"@rivton.test"_s, companyId);
        const DemoPeople before = people;
        int offers = 0;
        for (const CompanyMember& member : actor.people()) {
            const QList<MemberAction> offered = actor.offered(member);
            offers += int(offered.size());
            for (const MemberAction action : actions) {
                const bool isOffered = offered.contains(action) || offered.contains(opposite(action));
                EXPECT_EQ(isAccepted(actor, action, member), isOffered)
                    << qPrintable(name) << " " << int(action) << " " << qPrintable(member.fullName);
                people = before;
            }
        }
        const bool mayDoNothing = name == "stock"_L1 || name == "duty"_L1 || name == "observer"_L1;
        EXPECT_EQ(offers == 0, mayDoNothing) << qPrintable(name);
    }
}

} // namespace member_rules_test
