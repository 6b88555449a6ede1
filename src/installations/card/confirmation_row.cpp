#include "installations/card/confirmation_row.h"

#include "ui/controls/button.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"

#include <QEvent>

using namespace Qt::StringLiterals;

ConfirmationRow::ConfirmationRow(ConfirmationTexts texts)
    : texts_(std::move(texts)), icon_(new IconView), state_(new ElidedLabel({}, {.weight = Weight::medium})),
      confirm_(new Button({.text = texts_.button, .icon = texts_.buttonIcon, .kind = ButtonKind::outlined}))
{
    auto* state = new QWidget;
    auto* row = rowIn(state, 8);
    row->addWidget(icon_);
    row->addWidget(state_);
    auto* line = new FlowLayout(this, {.gap = 16});
    line->addWidget(state);
    line->addWidget(confirm_);
    connect(confirm_, &Button::clicked, this, &ConfirmationRow::pressed);
    set(false, false);
}

void ConfirmationRow::set(bool isConfirmed, bool mayConfirm)
{
    isConfirmed_ = isConfirmed;
    icon_->setIcon(isConfirmed ? u"check_circle"_s : u"radio_button_unchecked"_s);
    state_->setText(isConfirmed ? texts_.confirmed : texts_.open);
    confirm_->setEnabled(mayConfirm && !isConfirmed);
    showColor();
}

void ConfirmationRow::showColor()
{
    const UiColors& colors = colorsOf(this);
    const QColor color = isConfirmed_ ? legible(QColor(0x38, 0x8E, 0x3C), colors) : colors.secondaryText;
    icon_->setColor(color);
    state_->setColor(color);
}

void ConfirmationRow::changeEvent(QEvent* event)
{
    QWidget::changeEvent(event);
    if (event->type() == QEvent::PaletteChange)
        showColor();
}
