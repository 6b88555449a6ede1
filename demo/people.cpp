/*
 * Holds the sample accounts and their company in memory and serves sign-in, sign-out, one's own
 * account and one's own company. A login checks e-mail and password, then files a new token under
 * the user's id in userIdsOfTokens. memberOf goes the other way, from the bearer token of a
 * request to the user id and on to the member. The handlers and memberOf share the one DemoPeople
 * that the service keeps, so a token is good from login until logout removes it.
 */
#include "demo/people.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

const QString companyId = u"c0000000-0000-0000-0000-000000000001"_s;

DemoMember member(int number, const QString& role, const QString& email, const QString& name, const QString& about)
{
    // The number is padded with zeros to twelve decimal digits, so member 7 ends in 000000000007
    // in both ids. They are the same on each start, and two members must not share a number.
    const QString userId = u"a0000000-0000-0000-0000-%1"_s.arg(number, 12, 10, QChar(u'0'));
    const QString membershipId = u"b0000000-0000-0000-0000-%1"_s.arg(number, 12, 10, QChar(u'0'));
    const QJsonObject membership{{u"id"_s, membershipId}, {u"user_id"_s, userId}, {u"full_name"_s, name},
        {u"email"_s, email}, {u"role"_s, role}, {u"status"_s, u"active"_s}};
    // The role and the membership id stand in both me and membership, because /auth/me and
    // /api/company answer from different objects. A change to one has to be made in the other.
    return {.email = email,
        .password = u"rivton"_s,
        .about = about,
        .me = {{u"id"_s, userId}, {u"email"_s, email}, {u"full_name"_s, name}, {u"role"_s, role},
            {u"company_id"_s, companyId}, {u"membership_id"_s, membershipId}},
        .companyId = companyId,
        .membership = membership};
}

} // namespace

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
    };
    companies.insert(companyId,
        {{u"id"_s, companyId}, {u"name"_s, u"Окна Поволжья"_s}, {u"slug"_s, u"okna-povolzhya"_s},
            {u"feature_flags"_s, QJsonObject{{u"production_ready"_s, true}}},
            {u"manager_order_access_mode"_s, u"company_read"_s}});
}

// Only the given e-mail is trimmed and lower-cased, so the stored ones must be lower case already.
// The pointer leads into members and may dangle once that list grows.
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

// Gives null for a missing header, another scheme or an unknown token. The scheme has to be
// spelled "Bearer " exactly, and 7 is its length with the space.
DemoMember* memberOf(DemoService& service, const HttpRequest& request)
{
    auto& people = service.data<DemoPeople>();
    const QByteArray authorization = request.headers.value("authorization");
    if (!authorization.startsWith("Bearer "))
        return nullptr;
    const QString userId = people.userIdsOfTokens.value(QString::fromUtf8(authorization.sliced(7)));
    return userId.isEmpty() ? nullptr : people.withUserId(userId);
}

void addPeopleOperations(DemoService& service)
{
    auto& people = service.data<DemoPeople>();
    service.onPublic("POST", u"/auth/login"_s, [&people](const DemoRequest& request) {
        const QJsonObject body = request.json();
        const DemoMember* member = people.withEmail(textOf(body, u"email"));
        // An unknown e-mail and a wrong password get the same answer.
        if (!member || member->password != textOf(body, u"password"))
            return DemoReply::failure(401, u"Неверный e-mail или пароль"_s);
        // The counter is raised before use, so the first token ends in 1. Signing in again adds a
        // token and leaves the member's earlier ones valid.
        const QString token = u"demo-token-%1"_s.arg(++people.lastToken);
        people.userIdsOfTokens.insert(token, textOf(member->me, u"id"));
        return DemoReply{.json = QJsonObject{{u"access_token"_s, token}, {u"token_type"_s, u"bearer"_s}}};
    });
    service.on("GET", u"/auth/me"_s, [](const DemoRequest& request) { return DemoReply{.json = request.member->me}; });
    service.on("POST", u"/auth/logout"_s, [&people](const DemoRequest& request) {
        // Just the token of this request goes; other sessions of the same member stay. The cut
        // needs a header of at least seven characters.
        people.userIdsOfTokens.remove(QString::fromUtf8(request.headers.value("authorization").sliced(7)));
        return DemoReply{.status = 204};
    });
    service.on("GET", u"/api/company"_s, [&people](const DemoRequest& request) {
        if (request.member->companyId.isEmpty())
            return DemoReply::failure(404, u"Нет компании"_s);
        return DemoReply{.json = QJsonObject{{u"company"_s, people.companies.value(request.member->companyId)},
                             {u"membership"_s, request.member->membership}}};
    });
}
