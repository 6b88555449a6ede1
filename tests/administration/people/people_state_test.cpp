#include "administration/people/invite_link.h"
#include "administration/people/people_state.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

namespace people_state_test {

using namespace Qt::StringLiterals;

namespace {

class SamplePeople : public PeopleState {
public:
    using PeopleState::PeopleState;

protected:
    Task<CompanyTeam> fetchTeam() override { return fetchPlatformCompanyMembers(api_, demoLargeCompany); }
};

struct People {
    DemoService service;
    SignedInClient api{service, u"operator@rivton.test"_s};
    std::unique_ptr<SamplePeople> state = std::make_unique<SamplePeople>(api);
    QStringList told;

    People()
    {
        QObject::connect(state.get(), &PeopleState::told, state.get(),
            [this](const QString& text, bool isError) { told << (isError ? u"! "_s : QString()) + text; });
    }
    std::function<Task<QString>()> statusChange(const QString& status)
    {
        return [&api = api, status] { return change(api, status); };
    }
    static Task<QString> change(ApiClient& api, QString status)
    {
        co_await updatePlatformMember(api, demoLargeCompany, memberId, {.status = status});
        co_return status;
    }
    QStringList sent() const
    {
        QStringList statuses;
        for (const DemoRequest& request : service.requests("PATCH"))
            statuses << textOf(request.json(), u"status");
        return statuses;
    }

    static inline const QString memberId = u"b0000000-0000-0000-0000-000000000033"_s;
    const QString path = u"/api/platform/companies/"_s + demoLargeCompany + u"/members/"_s + memberId;
};

} // namespace

TEST(PeopleState, sendsTheChangesOfARowInTurn)
{
    People people;
    const auto first = people.service.hold("PATCH", people.path);
    people.state->run(People::memberId, people.statusChange(u"suspended"_s));
    const auto last = people.state->run(People::memberId, people.statusChange(u"active"_s));
    ASSERT_TRUE(waitFor([&] { return first->hasArrived(); }));
    first->letGo();
    finished(last);
    EXPECT_EQ(people.sent(), (QStringList{u"suspended"_s, u"active"_s}));
    EXPECT_EQ(people.told, people.sent());
    EXPECT_EQ(people.state->team().members.size(), 10);
}

TEST(PeopleState, sendsThemAlsoWhenTheScreenHasGone)
{
    People people;
    const auto first = people.service.hold("PATCH", people.path);
    people.state->run(People::memberId, people.statusChange(u"suspended"_s));
    people.state->run(People::memberId, people.statusChange(u"active"_s));
    ASSERT_TRUE(waitFor([&] { return first->hasArrived(); }));
    people.state.reset();
    first->letGo();
    EXPECT_TRUE(waitFor([&] { return people.sent().size() == 2; }));
}

TEST(PeopleState, tellsWhatBecameOfAChange)
{
    People people;
    finished(people.state->reload());
    const int reads = int(people.service.requests("GET").size());
    people.service.answer("PATCH", people.path, DemoReply::failure(409, u"Сотрудник уже удалён"_s));
    finished(people.state->run(People::memberId, people.statusChange(u"active"_s)));
    EXPECT_EQ(people.service.requests("GET").size(), reads) << "a refusal changed nothing";

    people.service.breakOff("PATCH", people.path); // done, but nobody heard of it
    finished(people.state->run(People::memberId, people.statusChange(u"suspended"_s)));
    EXPECT_EQ(people.told, (QStringList{u"! Сотрудник уже удалён"_s, u"! Нет соединения с сервером"_s}));
    EXPECT_EQ(people.state->team().members[3].status, u"suspended"_s) << "the lists were read again";
}

TEST(InviteLink, leadsToOurServerOnly)
{
    const QString token = u"t"_s, built = u"https://app.test:81/invite#token=t"_s;
    const std::pair<const char*, const char*> links[] = {
        {" https://app.test:81/invite#token=a%2b+%d1%8f ", "https://app.test:81/invite#token=a%2b+%d1%8f"},
        {"HTTPS://APP.test:81/invite#token=a", "https://app.test:81/invite#token=a"},
        {"/invite#token=a", "https://app.test:81/invite#token=a"},
        {"//other.test/invite#token=a", nullptr},
        {"https://other.test:81/invite#token=a", nullptr},
        {"https://app.test/invite#token=a", nullptr},
        {"http://app.test:81/invite#token=a", nullptr},
        {"https://me@app.test:81/invite#token=a", nullptr},
        {"https://app.test:81/invite?next=x#token=a", nullptr},
        {"https://app.test:81/api/invite#token=a", nullptr},
        {"https://app.test:81/invite#token=a&next=x", nullptr},
        {"https://app.test:81/invite#token=+", nullptr},
        {"https://app.test:81/invite#token=%zz", nullptr},
        {"https://app.test:81/invite#token=%ff", nullptr},
        {"javascript:/invite#token=a", nullptr},
        {"", nullptr},
    };
    for (const auto& [link, expected] : links)
        EXPECT_EQ(buildInviteLink(u"https://app.test:81/base"_s, token, QString::fromUtf8(link)),
            expected ? QString::fromUtf8(expected) : built)
            << link;
    EXPECT_EQ(buildInviteLink(u"http://[::1]:8001"_s, u" a +/=я "_s, {}),
        u"http://[::1]:8001/invite#token=a+%2B%2F%3D%D1%8F"_s);
    EXPECT_EQ(buildInviteLink(u"https://app.test"_s, u" "_s, {}), QString());
    EXPECT_EQ(buildInviteLink(u"https://me:secret@app.test"_s, token, {}), QString());
    EXPECT_EQ(buildInviteLink(u"ftp://app.test"_s, token, {}), QString());
}

} // namespace people_state_test
