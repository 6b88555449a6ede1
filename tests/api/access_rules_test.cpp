#include "api/access_rules.h"
#include "core/json.h"

#include <gtest/gtest.h>

namespace access_rules_test {

using namespace Qt::StringLiterals;

namespace {

using Rule = bool (*)(const SessionState&);

SessionState sessionOf(const QByteArray& me, const char* company = nullptr)
{
    SessionState session{.isAuthenticated = true, .me = decodeJson(me).toObject()};
    if (company)
        session.company = CompanyContext::fromJson(decodeJson(company).toObject());
    return session;
}

} // namespace

// One letter for each section that is open: Orders, AI, Installations, Finance, Catalogs of the production, Team,
// Design of documents, Planning of installations, their Settings, their Materials.
TEST(AccessRules, openTheSectionsOfEachRole)
{
    const std::pair<QChar, Rule> rules[] = {{u'O', canReadOrders}, {u'A', canViewAiAttention},
        {u'I', canAccessInstallations}, {u'F', canReadFinance}, {u'C', canManageProductionCatalog},
        {u'T', canManageTeam}, {u'D', canEditDocumentDesign}, {u'P', canManageInstallations},
        {u'S', canEditInstallationSettings}, {u'M', canManageInstallationMaterials}};
    const struct {
        const char* role;
        QString sections;
        QString home;
    } cases[] = {
        {"company_owner", u"OAIFCTDPSM"_s, u"/ai"_s},
        {"senior_manager", u"OIFPSM"_s, u"/orders"_s},
        {"manager", u"OIP"_s, u"/orders"_s},
        {"measurer", u"O"_s, u"/orders"_s},
        {"production_head", u"OIFCPM"_s, u"/orders"_s},
        {"warehouse_keeper", u"O"_s, u"/orders"_s},
        {"installer", u"I"_s, u"/installations"_s},
        {"Owner", u""_s, u"/orders"_s},
    };
    for (const auto& [role, sections, home] : cases) {
        const SessionState session =
            sessionOf(QByteArray(R"({"id":"1","company_id":"2","role":"%"})").replace('%', role),
                R"({"company":{"id":"2","feature_flags":{"production_ready":true}}})");
        QString open;
        for (const auto& [letter, rule] : rules)
            if (rule(session))
                open += letter;
        EXPECT_EQ(open, sections) << role;
        EXPECT_EQ(homeRouteFor(session), home) << role;
    }
}

TEST(AccessRules, leadEachMemberHome)
{
    const struct {
        const char* me;
        const char* company;
        QString home;
    } cases[] = {
        {R"({"must_change_password":true,"company_id":"2","role":"installer"})", nullptr, u"/change-password"_s},
        {R"({"platform_capabilities":["platform.companies.read","master_catalog.manage"]})", nullptr,
            u"/service/companies"_s},
        {R"({"platform_capabilities":["master_catalog.manage"]})", nullptr, u"/catalog"_s},
        {R"({"company_id":"2","role":"owner"})", R"({"id":"2"})", u"/production/profiles"_s},
        {R"({"company_id":"2","role":"owner"})", R"({"id":"2","slug":"current-pilot"})", u"/ai"_s},
        {R"({"company_id":"2","role":"owner","company_capabilities":["orders.read"]})", nullptr, u"/orders"_s},
    };
    for (const auto& [me, company, home] : cases)
        EXPECT_EQ(homeRouteFor(sessionOf(me, company)), home) << me;
}

TEST(AccessRules, followTheNamedRightsWhereTheServerSendsThem)
{
    const struct {
        const char* me;
        const char* company;
        Rule rule;
        bool isOpen;
    } cases[] = {
        // A list of the company's rights decides alone, also an empty one.
        {R"({"company_id":"2","role":"owner","company_capabilities":[],"capabilities":["orders.read"]})",
            R"({"capabilities":["orders.read"]})", canReadOrders, false},
        {R"({"company_id":"2","role":"manager","company_capabilities":["orders.read","ai.attention.view"]})", nullptr,
            canViewAiAttention, true},
        {R"({"platform_capabilities":null,"capabilities":["platform.companies.read"]})", nullptr,
            isPlatformCompaniesReader, false},
        {R"({"company_id":"2","role":"owner","capabilities":[]})", nullptr, canManageTeam, false},
        {R"({"company_id":"2","role":"manager"})", R"({"capabilities":["manage_company_team"]})", canManageTeam, true},
        // Service access has no role, and a support session follows its rights only.
        {R"({"company_id":"2","role":"owner","is_service_access":true})", nullptr, canReadOrders, false},
        {R"({"session_kind":"platform_support","company_id":"2","role":"owner"})", nullptr, canReadOrders, false},
        {R"({"session_kind":"platform_support","company_id":"2","company_capabilities":["finance.read"]})", nullptr,
            canReadFinance, true},
        {R"({"session_kind":"platform_support","company_id":"2","company_capabilities":["company.team.manage"]})",
            nullptr, canManageTeam, false},
        {R"({"session_kind":"platform_support","company_id":"2","company_capabilities":["installations.manage"]})",
            nullptr, canEditInstallationSettings, true},
        {R"({"role":"admin"})", nullptr, isPlatformAdministrator, true},
        {R"({"is_service_admin":"true"})", nullptr, isPlatformAdministrator, false},
        {R"({})", nullptr, canReadOrders, false},
    };
    for (const auto& [me, company, rule, isOpen] : cases)
        EXPECT_EQ(rule(sessionOf(me, company)), isOpen) << me;
}

TEST(AccessRules, tellIdentitiesApart)
{
    const auto support = R"({"id":"7","session_kind":"platform_support","company_id":" 2 ","company_name":"Окна",
        "support_profile":"pilot","support_reason":"Настройка","session_expires_at":"2026-05-01T10:00:00Z",
        "source_session_id":"s"})";
    EXPECT_EQ(sessionIdentityKey(sessionOf(R"({"id":7})")), u"7|platform||||"_s);
    EXPECT_EQ(sessionIdentityKey(sessionOf(R"({"id":"7","company_id":"1"})", R"({"id":"2","membership":{"id":"m"}})")),
        u"7|company_member|2|m||"_s);
    EXPECT_EQ(sessionIdentityKey(sessionOf(support, R"({"id":"other"})")), u"7|platform_support|2||s|pilot"_s);
    EXPECT_EQ(sessionIdentityKey(SessionState()), u"anonymous"_s);
    EXPECT_EQ(sessionIdentityKey({.isLoading = true}), std::nullopt);

    QJsonObject incomplete = decodeJson(support).toObject();
    incomplete.insert("session_expires_at"_L1, u"soon"_s);
    EXPECT_FALSE(parseSupportSession(incomplete));
}

} // namespace access_rules_test
