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

} // namespace demo_people_test
