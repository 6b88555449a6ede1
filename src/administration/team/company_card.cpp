#include "administration/team/company_card.h"

#include "ui/beside_or_below.h"
#include "ui/controls/button.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"

using namespace Qt::StringLiterals;

constexpr int leastWidthWithButtonBeside = 656; // in a page of 720

CompanyCard::CompanyCard()
    : Card({.padding = 16}), name_(new ElidedLabel({}, {.size = 16, .weight = Weight::bold, .lines = 0})),
      invite_(
          new Button({.text = u"Пригласить"_s, .icon = u"person_add"_s, .kind = ButtonKind::filled, .isWide = true}))
{
    auto* layout = new BesideOrBelow(this, {.leastWidth = leastWidthWithButtonBeside});
    layout->addWidget(name_);
    layout->addWidget(setElementKey(invite_, u"invite-member-button"_s));
    connect(invite_, &Button::clicked, this, &CompanyCard::inviteWanted);
}

void CompanyCard::set(const QString& name, bool canInvite)
{
    name_->setText(name);
    invite_->setVisible(canInvite);
}

void CompanyCard::resizeEvent(QResizeEvent* event)
{
    Card::resizeEvent(event);
    invite_->setText(
        contentsRect().width() < leastWidthWithButtonBeside ? u"Пригласить сотрудника"_s : u"Пригласить"_s);
}
