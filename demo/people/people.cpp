#include "demo/people/people.h"

#include <QUuid>

#include <algorithm>

using namespace Qt::StringLiterals;

QString newDemoId()
{
    return QUuid::createUuid().toString(QUuid::WithoutBraces);
}

DemoReply notAllowed()
{
    return DemoReply::failure(403, u"Недостаточно прав для этого действия"_s);
}

bool isPending(const DemoInvitation& invitation)
{
    const QString expires = textOf(invitation.json, u"expires_at");
    return textOf(invitation.json, u"status") == "pending"_L1
        && (expires.isEmpty() || QDateTime::fromString(expires, Qt::ISODate) > QDateTime::currentDateTimeUtc());
}

DemoMember* DemoPeople::withEmail(const QString& email)
{
    const auto found = std::ranges::find(members, email.trimmed().toLower(), &DemoMember::email);
    return found == members.end() ? nullptr : &*found;
}

DemoMember* DemoPeople::withUserId(const QString& id)
{
    const auto found =
        std::ranges::find_if(members, [&](const DemoMember& one) { return textOf(one.me, u"id") == id; });
    return found == members.end() ? nullptr : &*found;
}

QList<DemoMember*> DemoPeople::ofCompany(const QString& id)
{
    QList<DemoMember*> found;
    for (DemoMember& one : members)
        if (one.companyId == id)
            found.append(&one);
    return found;
}

QJsonArray DemoPeople::invitationsOf(const QString& id) const
{
    QJsonArray list;
    for (const DemoInvitation& one : invitations)
        if (one.companyId == id && textOf(one.json, u"status") != "accepted"_L1)
            list.append(one.json);
    return list;
}

DemoInvitation& DemoPeople::invite(const QString& companyId, const QJsonObject& person)
{
    QJsonObject json{{u"id"_s, newDemoId()}, {u"email"_s, trimmedTextOf(person, u"email").toLower()},
        {u"role"_s, person.value(u"role")}, {u"status"_s, u"pending"_s},
        {u"expires_at"_s, QDateTime::currentDateTimeUtc().addDays(7).toString(Qt::ISODate)}};
    for (const QString& key : {u"full_name"_s, u"phone"_s})
        if (const QString text = trimmedTextOf(person, key); !text.isEmpty())
            json.insert(key, text);
    invitations.prepend({.token = newDemoId(), .companyId = companyId, .json = json});
    return invitations.first();
}

DemoSession& DemoPeople::beginSession(const QString& userId, const DemoRequest& request)
{
    const auto header = [&](const char* name) { return QString::fromUtf8(request.headers.value(name)); };
    const QString id = newDemoId();
    const QJsonObject device{{u"id"_s, id}, {u"platform"_s, header("x-rivton-client-platform")},
        {u"device_name"_s, header("x-rivton-device-name")}, {u"client_version"_s, header("x-rivton-client-version")},
        {u"client_build"_s, header("x-rivton-client-build")}};
    return *sessions.insert(id, {.id = id, .userId = userId, .device = device, .support = {}});
}

QString DemoPeople::newTokenFor(const DemoSession& session)
{
    const QString token = u"demo-token-%1"_s.arg(sessionIdsOfTokens.size() + 1);
    sessionIdsOfTokens.insert(token, session.id);
    return token;
}

DemoSession* DemoPeople::sessionOf(const HttpRequest& request)
{
    const QByteArray authorization = request.headers.value("authorization");
    if (!authorization.startsWith("Bearer "))
        return nullptr;
    const auto found = sessions.find(sessionIdsOfTokens.value(QString::fromUtf8(authorization.sliced(7))));
    if (found == sessions.end())
        return nullptr;
    found->device.insert("last_seen_at"_L1, QDateTime::currentDateTimeUtc().toString(Qt::ISODate));
    return &*found;
}

void DemoPeople::endSessions(const std::function<bool(const DemoSession&)>& isMeant)
{
    sessions.removeIf([&](const QHash<QString, DemoSession>::iterator& one) { return isMeant(*one); });
}

DemoMember* memberOf(DemoService& service, const HttpRequest& request)
{
    auto& people = service.data<DemoPeople>();
    DemoSession* session = people.sessionOf(request);
    if (!session)
        return nullptr;
    return session->support ? &*session->support : people.withUserId(session->userId);
}

bool hasPlatformRight(const DemoMember& member, const QString& name)
{
    return listOf(member.me, u"platform_capabilities").contains(name);
}

bool hasCompanyRight(const DemoMember& member, const QString& name)
{
    return listOf(member.me, u"company_capabilities").contains(name);
}

QJsonObject actorOf(const DemoMember& member)
{
    return {{u"user_id"_s, member.me.value(u"id")}, {u"display_name"_s, member.me.value(u"full_name")}};
}

bool isServiceAccount(const DemoMember& member)
{
    return isTrue(member.membership, u"is_service_access");
}

bool mayManageTeam(const DemoMember& member)
{
    return !isServiceAccount(member)
        && (textOf(member.membership, u"role") == "company_owner"_L1
            || listOf(member.membership, u"capabilities").contains(u"company.team.manage"_s));
}

QJsonArray rolesToGive()
{
    return {
        u"senior_manager"_s, u"manager"_s, u"measurer"_s, u"production_head"_s, u"warehouse_keeper"_s, u"installer"_s};
}

QJsonObject membershipFor(const DemoMember& member, const DemoMember& reader)
{
    QJsonObject membership = member.membership;
    membership.insert("is_current_user"_L1, member.email == reader.email);
    membership.insert("user_is_active"_L1, member.isActive);
    return membership;
}

QJsonObject withLink(const DemoService& service, const DemoInvitation& invitation)
{
    QJsonObject answer = invitation.json;
    answer.insert("token"_L1, invitation.token);
    answer.insert("invite_url"_L1, service.url() + u"/invite#token="_s + invitation.token);
    return answer;
}

bool mayManageProduction(const DemoMember& member)
{
    const QString role = textOf(member.membership, u"role");
    return role == "company_owner"_L1 || role == "production_head"_L1
        || hasCompanyRight(member, u"production.catalog.manage"_s);
}

static bool mayChangeFinance(const DemoMember& member)
{
    const QString role = textOf(member.membership, u"role");
    return role == "company_owner"_L1 || role == "senior_manager"_L1 || role == "production_head"_L1
        || hasCompanyRight(member, u"finance.manage"_s);
}

bool mayReadFinance(const DemoMember& member)
{
    return mayChangeFinance(member) || hasCompanyRight(member, u"finance.read"_s);
}

bool mayUseFinance(const DemoRequest& request)
{
    return request.method == "GET" ? mayReadFinance(*request.member) : mayChangeFinance(*request.member);
}

bool mayPriceOrders(const DemoMember& member)
{
    const QString role = textOf(member.membership, u"role");
    return role == "company_owner"_L1 || role == "senior_manager"_L1 || role == "manager"_L1
        || hasCompanyRight(member, u"commercial_pricing.manage"_s);
}

bool seesPurchasePrices(const DemoMember& member)
{
    return mayReadFinance(member) || mayPriceOrders(member);
}

bool mayManageMasterCatalog(const DemoMember& member)
{
    return hasPlatformRight(member, u"master_catalog.manage"_s);
}
