#include "demo/people/people.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

DemoInvitation* invitationOf(DemoPeople& people, const DemoRequest& request)
{
    const QString token = textOf(request.json(), u"token");
    const auto found = std::ranges::find(people.invitations, token, &DemoInvitation::token);
    return found == people.invitations.end() ? nullptr : &*found;
}

DemoReply missing(const DemoRequest& request)
{
    return textOf(request.json(), u"token").isEmpty() ? DemoReply::failure(422, u"Не передан код приглашения"_s)
                                                      : DemoReply::failure(404, u"Приглашение недействительно"_s);
}

DemoMember newMember(const DemoInvitation& invitation, const QJsonObject& body)
{
    const QString userId = newDemoId();
    const QString membershipId = newDemoId();
    const QString email = textOf(invitation.json, u"email");
    const QJsonValue role = invitation.json.value(u"role");
    const QString name = textOf(body, u"full_name");
    return {.email = email,
        .password = textOf(body, u"password"),
        .about = u"приглашённый сотрудник"_s,
        .me = {{u"id"_s, userId}, {u"email"_s, email}, {u"full_name"_s, name}, {u"role"_s, role},
            {u"company_id"_s, invitation.companyId}, {u"membership_id"_s, membershipId}},
        .companyId = invitation.companyId,
        .membership = {{u"id"_s, membershipId}, {u"user_id"_s, userId}, {u"full_name"_s, name}, {u"email"_s, email},
            {u"role"_s, role}, {u"status"_s, u"active"_s}}};
}

DemoReply accept(DemoPeople& people, const DemoRequest& request)
{
    DemoInvitation* invitation = invitationOf(people, request);
    if (!invitation || !isPending(*invitation))
        return missing(request);
    const QJsonObject body = request.json();
    const DemoMember joined = newMember(*invitation, body);
    DemoMember* known = people.withEmail(joined.email);
    if (known && known->password != joined.password)
        return DemoReply::failure(403, u"Неверный пароль"_s);
    if (known)
        *known = joined;
    else
        people.members.append(joined);
    invitation->json.insert("status"_L1, u"accepted"_s);
    const QString token = people.newTokenFor(people.beginSession(textOf(joined.me, u"id"), request));
    return {.json = QJsonObject{{u"auth"_s, QJsonObject{{u"access_token"_s, token}}}}};
}

} // namespace

void addInvitationOperations(DemoService& service)
{
    auto& people = service.data<DemoPeople>();
    service.onPublic("POST", u"/api/auth/invitations/preview"_s, [&people](const DemoRequest& request) {
        const DemoInvitation* invitation = invitationOf(people, request);
        if (!invitation)
            return missing(request);
        QJsonObject preview = invitation->json;
        preview.insert("company_name"_L1, people.companies.value(invitation->companyId).value(u"name"));
        preview.insert("existing_user"_L1, people.withEmail(textOf(preview, u"email")) != nullptr);
        return DemoReply{.json = preview};
    });
    service.onPublic("POST", u"/api/auth/invitations/accept"_s,
        [&people](const DemoRequest& request) { return accept(people, request); });
}
