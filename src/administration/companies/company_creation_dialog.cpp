#include "administration/companies/company_creation_dialog.h"

#include "administration/companies/owner_access_dialog.h"
#include "ui/dialogs/record_dialog.h"
#include "ui/display/divider.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/fields/text_field.h"
#include "ui/focus/enter_leads_on.h"
#include "ui/layouts.h"

#include <QRegularExpression>

#include <algorithm>

using namespace Qt::StringLiterals;

// Perhaps it is the one whose answer got lost, perhaps a colleague's.
static Task<QString> findCompanyWithSlug(ApiClient& api, QString slug)
{
    const QList<CompanyRecord> companies = co_await fetchPlatformCompanies(api);
    const auto company = std::ranges::find(companies, slug, &CompanyRecord::slug);
    if (company == companies.end())
        co_return QString();
    co_return u"Компания с кодом «%1» уже есть в списке: «%2». Если её только что создали вы, закройте это окно и "
              "выдайте ссылку кнопкой «Руководитель»."_s.arg(slug, company->name);
}

CompanyCreationDialog::CompanyCreationDialog(ApiClient& api)
    : InvitingDialog({.title = u"Новая компания"_s, .width = 520, .closesOutside = false}), api_(api),
      name_(new TextField({.label = u"Название"_s})),
      slug_(new TextField({.label = u"Короткий код"_s, .hint = u"Латиница, цифры и дефисы, например baltika"_s})),
      owner_(u"owner"_s)
{
    body()->addWidget(setElementKey(name_, u"company-name-field"_s));
    body()->addWidget(setElementKey(slug_, u"company-slug-field"_s));
    body()->addWidget(new Divider(4));
    body()->addWidget(headingLabel(u"Руководитель"_s));
    owner_.addTo(*body());
    addCancelButton();
    Button* create = addButton({.text = u"Создать"_s, .kind = ButtonKind::filled});
    connect(setElementKey(create, u"submit-company-button"_s), &Button::clicked, this,
        &CompanyCreationDialog::submitCompany);
    enterLeadsOn({name_, slug_, owner_.name, owner_.email, owner_.phone});
    name_->setFocus();
}

void CompanyCreationDialog::submitCompany()
{
    const QString name = name_->text(), slug = slug_->text().trimmed();
    const OwnerDraft owner = owner_.typed();
    if (!showProblems({{name_, validateFieldFilled(name)}, {slug_, validateSlug(slug)},
            {owner_.name, validateFieldFilled(owner.fullName)}, {owner_.email, validateEmail(owner.email)}}))
        submit(api_,
            {.name = slug,
                .send = [=, &api = api_] { return createPlatformCompany(api, name, slug, owner); },
                .findEarlier = [=, &api = api_] { return findCompanyWithSlug(api, slug); }},
            u"Не удалось создать компанию"_s);
}

QString validateSlug(const QString& typed)
{
    static const QRegularExpression code(u"\\A[a-z0-9](?:[a-z0-9-]{0,98}[a-z0-9])?\\z"_s);
    return code.match(typed.trimmed()).hasMatch() ? QString() : u"Укажите код латиницей"_s;
}

Task<std::optional<CompanyCreationResult>> showCompanyCreationDialog(
    QWidget& opener, ApiClient& api, std::function<void()> onLostAnswer)
{
    auto* dialog = new CompanyCreationDialog(api);
    dialog->onLostAnswer = onLostAnswer;
    const auto showLink = [&api](QWidget& window, const CompanyCreationResult& made) {
        showOwnerInvitationLink(window, api, made.company.name, made.invitationToken, made.inviteUrl);
    };
    dialog->onLeftWaiting = [=, &window = *opener.window()](const auto& late) {
        showLate<CompanyCreationResult>(window, late, onLostAnswer, showLink);
    };
    co_return co_await openDialog(opener, dialog);
}
