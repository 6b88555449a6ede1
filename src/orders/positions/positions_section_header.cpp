#include "orders/positions/positions_section_header.h"

#include "ui/controls/button.h"
#include "ui/controls/icon_button.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"
#include "ui/overlays/hint.h"

using namespace Qt::StringLiterals;

PositionsSectionHeader::PositionsSectionHeader(QWidget* parent)
    : QWidget(parent), pricing_(new IconButton({.icon = u"price_change"_s,
                           .hint = u"Ценообразование заказа"_s,
                           .kind = IconButtonKind::outlined,
                           .size = 42})),
      shortAdd_(new IconButton(
          {.icon = u"add"_s, .hint = u"Добавить позицию"_s, .kind = IconButtonKind::filled, .size = 42, .width = 48})),
      glazingBars_(new Button({.text = u"Шпросы"_s, .icon = u"grid_on"_s, .kind = ButtonKind::text})),
      add_(new Button({.text = u"Добавить позицию"_s, .icon = u"add"_s, .kind = ButtonKind::filled}))
{
    auto* row = rowIn(this, 8, {16, 12, 16, 0});
    row->addWidget(headingLabel(u"Позиции заказа"_s), 1);
    for (QWidget* action : std::initializer_list<QWidget*>{pricing_, glazingBars_, shortAdd_, add_})
        row->addWidget(action);
    connect(pricing_, &IconButton::clicked, this, &PositionsSectionHeader::pricingPressed);
    connect(glazingBars_, &Button::clicked, this, &PositionsSectionHeader::glazingBarsPressed);
    connect(add_, &Button::clicked, this, &PositionsSectionHeader::addPressed);
    connect(shortAdd_, &IconButton::clicked, this, &PositionsSectionHeader::addPressed);
}

void PositionsSectionHeader::refresh(bool isWideWindow, bool canEdit, bool canPrice)
{
    isWideWindow_ = isWideWindow;
    add_->setEnabled(canEdit);
    glazingBars_->setEnabled(canEdit || glazingBars_->isBusy());
    shortAdd_->setEnabled(canEdit);
    pricing_->setEnabled(canPrice);
    arrange();
}

void PositionsSectionHeader::showGlazingBarsOpening(bool isOpening)
{
    glazingBars_->setBusy(isOpening);
}

void PositionsSectionHeader::arrange()
{
    constexpr int leastForLabel = 560;
    const bool isShort = !isWideWindow_ && width() < leastForLabel;
    pricing_->setVisible(!isWideWindow_);
    glazingBars_->setVisible(isWideWindow_);
    shortAdd_->setVisible(isShort);
    add_->setVisible(!isShort);
}

void PositionsSectionHeader::resizeEvent(QResizeEvent* event)
{
    QWidget::resizeEvent(event);
    arrange();
}
