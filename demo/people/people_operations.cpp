#include "demo/activity.h"
#include "demo/people/people.h"

using namespace Qt::StringLiterals;

namespace {

DemoReply signIn(DemoPeople& people, const DemoRequest& request)
{
    const QJsonObject body = request.json();
    const DemoMember* member = people.withEmail(textOf(body, u"email"));
    if (!member || member->password != textOf(body, u"password"))
        return DemoReply::failure(401, u"Неверный email или пароль"_s);
    if (!member->isActive)
        return DemoReply::failure(403, u"Учётная запись отключена. Обратитесь в поддержку Rivton."_s);
    if (!member->membership.isEmpty() && textOf(member->membership, u"status") != u"active")
        return DemoReply::failure(403, u"Доступ приостановлен. Обратитесь к руководителю."_s);
    const QString token = people.newTokenFor(people.beginSession(textOf(member->me, u"id"), request));
    return {.json = QJsonObject{{u"access_token"_s, token}, {u"token_type"_s, u"bearer"_s}}};
}

DemoReply changePassword(DemoPeople& people, const DemoRequest& request)
{
    const QJsonObject body = request.json();
    if (textOf(body, u"current_password") != request.member->password)
        return DemoReply::failure(400, u"Текущий пароль указан неверно"_s);
    request.member->password = textOf(body, u"new_password");
    request.member->me.remove("must_change_password"_L1);
    const DemoSession own = *people.sessionOf(request);
    people.endSessions([&](const DemoSession& one) { return one.userId == own.userId && one.id != own.id; });
    return {.json = QJsonObject{{u"status"_s, u"ok"_s}}};
}

// Senior managers work with the assistant. The client takes that right by name only, and then all the others, too.
QJsonObject withRightsByName(const DemoMember& member)
{
    QJsonObject me = member.me;
    if (textOf(member.membership, u"role") != "senior_manager"_L1 || me.contains("company_capabilities"_L1))
        return me;
    QJsonArray rights = listOf(member.membership, u"capabilities");
    for (const auto& name : {u"orders.read"_s, u"ai.attention.view"_s, u"ai.supervisor.use"_s})
        rights.append(name);
    me.insert("company_capabilities"_L1, rights);
    return me;
}

DemoReply tellWhoIsAsking(DemoPeople& people, const DemoRequest& request)
{
    DemoReply reply{.json = withRightsByName(*request.member)};
    if (people.rotatesTokens)
        reply.headers = {{"X-Rivton-Access-Token", people.newTokenFor(*people.sessionOf(request)).toUtf8()}};
    return reply;
}

DemoReply listSessions(DemoPeople& people, const DemoRequest& request)
{
    const DemoSession own = *people.sessionOf(request);
    QJsonArray list;
    for (const DemoSession& one : std::as_const(people.sessions)) {
        if (one.userId != own.userId)
            continue;
        QJsonObject device = one.device;
        device.insert("is_current"_L1, one.id == own.id);
        list.append(device);
    }
    return {.json = list};
}

DemoReply describeCompany(DemoPeople& people, const DemoRequest& request)
{
    const DemoMember& member = *request.member;
    if (member.companyId.isEmpty())
        return DemoReply::failure(404, u"Нет компании"_s);
    QJsonArray rights = listOf(member.me, u"company_capabilities");
    for (const QJsonValue& name : listOf(member.membership, u"capabilities"))
        rights.append(name);
    QJsonObject answer{{u"company"_s, people.companies.value(member.companyId)}, {u"capabilities"_s, rights}};
    if (!member.membership.isEmpty())
        answer.insert("membership"_L1, membershipFor(member, member));
    if (textOf(member.membership, u"role") == u"company_owner")
        answer.insert("capabilities"_L1, QJsonArray{u"company.team.manage"_s});
    if (mayManageTeam(member)) {
        answer.insert("assignable_roles"_L1, rolesToGive());
        answer.insert("invitations"_L1, people.invitationsOf(member.companyId));
    }
    return {.json = answer};
}

DemoReply listMembers(DemoPeople& people, const DemoRequest& request)
{
    QJsonArray members;
    for (const DemoMember* one : people.ofCompany(request.member->companyId))
        members.append(membershipFor(*one, *request.member));
    return {.json = QJsonObject{
                {u"members"_s, members}, {u"invitations"_s, people.invitationsOf(request.member->companyId)}}};
}

DemoReply setOrderAccessPolicy(DemoService& service, const DemoRequest& request)
{
    auto& people = service.data<DemoPeople>();
    const QString mode = textOf(request.json(), u"mode");
    if (textOf(request.member->membership, u"role") != "company_owner"_L1 || isServiceAccount(*request.member))
        return DemoReply::failure(403, u"Доступ менеджеров меняет только руководитель"_s);
    if (!QStringList{u"own_only"_s, u"company_read"_s, u"company_edit"_s}.contains(mode))
        return DemoReply::failure(422, u"Неизвестный режим доступа"_s);
    people.companies[request.member->companyId].insert("manager_order_access_mode"_L1, mode);
    noteAccess(service, *request.member, request.member->companyId, u"order_access.updated"_s,
        u"Изменён доступ менеджеров к заказам коллег"_s);
    return describeCompany(people, request);
}

} // namespace

void addPeopleOperations(DemoService& service)
{
    auto& people = service.data<DemoPeople>();
    using Work = DemoReply (*)(DemoPeople&, const DemoRequest&);
    const auto with = [&people](
                          Work work) { return [&people, work](const DemoRequest& one) { return work(people, one); }; };

    service.onPublic("POST", u"/auth/login"_s, with(signIn));
    service.on("GET", u"/auth/me"_s, with(tellWhoIsAsking));
    service.on("POST", u"/auth/change-password"_s, with(changePassword));
    service.on("GET", u"/auth/sessions"_s, with(listSessions));
    service.on("GET", u"/api/company"_s, with(describeCompany));
    service.on("GET", u"/api/company/members"_s, with(listMembers));

    service.on("PUT", u"/api/company/order-access-policy"_s,
        [&service](const DemoRequest& request) { return setOrderAccessPolicy(service, request); });
    service.on("POST", u"/auth/logout"_s, [&people](const DemoRequest& request) {
        people.endSessions([own = people.sessionOf(request)->id](const DemoSession& one) { return one.id == own; });
        return DemoReply{.status = 204};
    });
    service.on("DELETE", u"/auth/sessions/:id"_s, [&people](const DemoRequest& request) {
        const QString userId = people.sessionOf(request)->userId;
        people.endSessions([&](const DemoSession& one) { return one.userId == userId && one.id == request.id(); });
        return DemoReply{.status = 204};
    });
    service.on("POST", u"/auth/sessions/revoke-others"_s, [&people](const DemoRequest& request) {
        const DemoSession own = *people.sessionOf(request);
        people.endSessions([&](const DemoSession& one) { return one.userId == own.userId && one.id != own.id; });
        return DemoReply{.status = 204};
    });
    addInvitationOperations(service);
    addAccessOperations(service);
    addAccountOperations(service);
    addCompanyOperations(service);
    addSupportSessionOperations(service);
}
