#include "demo/activity.h"
#include "demo/people/people.h"

using namespace Qt::StringLiterals;

// What others may do to an account, whatever companies it works in. Each of these ends the person's sessions.

namespace {

// A team's own managers may end a colleague's sessions; the rest is for operators of the platform, who leave owners
// their account and let staff of the service alone.
bool mayTouchAccount(const DemoMember& actor, const DemoMember& person, const QString& action)
{
    if (action == "revoke"_L1)
        return mayManageTeam(actor) && actor.companyId == person.companyId && actor.email != person.email;
    const bool isOwner = textOf(person.membership, u"role") == "company_owner"_L1;
    return hasPlatformRight(actor, u"platform.users.manage"_s) && !isServiceAccount(person)
        && !(isOwner && action == "active"_L1);
}

DemoReply changeAccount(DemoService& service, const DemoRequest& request)
{
    auto& people = service.data<DemoPeople>();
    DemoMember* person = people.withUserId(request.id());
    const QString action = request.path.section(u'/', -1);
    const QJsonObject body = request.json();
    if (!person)
        return DemoReply::failure(404, u"Пользователь не найден"_s);
    if (!mayTouchAccount(*request.member, *person, action))
        return notAllowed();
    if (action == "reset-password"_L1) {
        if (textOf(body, u"password").size() < 8)
            return DemoReply::failure(422, u"Пароль короче 8 символов"_s);
        person->password = textOf(body, u"password");
        person->me.insert("must_change_password"_L1, true);
    }
    if (action == "active"_L1)
        person->isActive = isTrue(body, u"is_active");
    noteAccess(service, *request.member, person->companyId, u"user.updated"_s,
        u"Изменена учётная запись: "_s + textOf(person->me, u"full_name"));
    const QJsonObject answer{{u"id"_s, request.id()}, {u"is_active"_s, person->isActive}};
    people.endSessions([&](const DemoSession& one) { return one.userId == request.id(); });
    return {.json = answer};
}

} // namespace

void addAccountOperations(DemoService& service)
{
    const auto change = [&service](const DemoRequest& request) { return changeAccount(service, request); };
    service.on("POST", u"/auth/users/:id/sessions/revoke"_s, change);
    service.on("POST", u"/auth/users/:id/reset-password"_s, change);
    service.on("PATCH", u"/auth/users/:id/active"_s, change);
}
