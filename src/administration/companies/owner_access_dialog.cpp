#include "administration/companies/owner_access_dialog.h"

#include "administration/people/invite_link.h"
#include "administration/people/invite_link_dialog.h"
#include "ui/dialogs/record_dialog.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/fields/text_field.h"
#include "ui/focus/enter_leads_on.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

static OwnerDraft personOf(const std::optional<CompanyInvitation>& invitation)
{
    if (!invitation)
        return {};
    return {.email = invitation->email, .fullName = invitation->fullName, .phone = invitation->phone};
}

OwnerAccessDialog::OwnerAccessDialog(
    ApiClient& api, const CompanyRecord& company, const std::optional<CompanyInvitation>& waiting)
    : InvitingDialog({.title = u"Доступ руководителя"_s, .width = 480, .closesOutside = false}), api_(api),
      companyId_(company.id), owner_(u"existing-owner"_s, personOf(waiting))
{
    const bool isPending = company.ownerAccessStatus == "pending"_L1;
    body()->addWidget(new ElidedLabel(company.name, {.weight = Weight::bold, .lines = 0}));
    owner_.addTo(*body());
    if (isPending)
        body()->addWidget(noteLabel(u"Новая ссылка отзовёт прежнее ожидающее приглашение."_s));
    addCancelButton();
    Button* invite =
        addButton({.text = isPending ? u"Перевыпустить"_s : u"Выдать доступ"_s, .kind = ButtonKind::filled});
    connect(setElementKey(invite, u"submit-existing-owner-invitation-button"_s), &Button::clicked, this,
        &OwnerAccessDialog::submitOwnerInvitation);
    enterLeadsOn({owner_.name, owner_.email, owner_.phone});
    owner_.name->setFocus();
}

void OwnerAccessDialog::submitOwnerInvitation()
{
    const OwnerDraft owner = owner_.typed();
    if (!showProblems({{owner_.name, validateFieldFilled(owner.fullName)}, {owner_.email, validateEmail(owner.email)}}))
        submit(api_,
            {.name = companyId_,
                .send = [owner, id = companyId_, &api = api_] { return requestOwnerInvitation(api, id, owner); }},
            u"Не удалось выдать доступ"_s);
}

Task<std::optional<CompanyInvitation>> showOwnerAccessDialog(QWidget& opener, ApiClient& api, CompanyRecord company,
    std::optional<CompanyInvitation> waiting, std::function<void()> onLostAnswer)
{
    auto* dialog = new OwnerAccessDialog(api, company, waiting);
    dialog->onLostAnswer = onLostAnswer;
    const auto showLink = [=, &api](QWidget& window, const CompanyInvitation& made) {
        showOwnerInvitationLink(window, api, company.name, made.token, made.inviteUrl);
    };
    dialog->onLeftWaiting = [=, &window = *opener.window()](const auto& late) {
        showLate<CompanyInvitation>(window, late, onLostAnswer, showLink);
    };
    co_return co_await openDialog(opener, dialog);
}

Task<> showOwnerInvitationLink(
    QWidget& opener, const ApiClient& api, QString companyName, QString token, QString inviteUrl)
{
    return showInviteLink(opener, buildInviteLink(api.baseUrl(), token, inviteUrl),
        {.title = u"Доступ руководителя"_s,
            .subject = companyName,
            .withLink = u"Передайте руководителю эту одноразовую ссылку. После активации он сам выберет каталоги "
                        "своего производства. После закрытия окна ссылка не будет показана снова."_s,
            .withoutLink = u"Приглашение руководителя создано."_s,
            .linkKey = u"owner-invitation-link"_s});
}
