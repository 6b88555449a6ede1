/*
 * Shows one company as a card with its names, the state of its owner's access and a row of
 * buttons. The constructor makes a button for each entry of companyActions, and set() later only
 * shows, hides or marks them busy. A click does no work here: it emits chosen() with the action
 * and leaves the rest to whoever listens.
 */
#include "administration/companies/platform_company_card.h"

#include "administration/people/access_status.h"
#include "ui/beside_or_below.h"
#include "ui/controls/button.h"
#include "ui/controls/copyable_label.h"
#include "ui/element_key.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

CompanyActionLook lookOf(CompanyRowAction action)
{
    switch (action) {
    case CompanyRowAction::showAccess:
        return {.icon = u"people"_s, .text = u"Доступы"_s, .key = u"company-access-button-"_s};
    case CompanyRowAction::inviteOwner:
        return {.icon = u"person_add"_s, .text = u"Руководитель"_s, .key = u"company-owner-button-"_s};
    case CompanyRowAction::enter:
        return {.icon = u"login"_s, .text = u"Сервисный режим"_s, .key = u"company-support-button-"_s};
    }
    return {};
}

// "accepted" and "missing" are worded here because accessStatusOf() doesn't know them and would
// show the bare word. Others pass through, so "pending" becomes "Ждёт активации".
StatusChipOptions ownerStatusOf(const CompanyRecord& company)
{
    if (company.ownerAccessStatus == "accepted"_L1)
        return {.text = u"Назначен"_s, .icon = u"check_circle"_s, .role = &UiColors::main};
    if (company.ownerAccessStatus == "missing"_L1)
        return {.text = u"Не назначен"_s, .icon = u"person_off"_s, .role = &UiColors::attention};
    return accessStatusOf(company.ownerAccessStatus);
}

PlatformCompanyCard::PlatformCompanyCard(const QString& companyId)
    : Card({.padding = 16}), name_(new CopyableLabel({.weight = Weight::bold, .lines = 3})),
      slug_(new CopyableLabel({.size = 12, .color = &UiColors::secondaryText, .lines = 2})),
      ownerStatus_(new StatusChip), ownerEmail_(new CopyableLabel({.size = 12, .color = &UiColors::secondaryText}))
{
    constexpr int leastWidthWithButtonsBeside = 760;
    auto* texts = new QWidget;
    QVBoxLayout* lines = columnIn(texts, 4);
    lines->addWidget(name_);
    lines->addWidget(slug_);
    QHBoxLayout* owner = addRow(lines, 8);
    owner->addWidget(ownerStatus_);
    owner->addWidget(ownerEmail_, 1);
    auto* actions = new QWidget;
    auto* row = new FlowLayout(actions);
    // The order matters: set() pairs buttons_[i] with companyActions[i], so exactly one button has
    // to be appended per entry.
    for (const CompanyRowAction action : companyActions) {
        const CompanyActionLook look = lookOf(action);
        // The id only completes the key: for company 42 the first button is
        // "company-access-button-42".
        auto* button = setElementKey(new Button({.text = look.text, .icon = look.icon}), look.key + companyId);
        connect(button, &Button::clicked, this, [this, action] { emit chosen(action); });
        row->addWidget(button);
        buttons_.append(button);
    }
    auto* layout = new BesideOrBelow(this, {.leastWidth = leastWidthWithButtonsBeside});
    layout->addWidget(texts);
    layout->addWidget(actions);
}

// Overwrites everything the card shows, so it can be called again with a newer record.
void PlatformCompanyCard::set(
    const CompanyRecord& company, const QList<CompanyRowAction>& offered, bool isLookingUpOwner)
{
    name_->setText(company.name);
    slug_->setText(company.slug);
    slug_->setVisible(!company.slug.isEmpty());
    ownerStatus_->set(ownerStatusOf(company));
    ownerEmail_->setText(company.ownerEmailMasked);
    for (qsizetype i = 0; i < buttons_.size(); ++i) {
        buttons_[i]->setVisible(offered.contains(companyActions[i]));
        // Only the owner's button turns busy during the lookup; the others get false, which also
        // clears it once the lookup is over.
        buttons_[i]->setBusy(isLookingUpOwner && companyActions[i] == CompanyRowAction::inviteOwner);
    }
}
