#include "app/routes/redirect.h"
#include "core/json.h"

#include <gtest/gtest.h>

namespace redirect_test {

using namespace Qt::StringLiterals;

namespace {

SessionState memberOfRole(const QString& role)
{
    return {.isAuthenticated = true,
        .me = {{u"id"_s, u"1"_s}, {u"role"_s, role}},
        .company = CompanyContext::fromJson({{u"company"_s,
            QJsonObject{{u"id"_s, u"2"_s}, {u"feature_flags"_s, QJsonObject{{u"production_ready"_s, true}}}}}})};
}

SessionState staff(const QStringList& rights, const QString& sessionKind = {})
{
    SessionState session{.isAuthenticated = true,
        .me = {{u"id"_s, u"3"_s}, {u"platform_capabilities"_s, QJsonArray::fromStringList(rights)},
            {u"session_kind"_s, sessionKind}}};
    if (!sessionKind.isEmpty())
        session.me.insert("company_id"_L1, u"2"_s);
    return session;
}

SessionState withTemporaryPassword(SessionState session)
{
    session.me.insert("must_change_password"_L1, true);
    return session;
}

} // namespace

TEST(Redirect, keepsEachMemberWhereHeMayBe)
{
    const SessionState loading{.isLoading = true};
    const SessionState signedOut;
    const SessionState owner = memberOfRole(u"company_owner"_s);
    const SessionState manager = memberOfRole(u"manager"_s);
    const SessionState installer = memberOfRole(u"installer"_s);
    const SessionState platform = staff({u"platform.companies.read"_s});
    const SessionState developer = staff({u"platform.companies.read"_s, u"master_catalog.manage"_s});
    const SessionState support = staff({u"platform.companies.read"_s}, u"platform_support"_s);
    const SessionState temporary = withTemporaryPassword(manager);

    const struct {
        const SessionState& session;
        const char* location;
        const char* target; // nothing: it may be opened
    } cases[] = {
        {loading, "/invite#token=1", nullptr},
        {loading, "/orders/7?tab=2", "/auth-loading?from=%2Forders%2F7%3Ftab%3D2"},
        {loading, "/auth-loading", nullptr},
        {signedOut, "/auth-loading?from=%2Forders", "/login"},
        {signedOut, "/finance", "/login"},
        {signedOut, "/login", nullptr},
        {signedOut, "/invite", nullptr},

        {owner, "/auth-loading?from=%2Forders%2F7%3Ftab%3D2", "/orders/7?tab=2"},
        {owner, "/auth-loading?from=%2Flogin", "/ai"},
        {owner, "/login", "/ai"},
        {owner, "/", "/ai"},
        {owner, "/ai", nullptr},
        {owner, "/dashboard", "/ai"},
        {owner, "/finance", nullptr},
        {owner, "/production/profiles", nullptr},
        {owner, "/settings/team", nullptr},
        {owner, "/service/companies", "/ai"},

        {manager, "/orders/7", nullptr},
        {manager, "/ai/chat", "/orders"},
        {manager, "/dashboard", "/orders"},
        {manager, "/finance", "/orders"},
        {manager, "/production", "/orders"},
        {manager, "/settings/team", "/settings"},
        {manager, "/settings/company/document-design", "/settings"},
        {manager, "/change-password", nullptr},
        {manager, "/activity", nullptr},
        {temporary, "/orders", "/change-password"},
        {temporary, "/change-password", nullptr},

        {installer, "/orders", "/installations"},
        {installer, "/installations", nullptr},
        {installer, "/activity", nullptr},
        {installer, "/change-password", nullptr},

        {platform, "/orders", "/service/companies"},
        {platform, "/catalog/glass", "/service/companies"},
        {platform, "/service/companies", nullptr},
        {developer, "/catalog/glass", nullptr},
        {developer, "/catalogs", "/service/companies"},
        {support, "/service/companies", "/orders"},
    };
    for (const auto& [session, location, target] : cases) {
        const auto redirect = redirectForSession(session, Location::parse(QString::fromLatin1(location)));
        EXPECT_EQ(redirect.value_or(u"-"_s), target ? QString::fromLatin1(target) : u"-"_s)
            << location << " as " << qPrintable(textOf(session.me, u"role"));
    }
}

TEST(Redirect, linksLeadIntoTheProgram)
{
    const std::pair<QString, QString> cases[] = {
        {u"/orders/7"_s, u"/orders/7"_s},
        {u"https://app.rivton.example/invite#token=a/b"_s, u"/invite#token=a/b"_s},
        {u"https://app.rivton.example"_s, u"/"_s},
    };
    for (const auto& [link, location] : cases)
        EXPECT_EQ(locationOfLink(link), location);
}

} // namespace redirect_test
