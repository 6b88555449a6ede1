#include "demo/people/people.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int hours = 4;

QJsonObject grant(const QString& token, const QJsonObject& me)
{
    QJsonObject answer{{u"access_token"_s, token}, {u"token_type"_s, u"bearer"_s},
        {u"expires_at"_s, QDateTime::currentDateTimeUtc().addSecs(hours * 3600).toString(Qt::ISODate)},
        {u"session_kind"_s, u"platform"_s}};
    for (const auto& key : {"session_kind"_L1, "support_profile"_L1, "company_id"_L1, "company_name"_L1})
        if (me.contains(key))
            answer.insert(key, me.value(key));
    return answer;
}

DemoReply enter(DemoPeople& people, const DemoRequest& request)
{
    const QJsonObject company = people.companies.value(request.id());
    const DemoMember& staff = *request.member;
    if (!listOf(staff.me, u"platform_capabilities").contains(u"platform.support.enter"_s))
        return DemoReply::failure(403, u"Нет права открывать сервисную сессию"_s);
    if (company.isEmpty())
        return DemoReply::failure(404, u"Компания не найдена"_s);
    const QJsonObject body = request.json();
    if (textOf(body, u"current_password") != staff.password)
        return DemoReply::failure(403, u"Неверный пароль"_s);

    const QString source = people.sessionOf(request)->id;
    DemoMember inside = staff;
    inside.companyId = request.id();
    const QStringList rights{u"orders.read"_s, u"installations.read"_s, u"installations.manage"_s, u"finance.read"_s,
        u"finance.manage"_s, u"production.catalog.manage"_s, u"activity.view_company"_s};
    const QJsonObject details{{u"session_kind"_s, u"platform_support"_s}, {u"support_profile"_s, u"pilot_developer"_s},
        {u"support_reason"_s, body.value(u"reason")}, {u"source_session_id"_s, source},
        {u"session_expires_at"_s, QDateTime::currentDateTimeUtc().addSecs(hours * 3600).toString(Qt::ISODate)},
        {u"company_id"_s, request.id()}, {u"company_name"_s, company.value(u"name")},
        {u"platform_capabilities"_s, QJsonArray()}, {u"company_capabilities"_s, QJsonArray::fromStringList(rights)}};
    for (auto detail = details.begin(); detail != details.end(); ++detail)
        inside.me.insert(detail.key(), detail.value());
    DemoSession& session = people.beginSession(textOf(inside.me, u"id"), request);
    session.support = inside;
    return {.json = grant(people.newTokenFor(session), inside.me)};
}

DemoReply leave(DemoPeople& people, const DemoRequest& request)
{
    const DemoSession ended = *people.sessionOf(request);
    if (!ended.support)
        return DemoReply::failure(409, u"Сервисная сессия не открыта"_s);
    people.endSessions([&](const DemoSession& one) { return one.id == ended.id; });
    const DemoSession& session = people.beginSession(ended.userId, request);
    return {.json = grant(people.newTokenFor(session), people.withUserId(ended.userId)->me)};
}

} // namespace

void addSupportSessionOperations(DemoService& service)
{
    auto& people = service.data<DemoPeople>();
    service.on("POST", u"/api/platform/companies/:id/service-sessions"_s,
        [&people](const DemoRequest& request) { return enter(people, request); });
    service.on("POST", u"/api/platform/service-session/exit"_s,
        [&people](const DemoRequest& request) { return leave(people, request); });
}
