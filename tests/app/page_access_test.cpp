#include "api/session_controller.h"
#include "app/routes/redirect.h"
#include "demo/people/people.h"
#include "tests/app/test_client.h"
#include "tests/support/finished.h"

#include <gtest/gtest.h>

// Who gets to which page, and for how long.
namespace page_access_test {

using namespace Qt::StringLiterals;

namespace {

struct Account {
    const char* name;
    const char* home;
};

constexpr Account accounts[] = {
    {"owner", "/ai"}, {"start", "/production/profiles"}, {"senior", "/ai"},
    {"team", "/ai"}, // a senior manager who was given the right to lead the team
    {"manager", "/orders"}, {"measurer", "/orders"}, {"production", "/orders"}, {"technologist", "/orders"},
    {"warehouse", "/orders"}, {"duty", "/orders"}, // staff of the service with a membership
    {"installer", "/installations"}, {"new", "/change-password"}, {"catalog", "/catalog"},
    {"observer", "/service/companies"}, {"operator", "/service/companies"},
    {"inside", "/orders"}, // the operator again, in a customer's company
};

const QString office = u"owner start senior team manager measurer production technologist warehouse duty inside"_s;

// Who may open what. Whoever may not gets to his home, or from a page of the settings to these.
const struct {
    QStringList paths;
    QString isOpenTo;
} pages[] = {
    {{u"/change-password"_s}, office + u" installer new catalog observer operator"_s},
    {{u"/activity"_s}, office + u" installer"_s},
    {{u"/orders"_s, u"/orders/7"_s, u"/orders/7/add-item"_s, u"/orders/7/items/1"_s, u"/orders/7/assembly-groups/1"_s,
         u"/archive"_s, u"/settings"_s, u"/settings/sessions"_s, u"/settings/version"_s, u"/catalog"_s,
         u"/catalog/hardware"_s, u"/catalog/door-hardware"_s, u"/catalog/glass"_s, u"/catalog/decorative-bars"_s,
         u"/catalog/installation-materials"_s},
        office + u" catalog"_s},
    {{u"/installations"_s, u"/installations?installation_id=7"_s},
        u"owner start senior team manager production technologist installer inside"_s},
    {{u"/finance"_s}, u"owner start senior team production technologist inside"_s},
    {{u"/production"_s, u"/production/profiles"_s, u"/production/hardware"_s},
        u"owner start production technologist inside"_s},
    {{u"/ai"_s}, u"owner start senior team"_s},
    {{u"/settings/team"_s}, u"owner start team"_s},
    {{u"/settings/company/document-design"_s}, u"owner start"_s},
    {{u"/service/companies"_s}, u"observer operator"_s},
};

} // namespace

TEST(PageAccess, followsTheRightsOfEveryAccount)
{
    const DemoService service;
    ApiClient api(service.url());
    SessionController session(api);
    for (const auto& [name, home] : accounts) {
        const QString account = QString::fromLatin1(name);
        if (account == "inside"_L1)
            ASSERT_EQ(finished(session.enterSupportSession(demoCompany, u"rivton"_s, u"Проверка"_s)), std::nullopt);
        else
            ASSERT_TRUE(finished(session.signIn(account + u"@rivton.test"_s, u"rivton"_s))) << name;
        const bool hasSettings = (office + u" catalog"_s).split(u' ').contains(account);
        for (const auto& [paths, isOpenTo] : pages) {
            for (const QString& path : paths) {
                const QString elsewhere =
                    hasSettings && path.startsWith("/settings/"_L1) ? u"/settings"_s : QString::fromLatin1(home);
                const QString expected = isOpenTo.split(u' ').contains(account) ? path : elsewhere;
                EXPECT_EQ(redirectForSession(session.state(), Location::parse(path)).value_or(path), expected)
                    << name << " at " << qPrintable(path);
            }
        }
    }
}

TEST(PageAccess, endsWithTheFirstRefusal)
{
    TestClient client;
    client.signIn(u"senior@rivton.test"_s);
    client.open(u"/finance"_s);
    ASSERT_TRUE(shows(client.window(), u"готовы к расчёту"_s)); // else a load of the page itself may be refused first
    client.service.data<DemoPeople>().withEmail(u"senior@rivton.test"_s)->membership.insert("role"_L1, u"measurer"_s);
    click(client.window(), u"Заполнение"_s);
    EXPECT_TRUE(waitFor([&] { return client.location() == "/orders"_L1; }));
    EXPECT_TRUE(hides(client.window(), u"rail-finance"_s)) << "without a new sign-in";
    EXPECT_TRUE(hides(client.window(), u"rail-installations"_s));
}

TEST(PageAccess, ofTheTeamEndsWithTheRight)
{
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
    setRights(client, all);
    client.signIn(u"team@rivton.test"_s);
    client.open(u"/settings/team"_s);
    ASSERT_TRUE(shows(client.window(), u"invite-member-button"_s));
    setRights(client, fewer);
    click(client.window(), u"Обновить"_s);
    EXPECT_TRUE(leaves(client));

    TestClient refused;
    refused.signIn(u"team@rivton.test"_s);
    refused.open(u"/settings/team"_s);
    ASSERT_TRUE(shows(refused.window(), u"invite-member-button"_s));
    setRights(refused, fewer);
    click(refused.window(), u"member-issue-ready-orders-b0000000-0000-0000-0000-000000000033"_s);
    EXPECT_TRUE(leaves(refused)) << "the first refusal tells, too";
}

} // namespace page_access_test
