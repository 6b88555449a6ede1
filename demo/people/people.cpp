#include "demo/people/people.h"

#include <QUuid>

#include <algorithm>

using namespace Qt::StringLiterals;

const QString demoCompany = u"c0000000-0000-0000-0000-000000000001"_s;
const QString demoNewCompany = u"c0000000-0000-0000-0000-000000000002"_s;

namespace {

DemoMember account(int number, const QString& email, const QString& name, const QString& about)
{
    const QString userId = u"a0000000-0000-0000-0000-%1"_s.arg(number, 12, 10, QChar(u'0'));
    return {.email = email,
        .password = u"rivton"_s,
        .about = about,
        .me = {{u"id"_s, userId}, {u"email"_s, email}, {u"full_name"_s, name}}};
}

DemoMember member(int number, const QString& role, const QString& email, const QString& name, const QString& about,
    const QString& company = demoCompany)
{
    DemoMember made = account(number, email, name, about);
    const QString membershipId = u"b0000000-0000-0000-0000-%1"_s.arg(number, 12, 10, QChar(u'0'));
    made.companyId = company;
    made.me.insert("role"_L1, role);
    made.me.insert("company_id"_L1, company);
    made.me.insert("membership_id"_L1, membershipId);
    made.membership = {{u"id"_s, membershipId}, {u"user_id"_s, made.me.value(u"id")}, {u"full_name"_s, name},
        {u"email"_s, email}, {u"role"_s, role}, {u"status"_s, u"active"_s}};
    return made;
}

DemoMember staff(int number, const QString& email, const QString& name, const QString& about, const QStringList& rights)
{
    DemoMember made = account(number, email, name, about);
    made.me.insert("platform_capabilities"_L1, QJsonArray::fromStringList(rights));
    return made;
}

QJsonObject company(const QString& id, const QString& name, const QString& slug, bool isReady)
{
    return {{u"id"_s, id}, {u"name"_s, name}, {u"slug"_s, slug},
        {u"feature_flags"_s, QJsonObject{{u"production_ready"_s, isReady}}},
        {u"manager_order_access_mode"_s, u"company_read"_s}, {u"owner_access_status"_s, u"active"_s}};
}

DemoInvitation invitation(
    const QString& token, const QString& email, const QString& name, const QString& role, int days)
{
    const QString expires = QDateTime::currentDateTimeUtc().addDays(days).toString(Qt::ISODate);
    return {.token = token,
        .companyId = demoCompany,
        .json = {{u"id"_s, newDemoId()}, {u"email"_s, email}, {u"full_name"_s, name}, {u"role"_s, role},
            {u"status"_s, days > 0 ? u"pending"_s : u"expired"_s}, {u"expires_at"_s, expires}}};
}

} // namespace

QString newDemoId()
{
    return QUuid::createUuid().toString(QUuid::WithoutBraces);
}

DemoPeople::DemoPeople()
{
    members = {
        member(1, u"company_owner"_s, u"owner@rivton.test"_s, u"Ольга Петровна Воронцова"_s, u"руководитель"_s),
        member(2, u"senior_manager"_s, u"senior@rivton.test"_s, u"Сергей Ильин"_s, u"старший менеджер"_s),
        member(3, u"manager"_s, u"manager@rivton.test"_s, u"Мария Кузнецова"_s, u"менеджер"_s),
        member(4, u"measurer"_s, u"measurer@rivton.test"_s, u"Павел Зорин"_s, u"замерщик"_s),
        member(
            5, u"production_head"_s, u"production@rivton.test"_s, u"Андрей Мельников"_s, u"начальник производства"_s),
        member(6, u"warehouse_keeper"_s, u"warehouse@rivton.test"_s, u"Нина Лебедева"_s, u"кладовщик"_s),
        member(7, u"installer"_s, u"installer@rivton.test"_s, u"Рустам Галиев"_s, u"монтажник"_s),
        member(8, u"manager"_s, u"new@rivton.test"_s, u"Илья Громов"_s, u"менеджер с временным паролем"_s),
        member(9, u"company_owner"_s, u"start@rivton.test"_s, u"Вера Соколова"_s,
            u"руководитель новой компании, каталоги не настроены"_s, demoNewCompany),
        member(10, u"production_head"_s, u"technologist@rivton.test"_s, u"Тимур Сафин"_s,
            u"начальник производства, ведёт и мастер-каталог"_s),
        staff(20, u"operator@rivton.test"_s, u"Дмитрий Орлов"_s, u"оператор платформы, может войти в компанию"_s,
            {u"platform.companies.read"_s, u"platform.support.enter"_s, u"platform.company_invitations.manage"_s,
                u"platform.company_members.manage"_s, u"platform.users.manage"_s}),
        staff(21, u"catalog@rivton.test"_s, u"Елена Белова"_s, u"разработчик мастер-каталога"_s,
            {u"master_catalog.manage"_s}),
    };
    withEmail(u"new@rivton.test"_s)->me.insert("must_change_password"_L1, true);
    withEmail(u"technologist@rivton.test"_s)
        ->me.insert("platform_capabilities"_L1, QJsonArray{u"master_catalog.manage"_s});
    companies.insert(demoCompany, company(demoCompany, u"Окна Поволжья"_s, u"okna-povolzhya"_s, true));
    companies.insert(demoNewCompany, company(demoNewCompany, u"Светлый дом"_s, u"svetly-dom"_s, false));
    invitations = {
        invitation(u"demo-invitation"_s, u"guest@rivton.test"_s, u"Анна Тихонова"_s, u"manager"_s, 7),
        invitation(u"demo-invitation-staff"_s, u"catalog@rivton.test"_s, {}, u"measurer"_s, 7),
        invitation(u"demo-invitation-late"_s, u"late@rivton.test"_s, u"Олег Фомин"_s, u"installer"_s, -1),
    };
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
        if (one.companyId == id)
            list.append(one.json);
    return list;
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

bool mayManageProduction(const DemoMember& member)
{
    const QString role = textOf(member.membership, u"role");
    return role == "company_owner"_L1 || role == "production_head"_L1
        || listOf(member.me, u"company_capabilities").contains(u"production.catalog.manage"_s);
}

bool mayManageMasterCatalog(const DemoMember& member)
{
    return listOf(member.me, u"platform_capabilities").contains(u"master_catalog.manage"_s);
}
