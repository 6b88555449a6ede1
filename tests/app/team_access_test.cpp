/*
 * Checks who may open the team's page and that the page closes once the right is gone. The first
 * test asks redirectForSession directly with the session of each sample account, without a window.
 * The second runs the whole client and takes the right away on the server while the page is open.
 */
#include "api/session_controller.h"
#include "app/routes/redirect.h"
#include "demo/people/people.h"
#include "tests/app/test_client.h"
#include "tests/support/finished.h"

#include <gtest/gtest.h>

// Who gets to the team's page, and for how long.
namespace team_access_test {

using namespace Qt::StringLiterals;

TEST(TeamAccess, isForThoseWhoLeadTheTeamOnly)
{
    // The second value is where the person is sent instead; an empty one means that the page
    // opens, since `redirect` turns a missing target into an empty string.
    const QPair<QString, QString> cases[] = {
        {u"owner"_s, {}},
        {u"start"_s, {}},
        {u"team"_s, {}}, // a senior manager who was given the right
        {u"senior"_s, u"/settings"_s},
        {u"manager"_s, u"/settings"_s},
        {u"measurer"_s, u"/settings"_s},
        {u"production"_s, u"/settings"_s},
        {u"warehouse"_s, u"/settings"_s},
        {u"duty"_s, u"/settings"_s},
        {u"installer"_s, u"/installations"_s},
        {u"operator"_s, u"/service/companies"_s},
    };
    const DemoService service;
    ApiClient api(service.url());
    SessionController session(api);
    const auto redirect = [&] {
        return redirectForSession(session.state(), Location::parse(u"/settings/team"_s)).value_or(QString());
    };
    for (const auto& [name, target] : cases) {
        ASSERT_TRUE(finished(session.signIn(name + u"@rivton.test"_s, u"rivton"_s)));
        EXPECT_EQ(redirect(), target) << qPrintable(name);
    }
    // This goes on from the session of the last case, so the operator has to stay at the end of
    // the list.
    ASSERT_EQ(finished(session.enterSupportSession(demoCompany, u"rivton"_s, u"Проверка"_s)), std::nullopt);
    EXPECT_EQ(redirect(), u"/settings"_s) << "an operator inside a company has no team there";
}

TEST(TeamAccess, endsWithTheRight)
{
    // Changes the server's data only. An open client learns of it with its next request.
    const auto setRights = [](TestClient& client, const QJsonArray& names) {
        DemoMember* member = client.service.data<DemoPeople>().withEmail(u"team@rivton.test"_s);
        member->membership.insert("capabilities"_L1, names);
        member->me.insert("company_capabilities"_L1, names); // a server may name them in both places
    };
    const QJsonArray all{u"orders.read"_s, u"company.team.manage"_s}, fewer{u"orders.read"_s};
    const auto leaves = [](TestClient& client) {
        return waitFor([&] { return client.location() == "/settings"_L1; }) && hides(client.window(), u"Команда"_s);
    };
    TestClient client;
    // Before signing in, so that the first answer about the member already names the right.
    setRights(client, all);
    client.signIn(u"team@rivton.test"_s);
    client.open(u"/settings/team"_s);
    ASSERT_TRUE(shows(client.window(), u"invite-member-button"_s));
    setRights(client, fewer);
    click(client.window(), u"Обновить"_s);
    EXPECT_TRUE(leaves(client));

    // A new client with its own service, where the right is still there. Nothing is refreshed this
    // time: the refused change itself must make the client leave.
    TestClient refused;
    refused.signIn(u"team@rivton.test"_s);
    refused.open(u"/settings/team"_s);
    ASSERT_TRUE(shows(refused.window(), u"invite-member-button"_s));
    setRights(refused, fewer);
    click(refused.window(), u"member-issue-ready-orders-b0000000-0000-0000-0000-000000000033"_s);
    EXPECT_TRUE(leaves(refused)) << "the first refusal tells, too";
}

} // namespace team_access_test
