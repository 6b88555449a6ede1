/*
 * Shows an invitation to whoever holds its token and turns it into a membership when accepted.
 * Both operations are public, as the guest may have no account yet, and both find the invitation
 * by the token in the body. accept then finds or creates the account for the invited e-mail, joins
 * it to the company, marks the invitation as used and opens a session, so the person is signed in
 * at once.
 */
#include "demo/people/people.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// Finds an invitation whatever its status, so accept has to check isPending itself; the preview
// shows used and revoked ones too.
DemoInvitation* invitationOf(DemoPeople& people, const DemoRequest& request)
{
    const QString token = textOf(request.json(), u"token");
    const auto found = std::ranges::find(people.invitations, token, &DemoInvitation::token);
    return found == people.invitations.end() ? nullptr : &*found;
}

// Tells a request without a token (422) from a token that leads nowhere (404). accept also uses it
// for invitations that are no longer pending.
DemoReply missing(const DemoRequest& request)
{
    return textOf(request.json(), u"token").isEmpty() ? DemoReply::failure(422, u"Не передан код приглашения"_s)
                                                      : DemoReply::failure(404, u"Приглашение недействительно"_s);
}

// Whoever has an account already keeps it, with its name and its other rights.
DemoMember joinedBy(DemoMember person, const DemoInvitation& invitation)
{
    const QString membershipId = newDemoId();
    const QJsonValue role = invitation.json.value(u"role");
    // An account belongs to one company at a time: the new company and membership replace the
    // former ones. The role and the membership id go into me as well, so that both objects agree.
    person.companyId = invitation.companyId;
    person.membership = {{u"id"_s, membershipId}, {u"user_id"_s, person.me.value("id"_L1)},
        {u"full_name"_s, person.me.value("full_name"_L1)}, {u"email"_s, person.email}, {u"role"_s, role},
        {u"status"_s, u"active"_s}};
    person.me.insert("role"_L1, role);
    person.me.insert("company_id"_L1, invitation.companyId);
    person.me.insert("membership_id"_L1, membershipId);
    return person;
}

// The account has no company or membership until joinedBy fills them in, which accept does right
// after.
DemoMember newPerson(const QString& email, const QJsonObject& body)
{
    return {.email = email,
        .password = textOf(body, u"password"),
        .about = u"приглашённый сотрудник"_s,
        .me = {{u"id"_s, newDemoId()}, {u"email"_s, email}, {u"full_name"_s, textOf(body, u"full_name")}}};
}

DemoReply accept(DemoPeople& people, const DemoRequest& request)
{
    DemoInvitation* invitation = invitationOf(people, request);
    if (!invitation || !isPending(*invitation))
        return missing(request);
    const QJsonObject body = request.json();
    const QString email = textOf(invitation->json, u"email");
    DemoMember* person = people.withEmail(email);
    // For an existing account the password must match; for a new one the same field sets it.
    if (person && person->password != textOf(body, u"password"))
        return DemoReply::failure(403, u"Неверный пароль"_s);
    // Adding to members can move the list and make older pointers into it dangle, so person is
    // taken from the new element. The invitation lives in another list and is not affected.
    if (!person)
        person = &people.members.emplaceBack(newPerson(email, body));
    *person = joinedBy(*person, *invitation);
    // From here on the same token no longer passes isPending, so an invitation works once.
    invitation->json.insert("status"_L1, u"accepted"_s);
    const QString token = people.newTokenFor(people.beginSession(textOf(person->me, u"id"), request));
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
        // A copy, so the company's name and existing_user don't end up in the stored invitation.
        QJsonObject preview = invitation->json;
        preview.insert("company_name"_L1, people.companies.value(invitation->companyId).value(u"name"));
        preview.insert("existing_user"_L1, people.withEmail(textOf(preview, u"email")) != nullptr);
        return DemoReply{.json = preview};
    });
    service.onPublic("POST", u"/api/auth/invitations/accept"_s,
        [&people](const DemoRequest& request) { return accept(people, request); });
}
