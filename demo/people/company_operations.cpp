/*
 * Lets operators of the platform list companies, create one together with its owner's invitation,
 * and send an owner a new link. Both ways of inviting go through inviteOwner, which revokes the
 * pending owner's invitations of the company before it adds another. companyForPlatform builds the
 * view of a company for the list and for the answer to a creation, and derives the owner's state
 * from invitations and members at each call. The handlers check the operator's right before they
 * read or change any company.
 */
#include "demo/activity.h"
#include "demo/catalogs/catalogs.h"
#include "demo/people/people.h"

#include <QRegularExpression>

#include <algorithm>

using namespace Qt::StringLiterals;

// The customers of the service, for operators of the platform.

namespace {

bool isOwnersInvitation(const DemoInvitation& invitation, const QString& companyId)
{
    return invitation.companyId == companyId && textOf(invitation.json, u"role") == "company_owner"_L1;
}

// Keeps the first letter and everything after the first @, so a mailbox called anna shows as a***
// with its domain in full.
QString masked(const QString& email)
{
    return email.left(1) + u"***@"_s + email.section(u'@', 1);
}

DemoReply listCompanies(DemoPeople& people, const DemoRequest& request)
{
    if (!hasPlatformRight(*request.member, u"platform.companies.read"_s))
        return notAllowed();
    QList<QJsonObject> companies;
    for (const QString& id : people.companies.keys())
        companies.append(companyForPlatform(people, id));
    // The names are compared in lower case, so that capitals don't split the list in two.
    std::ranges::sort(companies, {}, [](const QJsonObject& one) { return textOf(one, u"name").toLower(); });
    QJsonArray items;
    for (const QJsonObject& one : std::as_const(companies))
        items.append(one);
    return {.json = QJsonObject{{u"items"_s, items}}};
}

// A new link takes the place of the one before.
DemoInvitation& inviteOwner(DemoPeople& people, const QString& companyId, QJsonObject person)
{
    // This has to run before the new invitation is added, or the loop would revoke that one as
    // well. Accepted invitations keep their status.
    for (DemoInvitation& one : people.invitations)
        if (isOwnersInvitation(one, companyId) && isPending(one))
            one.json.insert("status"_L1, u"revoked"_s);
    // Set here whatever the caller passes, since renewOwnersLink hands over the request's body as
    // it came.
    person.insert("role"_L1, u"company_owner"_s);
    return people.invite(companyId, person);
}

DemoReply createCompany(DemoService& service, const DemoRequest& request)
{
    // A code has 1 to 100 characters, as 1 + 98 + 1 are the most that fit. It begins and ends with
    // a letter or digit: "okna-1" and "a" pass, "-okna" and "Okna" don't.
    static const QRegularExpression code(u"^[a-z0-9](?:[a-z0-9-]{0,98}[a-z0-9])?$"_s);
    auto& people = service.data<DemoPeople>();
    const QJsonObject body = request.json();
    const QString slug = textOf(body, u"slug");
    if (!hasPlatformRight(*request.member, u"platform.companies.manage"_s))
        return notAllowed();
    if (textOf(body, u"name").isEmpty() || !code.match(slug).hasMatch() || !textOf(body, u"owner_email").contains(u'@'))
        return DemoReply::failure(422, u"Проверьте название, код и email руководителя"_s);
    // Codes are unique among all companies. The check stands before the first insert, so a
    // conflict leaves nothing half made.
    if (std::ranges::any_of(people.companies, [&](const QJsonObject& one) { return textOf(one, u"slug") == slug; }))
        return DemoReply::failure(409, u"Код «%1» уже занят другой компанией"_s.arg(slug));
    const QString id = newDemoId();
    // The company has to be stored before the answer is built, because companyForPlatform looks it
    // up by id. It starts without feature flags.
    people.companies.insert(id,
        {{u"id"_s, id}, {u"name"_s, body.value(u"name")}, {u"slug"_s, slug}, {u"feature_flags"_s, QJsonObject()},
            {u"manager_order_access_mode"_s, u"company_read"_s}});
    service.data<DemoCatalogs>().equip(id, newDemoId());
    const DemoInvitation invitation = inviteOwner(people, id,
        {{u"email"_s, body.value(u"owner_email")}, {u"full_name"_s, body.value(u"owner_full_name")},
            {u"phone"_s, body.value(u"owner_phone")}});
    noteAccess(
        service, *request.member, id, u"company.created"_s, u"Создана компания «%1»"_s.arg(textOf(body, u"name")));
    return {.json = QJsonObject{{u"company"_s, companyForPlatform(people, id)},
                {u"owner_invitation"_s, withLink(service, invitation)}}};
}

DemoReply renewOwnersLink(DemoService& service, const DemoRequest& request)
{
    auto& people = service.data<DemoPeople>();
    const QJsonObject person = request.json();
    const QString email = textOf(person, u"email").toLower();
    if (!hasPlatformRight(*request.member, u"platform.companies.manage"_s))
        return notAllowed();
    if (!people.companies.contains(request.id()))
        return DemoReply::failure(404, u"Компания не найдена"_s);
    if (!email.contains(u'@'))
        return DemoReply::failure(422, u"Проверьте email руководителя"_s);
    const DemoMember* known = people.withEmail(email);
    // Only somebody who still belongs to this company stands in the way, a suspended member
    // included. A removed member or one of another company may be invited as its owner.
    if (known && known->companyId == request.id() && textOf(known->membership, u"status") != "removed"_L1)
        return DemoReply::failure(409, u"Этот сотрудник уже работает в компании"_s);
    const DemoInvitation invitation = inviteOwner(people, request.id(), person);
    noteAccess(service, *request.member, request.id(), u"owner.invited"_s, u"Приглашён руководитель: "_s + email);
    return {.json = QJsonObject{{u"invitation"_s, withLink(service, invitation)}}};
}

} // namespace

// Gives the company with owner_access_status: "missing" without an owner or an owner's invitation,
// otherwise the invitation's status, or "accepted" once an owner is a member.
QJsonObject companyForPlatform(DemoPeople& people, const QString& id)
{
    QString status = u"missing"_s, email;
    // The first match decides, so this relies on newer invitations standing before older ones.
    for (const DemoInvitation& one : people.invitations) {
        if (!isOwnersInvitation(one, id))
            continue;
        status = textOf(one.json, u"status");
        email = textOf(one.json, u"email");
        break; // the newest
    }
    // A member who is owner outweighs the invitations: with a new link still pending the status
    // remains "accepted", and the e-mail shown is the member's. A removed owner doesn't count.
    for (const DemoMember* member : people.ofCompany(id)) {
        if (textOf(member->membership, u"role") != "company_owner"_L1
            || textOf(member->membership, u"status") == "removed"_L1)
            continue;
        status = u"accepted"_s;
        email = member->email;
        break;
    }
    // This is a copy, so the two added keys never reach the stored company. Without a known e-mail
    // the masked one is left out.
    QJsonObject company = people.companies.value(id);
    company.insert("owner_access_status"_L1, status);
    if (!email.isEmpty())
        company.insert("owner_email_masked"_L1, masked(email));
    return company;
}

void addCompanyOperations(DemoService& service)
{
    service.on("GET", u"/api/platform/companies"_s,
        [&service](const DemoRequest& request) { return listCompanies(service.data<DemoPeople>(), request); });
    service.on("POST", u"/api/platform/companies"_s,
        [&service](const DemoRequest& request) { return createCompany(service, request); });
    service.on("POST", u"/api/platform/companies/:id/owner-invitation"_s,
        [&service](const DemoRequest& request) { return renewOwnersLink(service, request); });
}
