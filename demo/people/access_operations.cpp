/*
 * Changes members' access, invites new ones and revokes invitations, once for a company's own team
 * and once for operators of the platform. addAccessOperations registers each operation under both
 * paths and hands it an AccessRequest, which settles the company and the right that count for that
 * path. The operations check everything first, then change the member or invitation in DemoPeople
 * and leave a note of it. Listing a company's members is registered here for the platform alone.
 */
#include "demo/activity.h"
#include "demo/people/people.h"

#include <algorithm>

using namespace Qt::StringLiterals;

// The same operations stand below "/api/company" for the team and below "/api/platform/companies/:id" for the
// platform's operators, who need a right of their own for each.

namespace {

// What an operation needs to know of its call. It holds references to the service and the request,
// so it must not outlive the handler that made it. isPlatform follows from the path the call came
// by, and the methods below branch on it so that most operations need not.
struct AccessRequest {
    DemoService& service;
    const DemoRequest& request;
    bool isPlatform;

    DemoPeople& people() const { return service.data<DemoPeople>(); }
    // The platform names the company in the path. A team member always acts on their own company,
    // whatever the request holds.
    QString companyId() const { return isPlatform ? request.id() : request.member->companyId; }
    QJsonObject body() const { return request.json(); }
    // The named right counts for the platform alone; a team member needs the right to manage the
    // team, whichever right is passed.
    bool mayDo(const QString& platformRight) const
    {
        return isPlatform ? hasPlatformRight(*request.member, platformRight) : mayManageTeam(*request.member);
    }
    void note(const QString& action, const QString& summary) const
    {
        noteAccess(service, *request.member, companyId(), action, summary);
    }
};

bool isOwnerOf(const DemoMember& member)
{
    return textOf(member.membership, u"role") == "company_owner"_L1;
}

// These roles hand over finished orders in any case.
bool alwaysIssuesOrders(const DemoMember& member)
{
    const QString role = textOf(member.membership, u"role");
    return !isServiceAccount(member) && (role == "production_head"_L1 || role == "warehouse_keeper"_L1);
}

// An owner's access can't be changed from either side. Operators may remove a member but must
// leave service accounts and capabilities alone. A team manager can't change their own access, and
// can't set the status to removed: "suspended" passes, "removed" is refused. Capabilities of roles
// that issue orders anyway are closed to the team too.
bool mayChange(const AccessRequest& access, const DemoMember& member, const QJsonObject& changes)
{
    if (isOwnerOf(member) || !access.mayDo(u"platform.company_members.manage"_s))
        return false;
    if (access.isPlatform)
        return !isServiceAccount(member) && !changes.contains("capabilities"_L1);
    const bool isOneself = member.email == access.request.member->email;
    return !isOneself && changes.value(u"status") != "removed"_L1
        && !(changes.contains("capabilities"_L1) && alwaysIssuesOrders(member));
}

DemoReply changeMember(const AccessRequest& access)
{
    const auto members = access.people().ofCompany(access.companyId());
    // The search covers this company's members, so an id from another company ends in 404. The
    // platform's path has the company's id before the member's, and the last id is the member's on
    // both paths.
    const auto found = std::ranges::find(
        members, access.request.ids.last(), [](const DemoMember* one) { return textOf(one->membership, u"id"); });
    if (found == members.end())
        return DemoReply::failure(404, u"Сотрудник не найден"_s);
    DemoMember& member = **found;
    const QJsonObject changes = access.body();
    if (!mayChange(access, member, changes))
        return notAllowed();
    const QJsonValue role = changes.value(u"role");
    const QString status = textOf(changes, u"status");
    // A role or status left out of the body is not checked and stays as it is. Both checks come
    // before the first insert, so a refused request leaves the member untouched.
    if (!role.isUndefined() && !rolesToGive().contains(role))
        return DemoReply::failure(422, u"Эту роль нельзя назначить"_s);
    if (!status.isEmpty() && !QStringList{u"active"_s, u"suspended"_s, u"removed"_s}.contains(status))
        return DemoReply::failure(422, u"Неизвестное состояние доступа"_s);

    for (const auto& key : {"role"_L1, "status"_L1, "capabilities"_L1})
        if (changes.contains(key))
            member.membership.insert(key, changes.value(key));
    // The role is kept in me as well, and the two have to agree.
    if (!role.isUndefined())
        member.me.insert("role"_L1, role);
    // Suspending or removing signs the person out everywhere, while a new role alone keeps the
    // sessions. The id is copied into the condition.
    if (!status.isEmpty() && status != "active"_L1)
        access.people().endSessions(
            [id = textOf(member.me, u"id")](const DemoSession& one) { return one.userId == id; });
    access.note(u"member.updated"_s, u"Изменён доступ сотрудника: "_s + textOf(member.membership, u"full_name"));
    return {.json = membershipFor(member, *access.request.member)};
}

// Tells whether an e-mail is taken in one company, by a member who isn't removed (a suspended one
// counts) or by a pending invitation. Somebody who works in another company is not known here. The
// e-mail is compared with the invitations exactly, so the caller passes it trimmed and in lower
// case.
bool isKnownThere(DemoPeople& people, const QString& companyId, const QString& email)
{
    const DemoMember* member = people.withEmail(email);
    const bool works =
        member && member->companyId == companyId && textOf(member->membership, u"status") != "removed"_L1;
    return works || std::ranges::any_of(people.invitations, [&](const DemoInvitation& one) {
        return one.companyId == companyId && isPending(one) && textOf(one.json, u"email") == email;
    });
}

DemoReply inviteMember(const AccessRequest& access)
{
    const QJsonObject person = access.body();
    const QString email = trimmedTextOf(person, u"email").toLower();
    if (!access.mayDo(u"platform.company_invitations.manage"_s))
        return notAllowed();
    if (!access.people().companies.contains(access.companyId()))
        return DemoReply::failure(404, u"Компания не найдена"_s);
    if (!email.contains(u'@') || !rolesToGive().contains(person.value(u"role")))
        return DemoReply::failure(422, u"Проверьте email и роль"_s);
    if (isKnownThere(access.people(), access.companyId(), email))
        return DemoReply::failure(409, u"Этот сотрудник уже работает в компании или приглашён"_s);
    const DemoInvitation invitation = access.people().invite(access.companyId(), person);
    access.note(u"member.invited"_s, u"Приглашён новый сотрудник: "_s + email);
    return {.json = withLink(access.service, invitation)};
}

DemoReply revokeInvitation(const AccessRequest& access)
{
    auto& all = access.people().invitations;
    const auto invitation = std::ranges::find_if(all, [&](const DemoInvitation& one) {
        return one.companyId == access.companyId() && textOf(one.json, u"id") == access.request.ids.last();
    });
    // The right is checked before the search result, so a caller without it gets the same refusal
    // whether or not the invitation exists.
    if (!access.mayDo(u"platform.company_invitations.manage"_s))
        return notAllowed();
    if (invitation == all.end())
        return DemoReply::failure(404, u"Приглашение не найдено"_s);
    // Operators replace an owner's invitation through a new link instead, which revokes the
    // pending one.
    if (access.isPlatform && textOf(invitation->json, u"role") == "company_owner"_L1)
        return DemoReply::failure(403, u"Приглашение руководителя можно только перевыпустить"_s);
    if (textOf(invitation->json, u"status") == "accepted"_L1)
        return DemoReply::failure(409, u"Приглашение уже принято"_s);
    // The invitation stays in the list with a new status, so its link can still be looked up but
    // no longer accepted.
    invitation->json.insert("status"_L1, u"revoked"_s);
    access.note(u"invitation.revoked"_s, u"Отозвано приглашение: "_s + textOf(invitation->json, u"email"));
    return {.status = 204};
}

// Checks the right before the company, so that whoever may not read companies doesn't learn which
// ids exist. Each membership is prepared for the member who asks.
DemoReply listPlatformMembers(DemoPeople& people, const DemoRequest& request)
{
    if (!hasPlatformRight(*request.member, u"platform.companies.read"_s))
        return notAllowed();
    if (!people.companies.contains(request.id()))
        return DemoReply::failure(404, u"Компания не найдена"_s);
    QJsonArray members;
    for (const DemoMember* one : people.ofCompany(request.id()))
        members.append(membershipFor(*one, *request.member));
    return {.json = QJsonObject{{u"members"_s, members}, {u"invitations"_s, people.invitationsOf(request.id())}}};
}

} // namespace

void addAccessOperations(DemoService& service)
{
    using Work = DemoReply (*)(const AccessRequest&);
    // Registers one operation under both paths. The handlers run long after this call, so they
    // copy the function pointer and refer to the service, which has to outlive them.
    const auto add = [&service](const QByteArray& method, const QString& path, Work work) {
        service.on(method, u"/api/company"_s + path, [&service, work](const DemoRequest& request) {
            return work({service, request, false});
        });
        service.on(method, u"/api/platform/companies/:id"_s + path, [&service, work](const DemoRequest& request) {
            return work({service, request, true});
        });
    };
    add("PATCH", u"/members/:id"_s, changeMember);
    add("POST", u"/invitations"_s, inviteMember);
    add("DELETE", u"/invitations/:id"_s, revokeInvitation);
    service.on("GET", u"/api/platform/companies/:id/members"_s,
        [&service](const DemoRequest& request) { return listPlatformMembers(service.data<DemoPeople>(), request); });
}
