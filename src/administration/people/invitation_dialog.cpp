#include "administration/people/invitation_dialog.h"

#include "api/session_requests.h"
#include "core/busy.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/fields/dropdown_field.h"
#include "ui/fields/text_field.h"
#include "ui/focus/enter_leads_on.h"
#include "ui/layouts.h"

#include <algorithm>

using namespace Qt::StringLiterals;

InvitationDialog::InvitationDialog(ApiClient& api, InvitationPlace place)
    : DialogOf({.title = u"Пригласить сотрудника"_s, .width = 480, .closesOutside = false}), api_(api),
      place_(std::move(place)), email_(new TextField({.label = u"Email"_s})),
      name_(new TextField({.label = u"ФИО"_s, .hint = place_.company ? QString() : u"Необязательно"_s})),
      phone_(new TextField({.label = u"Телефон"_s, .hint = place_.company ? QString() : u"Необязательно"_s})),
      role_(new DropdownField({.label = u"Роль"_s}))
{
    build();
    addCancelButton();
    Button* invite =
        addButton({.text = place_.company ? u"Создать приглашение"_s : u"Пригласить"_s, .kind = ButtonKind::filled});
    setElementKey(
        invite, place_.company ? u"submit-platform-member-invitation"_s : u"submit-member-invitation-button"_s);
    connect(invite, &Button::clicked, this, &InvitationDialog::submitInvitation);
    connect(email_, &TextField::edited, this, [this] { email_->setError({}); });
    enterLeadsOn({email_, name_, phone_, role_});
    email_->setFocus();
}

void InvitationDialog::build()
{
    if (place_.company) {
        setObjectName(u"platform-member-invitation-dialog"_s);
        body()->addWidget(new ElidedLabel(place_.company->name, {.weight = Weight::bold, .lines = 0}));
    }
    const QString prefix = place_.company ? u"platform-member-"_s : u"member-"_s;
    body()->addWidget(setElementKey(email_, prefix + u"email-field"_s));
    body()->addWidget(setElementKey(name_, prefix + u"name-field"_s));
    body()->addWidget(setElementKey(phone_, prefix + u"phone-field"_s));
    body()->addWidget(setElementKey(role_, prefix + u"role-field"_s));
    QList<Choice> roles;
    for (const CompanyMembershipRole role : place_.roles)
        roles.append({codeOf(role), labelOf(role)});
    role_->setChoices(roles);
    const bool hasManager = place_.roles.contains(CompanyMembershipRole::manager);
    role_->setCurrent(codeOf(hasManager ? CompanyMembershipRole::manager : place_.roles.first()));
}

InvitationDraft InvitationDialog::typed() const
{
    return {.email = email_->text().trimmed(),
        .fullName = name_->text(),
        .phone = phone_->text(),
        .role = parseCompanyRole(role_->current()).value_or(place_.roles.first())};
}

Task<> InvitationDialog::submitInvitation()
{
    const InvitationDraft draft = typed();
    if (isBusy())
        co_return;
    if (!draft.email.contains(u'@')) {
        email_->setError(u"Укажите email"_s);
        email_->setFocus();
        co_return;
    }
    setError({});
    if (const std::optional<CompanyInvitation> made = co_await invite(draft))
        closeWith(*made);
    else
        setError(problem_);
}

Task<std::optional<CompanyInvitation>> InvitationDialog::invite(InvitationDraft draft)
{
    setBusy(true);
    const BusyGuard busy(this, [this] { setBusy(false); });
    try {
        if (hasLostAnswer_ && co_await isWaiting(draft.email)) {
            problem_ = u"%1 уже есть среди приглашений, которые ждут активации. Ссылка показывается только один раз: "
                       "если её ни у кого нет, отзовите это приглашение и создайте новое."_s.arg(draft.email);
            co_return std::nullopt;
        }
        if (place_.company)
            co_return co_await createPlatformInvitation(api_, place_.company->id, draft);
        co_return co_await createCompanyInvitation(api_, draft);
    } catch (const std::exception& failure) {
        problem_ = messageOf(failure, u"Не удалось создать приглашение"_s);
        if (mayHaveArrived(failure)) {
            hasLostAnswer_ = true;
            emit answerLost();
        }
    }
    co_return std::nullopt;
}

// Perhaps it is the one whose answer got lost, perhaps a colleague's.
Task<bool> InvitationDialog::isWaiting(QString email)
{
    const CompanyTeam team = place_.company ? co_await fetchPlatformCompanyMembers(api_, place_.company->id)
                                            : co_await fetchCompanyMembers(api_);
    co_return std::ranges::any_of(team.invitations, [&](const CompanyInvitation& one) {
        return one.status == "pending"_L1 && one.email.compare(email, Qt::CaseInsensitive) == 0;
    });
}

void InvitationDialog::cancel()
{
    if (isBusy()) // the answer comes when nobody waits for it
        emit answerLost();
    DialogOf::cancel();
}
