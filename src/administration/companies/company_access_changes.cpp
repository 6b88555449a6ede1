/*
 * Prepares changes to people's access to companies without carrying them out. The functions return
 * either a bare write or a write together with the question to ask first, and nothing is sent
 * until the caller runs the write. A write sends one request and results in the text to show
 * afterwards; a failed request leaves it as an exception, so that text is never reached.
 */
#include "administration/companies/company_access_changes.h"

using namespace Qt::StringLiterals;

namespace {

// The texts and the change are taken by value because the coroutine outlives the call that starts
// it. Its own copies last until it ends, even if the caller's closure is gone by then.
Task<QString> writeMember(
    ApiClient& api, QString companyId, QString membershipId, MemberChange change, QString doneText)
{
    co_await updatePlatformMember(api, companyId, membershipId, change);
    co_return doneText;
}

Task<QString> writeActive(ApiClient& api, QString userId, bool isActive, QString doneText)
{
    co_await setUserActive(api, userId, isActive);
    co_return doneText;
}

Task<QString> writePassword(ApiClient& api, QString userId, QString password)
{
    co_await setTemporaryPassword(api, userId, password);
    co_return u"Временный пароль установлен"_s;
}

Task<QString> writeRevocation(ApiClient& api, QString companyId, QString invitationId)
{
    co_await revokePlatformInvitation(api, companyId, invitationId);
    co_return u"Приглашение отозвано"_s;
}

// Suspending, resuming and removing differ only in the status they write, so they share this.
std::function<Task<QString>()> statusWrite(ApiClient& api, const CompanyRecord& company, const CompanyMember& member,
    const QString& status, const QString& doneText)
{
    // Copies the ids, since the records may be gone when the user confirms. The client is held by
    // reference and has to outlive the closure. The lambda only calls a coroutine and is none
    // itself, so nothing reads its captures after a suspension.
    return [&api, companyId = company.id, id = member.membershipId, status, doneText] {
        return writeMember(api, companyId, id, {.status = status}, doneText);
    };
}

} // namespace

// Works on the user's account and not on a membership, so it takes no company and affects access
// to all of them.
AccessChange toggleUserBlock(ApiClient& api, const CompanyMember& member)
{
    // Makes the write for either direction; the branches below differ in the flag, the question
    // and the closing text.
    const auto write = [&api, id = member.userId](bool isActive, const QString& doneText) {
        return [&api, id, isActive, doneText] { return writeActive(api, id, isActive, doneText); };
    };
    if (member.userIsActive)
        return {.question = {.title = u"Заблокировать во всей Rivton?"_s,
                    .text = member.fullName
                        + u" потеряет доступ ко всем компаниям, а все активные сессии будут завершены."_s,
                    .confirmText = u"Заблокировать"_s,
                    .isDestructive = true},
            .write = write(false, u"Пользователь заблокирован во всей Rivton"_s)};
    return {.question = {.title = u"Разблокировать учётную запись?"_s,
                .text = member.fullName + u" снова сможет входить в Rivton в пределах активных доступов к компаниям."_s,
                .confirmText = u"Разблокировать"_s},
        .write = write(true, u"Пользователь разблокирован"_s)};
}

// Removal is written as the status "removed" on the membership. The account itself is not touched,
// as the question tells the user.
AccessChange removeMemberFromCompany(ApiClient& api, const CompanyRecord& company, const CompanyMember& member)
{
    // Passing both names to one arg() call fills the two places in a single pass, so a name that
    // itself contains "%2" is not taken for a place to fill.
    return {.question = {.title = u"Удалить доступ из компании?"_s,
                .text = u"%1 потеряет доступ к «%2». Учётная запись, заказы и история сохранятся."_s.arg(
                    member.fullName, company.name),
                .confirmText = u"Удалить доступ"_s,
                .isDestructive = true},
        .write = statusWrite(api, company, member, u"removed"_s, u"Доступ из компании удалён"_s)};
}

AccessChange toggleMemberSuspension(ApiClient& api, const CompanyRecord& company, const CompanyMember& member)
{
    if (member.status == "active"_L1)
        return {.question = {.title = u"Приостановить доступ к компании?"_s,
                    .text = u"%1 потеряет доступ к «%2». Активные сессии этой компании будут завершены."_s.arg(
                        member.fullName, company.name),
                    .confirmText = u"Приостановить"_s,
                    .isDestructive = true},
            .write = statusWrite(api, company, member, u"suspended"_s, u"Доступ к компании приостановлен"_s)};
    // Every status other than "active" ends up here and is offered the way back to "active".
    return {.question = {.title = u"Возобновить доступ к компании?"_s,
                .text = u"%1 снова сможет работать в «%2», если учётная запись активна."_s.arg(
                    member.fullName, company.name),
                .confirmText = u"Возобновить"_s},
        .write = statusWrite(api, company, member, u"active"_s, u"Доступ к компании возобновлён"_s)};
}

// An invitation has no membership yet, so it is found by its own id within the company. The
// question names the invited person by email.
AccessChange confirmRevokePlatformInvitation(
    ApiClient& api, const CompanyRecord& company, const CompanyInvitation& invitation)
{
    return {.question = {.title = u"Отозвать приглашение?"_s,
                .text = u"%1 не сможет активировать доступ к «%2» по выданной ссылке."_s.arg(
                    invitation.email, company.name),
                .confirmText = u"Отозвать"_s,
                .isDestructive = true},
        .write = [&api, companyId = company.id, id = invitation.id] { return writeRevocation(api, companyId, id); }};
}

// Returns the bare write with no question. The change carries only the role and leaves the status
// unset.
std::function<Task<QString>()> changePlatformMemberRole(
    ApiClient& api, const CompanyRecord& company, const CompanyMember& member, CompanyMembershipRole role)
{
    return [&api, companyId = company.id, id = member.membershipId, role] {
        return writeMember(api, companyId, id, {.role = role}, u"Роль обновлена"_s);
    };
}

// The password belongs to the account, hence the user id and no company. The closure holds a copy
// of the password for as long as it exists.
std::function<Task<QString>()> setMemberTemporaryPassword(
    ApiClient& api, const CompanyMember& member, const QString& password)
{
    return [&api, id = member.userId, password] { return writePassword(api, id, password); };
}
