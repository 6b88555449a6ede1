#include "demo/people/people.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

namespace demo_people_test {

using namespace Qt::StringLiterals;

TEST(DemoPeople, whoHasAnAccountAcceptsAnInvitationWithIt)
{
    DemoService service;
    auto& people = service.data<DemoPeople>();
    const DemoMember before = *people.withEmail(u"free@rivton.test"_s);
    EXPECT_GE(before.password.size(), 8) << "the form asks for as many";
    ApiClient guest(service.url());
    const QJsonObject body{{u"token"_s, u"demo-invitation-staff"_s}, {u"password"_s, before.password}};
    finished(guest.post(u"/api/auth/invitations/accept"_s, body));
    const DemoMember& joined = *people.withEmail(before.email);
    EXPECT_EQ(joined.companyId, demoCompany);
    for (const QString& key : {u"id"_s, u"full_name"_s})
        EXPECT_EQ(joined.me.value(key), before.me.value(key));
}

TEST(DemoPeople, supportMayDoWhatItsRightsName)
{
    DemoService service;
    service.takeAnyBody();
    SignedInClient staff(service, u"operator@rivton.test"_s);
    const QString path = u"/api/platform/companies/%1/service-sessions"_s.arg(demoCompany);
    finished(staff.post(path, QJsonObject{{u"current_password"_s, u"rivton"_s}, {u"reason"_s, u"Проверка"_s}}));
    auto& people = service.data<DemoPeople>();
    const auto session = std::ranges::find_if(people.sessions, [](const DemoSession& one) { return !!one.support; });
    const auto statusOf = [&](const QByteArray& method, const QString& path, const QJsonArray& rights) {
        session->support->me.insert("company_capabilities"_L1, rights);
        const QByteArray token = people.newTokenFor(*session).toUtf8();
        return finished(
            staff.send(
                {.method = method, .path = path, .headers = {{"Authorization", "Bearer " + token}}, .body = "{}"}))
            .status;
    };
    const QString rules = u"/api/finance/pricing-rules"_s;
    EXPECT_EQ(statusOf("GET", rules, {}), 403);
    EXPECT_EQ(statusOf("GET", rules, {u"finance.read"_s}), 200);
    EXPECT_EQ(statusOf("PUT", rules, {u"finance.read"_s}), 403);
    EXPECT_EQ(statusOf("POST", u"/api/orders/"_s, {u"orders.read"_s}), 403);
    EXPECT_EQ(statusOf("POST", u"/api/orders/"_s, {u"orders.manage"_s}), 422) << "no client is named";
}

} // namespace demo_people_test
