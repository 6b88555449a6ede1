/*
 * Invites somebody into a company, either the member's own or, for an operator, the one named in
 * place_. That one difference picks the requests, the hints, the labels and the element keys.
 * submitInvitation() validates the email and hands submit() two functions: invite(), which creates
 * the invitation, and findWaiting(), which looks for one that already waits. An empty company id
 * stands for the member's own company throughout.
 */
#include "administration/people/invitation_dialog.h"

#include "api/session_requests.h"
#include "ui/dialogs/record_dialog.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/fields/dropdown_field.h"
#include "ui/fields/text_field.h"
#include "ui/focus/enter_leads_on.h"
#include "ui/layouts.h"

#include <algorithm>

using namespace Qt::StringLiterals;

// `company`: for an operator of the platform; empty: the member's own.
static Task<CompanyInvitation> invite(ApiClient& api, QString company, InvitationDraft draft)
{
    return company.isEmpty() ? createCompanyInvitation(api, draft) : createPlatformInvitation(api, company, draft);
}

// Perhaps it is the one whose answer got lost, perhaps a colleague's.
static Task<QString> findWaiting(ApiClient& api, QString company, QString email)
{
    CompanyTeam team =
        company.isEmpty() ? co_await fetchCompanyMembers(api) : co_await fetchPlatformCompanyMembers(api, company);
    // Only the member's own company has this second source, and it is asked only when the team
    // came without invitations.
    if (company.isEmpty() && team.invitations.isEmpty()) // then the company itself may name them
        team.invitations = (co_await fetchCompanyContext(api)).invitations;
    // Only a pending invitation counts; a revoked or expired one doesn't stand in the way of a new
    // one. The case of the email is ignored.
    const bool isWaiting = std::ranges::any_of(team.invitations, [&](const CompanyInvitation& one) {
        return one.status == "pending"_L1 && one.email.compare(email, Qt::CaseInsensitive) == 0;
    });
    // An empty text means that nothing was found.
    if (!isWaiting)
        co_return QString();
    co_return u"%1 уже есть среди приглашений, которые ждут активации. Ссылка показывается только один раз: если её "
              "ни у кого нет, отзовите это приглашение и создайте новое."_s.arg(email);
}

// place is moved into place_ before the fields are made, so their hints have to read place_ and
// never the parameter.
InvitationDialog::InvitationDialog(ApiClient& api, InvitationPlace place)
    : InvitingDialog({.title = u"Пригласить сотрудника"_s, .width = 480, .closesOutside = false}), api_(api),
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
    // The manager is preselected where that role is offered, otherwise the first one. first()
    // needs an element, which is why the roles must not be empty.
    const bool hasManager = place_.roles.contains(CompanyMembershipRole::manager);
    role_->setCurrent(codeOf(hasManager ? CompanyMembershipRole::manager : place_.roles.first()));
}

// The email is trimmed here, so that the check, the request and the search for an earlier
// invitation see the same text. A role code that can't be parsed falls back to the first role
// offered.
InvitationDraft InvitationDialog::typed() const
{
    return {.email = email_->text().trimmed(),
        .fullName = name_->text(),
        .phone = phone_->text(),
        .role = parseCompanyRole(role_->current()).value_or(place_.roles.first())};
}

void InvitationDialog::submitInvitation()
{
    const InvitationDraft draft = typed();
    if (showProblems({{email_, validateEmail(draft.email)}}))
        return;
    const QString company = place_.company ? place_.company->id : QString();
    // The name joins company and email in lower case, so a retry that differs only in case keeps
    // it; company 17 gives "17/" in front, the member's own just "/". The functions copy company
    // and draft and take api_ by reference, so they capture no pointer to the dialog.
    submit(api_,
        {.name = company + u'/' + draft.email.toLower(),
            .send = [=, &api = api_] { return invite(api, company, draft); },
            .findEarlier = [=, &api = api_] { return findWaiting(api, company, draft.email); }},
        u"Не удалось создать приглашение"_s);
}
