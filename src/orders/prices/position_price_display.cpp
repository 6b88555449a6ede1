#include "orders/prices/position_price_display.h"

#include "ui/controls/icon_button.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/element_key.h"
#include "ui/overlays/hint.h"

#include <QGridLayout>

using namespace Qt::StringLiterals;

namespace {

const QColor staleColor(0xf5, 0x7c, 0x00);

void setTone(ElidedLabel& label, PriceTone tone)
{
    if (tone == PriceTone::stale)
        label.setColor(staleColor);
    else
        label.setColor(tone == PriceTone::alert ? &UiColors::error
                : tone == PriceTone::muted      ? &UiColors::secondaryText
                                                : &UiColors::text);
}

void setStruckOut(ElidedLabel& label, bool isStruckOut)
{
    QFont font = label.font();
    font.setStrikeOut(isStruckOut);
    label.setFont(font);
}

IconButton* smallButton(const QString& icon, const QString& hint)
{
    return new IconButton({.icon = icon, .hint = hint, .size = 28, .iconSize = 16});
}

} // namespace

PositionPriceDisplay::PositionPriceDisplay(Qt::Alignment side, QWidget* parent)
    : QWidget(parent), text_(new ElidedLabel), detail_(new ElidedLabel),
      composition_(smallButton(u"help_outline"_s, u"Показать состав цены"_s)),
      issue_(smallButton(u"error_outline"_s, {})), stale_(new IconView(u"update"_s, 16)), side_(side)
{
    detail_->setLook({.size = 11, .lines = 3, .alignment = side});
    stale_->setColor(staleColor);
    // Two columns, so that prices stand one below the other whatever signs they carry.
    auto* grid = new QGridLayout(this);
    grid->setContentsMargins({});
    grid->setHorizontalSpacing(4);
    grid->setVerticalSpacing(2);
    grid->setColumnStretch(side & Qt::AlignRight ? 0 : 2, 1);
    QSizePolicy room = composition_->sizePolicy();
    room.setRetainSizeWhenHidden(true);
    composition_->setSizePolicy(room);
    grid->addWidget(text_, 0, 0);
    grid->addWidget(composition_, 0, 1);
    grid->addWidget(detail_, 1, 0);
    grid->addWidget(issue_, 1, 1, Qt::AlignTop);
    grid->addWidget(stale_, 1, 1, Qt::AlignTop | Qt::AlignHCenter);
    setElementKey(composition_, u"position-price-composition"_s);
    connect(composition_, &IconButton::clicked, this, &PositionPriceDisplay::compositionWanted);
    connect(issue_, &IconButton::clicked, this, &PositionPriceDisplay::issueWanted);
}

QString PositionPriceDisplay::text() const
{
    return detail_->isHidden() ? text_->text() : text_->text() + u", "_s + detail_->text();
}

void PositionPriceDisplay::show(const PositionPrice& price)
{
    const PositionPriceLook look = lookOf(price);
    const bool isLoud = look.hasPrice || look.tone != PriceTone::muted;
    text_->setLook({.size = look.hasPrice && price.quantity == 1 ? 14 : 12,
        .weight = isLoud ? Weight::medium : Weight::normal,
        .lines = 2,
        .alignment = side_});
    setTone(*text_, look.tone);
    text_->setText(look.text);

    setTone(*detail_, look.detailTone);
    setStruckOut(*detail_, look.isDetailStruckOut);
    detail_->setText(look.detail);
    detail_->setVisible(!look.detail.isEmpty());

    composition_->setVisible(look.hasPrice);
    issue_->setVisible(!look.issueHint.isEmpty());
    issue_->setHint(look.issueHint);
    stale_->setVisible(!look.staleHint.isEmpty());
    setHint(stale_, look.staleHint);
    setHint(this, look.hint);
}

void PositionPriceDisplay::setCompositionHint(const QString& hint)
{
    composition_->setHint(hint);
}

void PositionPriceDisplay::showNote(const QString& text, const QColor& color)
{
    text_->setLook({.size = 12, .weight = Weight::medium, .color = &UiColors::error, .lines = 2, .alignment = side_});
    text_->setColor(color);
    text_->setText(text);
    for (QWidget* other : std::initializer_list<QWidget*>{detail_, composition_, issue_, stale_})
        other->hide();
    setHint(this, {});
}
