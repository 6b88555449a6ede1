/*
 * Lays a caption of fixed width beside a value and hides the whole row while a set value is empty.
 * LogoInfoRow adds a slot between the two, where setMaker() shows either a logo or initials.
 */
#include "assistant/draft_view/info_row.h"

#include "ui/controls/copyable_label.h"
#include "ui/display/picture_view.h"
#include "ui/element_key.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

InfoRow::InfoRow(const QString& label, QWidget* parent) : QWidget(parent), value_(new CopyableLabel({.lines = 0}))
{
    constexpr int labelWidth = 90;
    auto* row = rowIn(this, 8, {0, 4, 0, 4});
    auto* caption = new ElidedLabel(label, {.color = &UiColors::secondaryText});
    caption->setFixedWidth(labelWidth);
    row->addWidget(caption, 0, Qt::AlignTop);
    row->addWidget(value_, 1);
}

void InfoRow::setValue(const QString& value)
{
    value_->setText(value);
    setVisible(!value.isEmpty());
}

LogoInfoRow::LogoInfoRow(const QString& label, QWidget* parent)
    : InfoRow(label, parent), logo_(new Wordmark), initials_(new PictureView({.size = {24, 24}, .radius = 12}))
{
    constexpr int slotWidth = 58;
    setElementKey(initials_, u"ai-workspace-logo-fallback-"_s + label);
    auto* slot = new QWidget;
    // The fixed width keeps the values of several rows aligned, whatever the slot holds.
    slot->setFixedWidth(slotWidth);
    auto* places = rowIn(slot, 0);
    places->addWidget(logo_);
    places->addWidget(initials_);
    places->addStretch();
    // The layout is the row set up by the base constructor; index 1 lies between caption and
    // value.
    static_cast<QHBoxLayout*>(layout())->insertWidget(1, slot);
}

void LogoInfoRow::setMaker(std::optional<Brand> logo, const QString& initials)
{
    logo_->setBrand(logo);
    logo_->setVisible(logo.has_value());
    initials_->setInitials(initials);
    // Exactly one of the two is shown, though the initials are stored either way.
    initials_->setVisible(!logo);
}
