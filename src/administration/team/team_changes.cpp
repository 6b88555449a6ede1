/*
 * Prepares and sends the writes that change a colleague's access or the company's order policy.
 * Where a confirmation is wanted, a plain function pairs the question with a deferred write, and
 * nothing goes to the server until that write is called. The other changes are coroutines that
 * begin the work themselves. Both kinds end in a coroutine that awaits the server and returns the
 * text to tell the user. They keep no state of their own, so the ApiClient passed by reference has
 * to outlive every write built here.
 */
#include "administration/team/team_changes.h"

#include "administration/people/member_rules.h"
#include "api/session_requests.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// The id is taken by value because the coroutine continues after its caller has returned; a
// reference to the caller's string could be dead by then.
Task<QString> writeBlock(ApiClient& api, QString membershipId, bool isBlocked)
{
    const CompanyMember member =
        co_await updateCompanyMember(api, membershipId, {.status = isBlocked ? u"suspended"_s : u"active"_s});
    if (isBlocked)
        co_return u"Сотрудник заблокирован"_s;
    // Opening the membership does not switch on the user's account. The answer to the write tells
    // which is the case, so an account that is off gets a different text rather than a plain
    // success.
    co_return member.userIsActive
        ? u"Сотрудник разблокирован"_s
        : u"Доступ к компании открыт, но учётная запись отключена. Обратитесь в поддержку Rivton."_s;
}

Task<QString> writeEndOfSessions(ApiClient& api, QString userId)
{
    co_await revokeUserSessions(api, userId);
    co_return u"Сессии сотрудника завершены"_s;
}

Task<QString> writeEndOfInvitation(ApiClient& api, QString invitationId)
{
    co_await revokeCompanyInvitation(api, invitationId);
    co_return u"Приглашение отозвано"_s;
}

} // namespace

AccessChange toggleMemberBlock(ApiClient& api, const CompanyMember& member)
{
    // The direction is settled here, once, and shared by the question and the write. A working
    // member is blocked and anybody else is unblocked, even if the record changes while the
    // question is open.
    const bool isBlocked = isWorking(member);
    // Copies the id, since `member` may be gone when the question is answered. The lambda is no
    // coroutine itself: it hands its values on to one that keeps its own copies.
    const auto write = [&api, id = member.membershipId, isBlocked] { return writeBlock(api, id, isBlocked); };
    if (isBlocked)
        return {.question = {.title = u"Заблокировать сотрудника?"_s,
                    .text = member.fullName + u" потеряет доступ, а его активные сессии будут закрыты."_s,
                    .confirmText = u"Заблокировать"_s,
                    .isDestructive = true},
            .write = write};
    return {.question = {.title = u"Разблокировать сотрудника?"_s,
                .text = member.fullName + u" снова сможет войти в Rivton."_s,
                .confirmText = u"Разблокировать"_s},
        .write = write};
}

AccessChange confirmRevokeSessions(ApiClient& api, const CompanyMember& member)
{
    // Sessions belong to the user and not to the membership, hence userId here where blocking
    // takes membershipId.
    return {.question = {.title = u"Завершить все сессии сотрудника?"_s,
                .text = member.fullName
                    + u" будет выведен из Rivton на всех устройствах. Действие будет записано в журнал."_s,
                .confirmText = u"Завершить сессии"_s,
                .isDestructive = true},
        .write = [&api, id = member.userId] { return writeEndOfSessions(api, id); }};
}

AccessChange confirmRevokeInvitation(ApiClient& api, const CompanyInvitation& invitation)
{
    return {.question = {.title = u"Отозвать приглашение?"_s,
                .text = invitation.email + u" не сможет активировать эту ссылку."_s,
                .confirmText = u"Отозвать"_s,
                .isDestructive = true},
        .write = [&api, id = invitation.id] { return writeEndOfInvitation(api, id); }};
}

Task<QString> changeMemberRole(ApiClient& api, QString membershipId, CompanyMembershipRole role)
{
    co_await updateCompanyMember(api, membershipId, {.role = role});
    co_return u"Роль обновлена"_s;
}

// All rights of a colleague are written at once. They are read again first: what somebody else gave or withdrew since
// the page was loaded stays as it is now.
Task<QString> toggleIssueReadyOrders(ApiClient& api, QString membershipId, bool mayIssue)
{
    // Held until the coroutine ends, so it spans the read as well as the write that depends on it.
    const auto underWay = api.announceWrite();
    const QList<CompanyMember> members = (co_await fetchCompanyMembers(api)).members;
    const auto member = std::ranges::find(members, membershipId, &CompanyMember::membershipId);
    if (member == members.end())
        throw std::runtime_error("Сотрудника больше нет в команде");
    // Starts from the rights just read and touches one name. With {a, b} and mayIssue true, {a, b,
    // issue_ready_orders} is sent; inserting a name that is there or removing one that is not
    // changes nothing.
    QSet<QString> capabilities = member->capabilities;
    if (mayIssue)
        capabilities.insert(u"issue_ready_orders"_s);
    else
        capabilities.remove(u"issue_ready_orders"_s);
    co_await updateCompanyMember(api, membershipId, {.capabilities = capabilities});
    co_return mayIssue ? u"Право выдачи включено"_s : u"Право выдачи отключено"_s;
}

Task<QString> setManagerOrderAccessPolicy(ApiClient& api, ManagerOrderAccessMode mode)
{
    co_await api.put(u"/api/company/order-access-policy"_s, QJsonObject{{u"mode"_s, codeOf(mode)}});
    co_return u"Доступ менеджеров обновлён"_s;
}
