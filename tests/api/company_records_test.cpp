#include "api/company_records.h"
#include "core/json.h"

#include <gtest/gtest.h>

namespace company_records_test {

using namespace Qt::StringLiterals;
using Role = CompanyMembershipRole;

namespace {

QJsonObject object(const char* json)
{
    return decodeJson(json).toObject();
}

} // namespace

TEST(CompanyContext, readsWhatTheServerCallsByOtherNames)
{
    const auto context = CompanyContext::fromJson(object(R"({"company_id":7,"company_name":"Окна",
        "current_membership":{"membership_id":"m","role":" owner ","user":{"id":"u","full_name":"Анна"},"is_self":true},
        "capabilities":[" a ","","a",7],"assignable_roles":["manager","owner","cook","installer"],
        "pending_invitations":[1,{"activation_url":"https://x/invite#token=1"}]})"));
    EXPECT_EQ(context.company.id, u"7"_s);
    EXPECT_EQ(context.company.name, u"Окна"_s);
    EXPECT_EQ(context.company.ownerAccessStatus, u"missing"_s);
    EXPECT_EQ(context.company.managerOrderAccessMode, ManagerOrderAccessMode::companyRead);
    ASSERT_TRUE(context.membership);
    EXPECT_EQ(context.membership->role, Role::owner);
    EXPECT_EQ(context.membership->userId, u"u"_s);
    EXPECT_EQ(context.membership->fullName, u"Анна"_s);
    EXPECT_TRUE(context.membership->isCurrentUser);
    EXPECT_EQ(context.capabilities, (QSet<QString>{u"a"_s, u"7"_s}));
    EXPECT_EQ(context.assignableRoles, (QList{Role::manager, Role::installer}));
    ASSERT_EQ(context.invitations.size(), 1);
    EXPECT_EQ(context.invitations.first().inviteUrl, u"https://x/invite#token=1"_s);
    EXPECT_EQ(context.invitations.first().status, u"pending"_s);
}

TEST(CompanyMember, worksOutTheStatus)
{
    EXPECT_EQ(CompanyMember::fromJson(object(R"({"is_active":false})")).status, u"suspended"_s);
    EXPECT_EQ(CompanyMember::fromJson(object(R"({"is_active":false,"status":"removed"})")).status, u"removed"_s);
    EXPECT_EQ(CompanyMember::fromJson({}).status, u"active"_s);
    EXPECT_EQ(CompanyMember::fromJson({}).fullName, u"Без имени"_s);
    EXPECT_TRUE(CompanyMember::fromJson({}).userIsActive);
}

TEST(CompanyTeam, isAListOrAnObject)
{
    EXPECT_EQ(CompanyTeam::fromJson(decodeJson("[{},1]")).members.size(), 1);
    EXPECT_EQ(CompanyTeam::fromJson(decodeJson(R"({"items":[{}],"invitations":[{},{}]})")).invitations.size(), 2);
    EXPECT_THROW(CompanyTeam::fromJson(decodeJson("7")), FormatError);
}

} // namespace company_records_test
