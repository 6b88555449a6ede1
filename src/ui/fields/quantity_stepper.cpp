#include "ui/fields/quantity_stepper.h"

#include "ui/controls/icon_button.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"
#include "ui/platform/announce.h"

#include <QApplication>
#include <QKeyEvent>

using namespace Qt::StringLiterals;

static IconButton* stepButton(StepperLook look, const QString& icon, const QString& name)
{
    const bool isCard = look == StepperLook::card;
    auto* button = new IconButton({.icon = isCard ? icon + u"_circle_outline"_s : icon,
        .hint = {},
        .size = isCard ? 32 : 28,
        .iconSize = isCard ? 18 : 16});
    button->setAccessibleName(name);
    button->setFocusPolicy(Qt::TabFocus); // a click leaves it to the stepper
    return button;
}

QuantityStepper::QuantityStepper(StepperLook look, QWidget* parent)
    : QWidget(parent), minus_(stepButton(look, u"remove"_s, u"Уменьшить количество"_s)),
      plus_(stepButton(look, u"add"_s, u"Увеличить количество"_s)), look_(look)
{
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    setFocusPolicy(Qt::ClickFocus);
    auto* row = rowIn(this, 0);
    row->addWidget(minus_);
    if (look == StepperLook::card) {
        auto* texts = addColumn(row, 0);
        number_ = new ElidedLabel({}, {.size = 15, .weight = Weight::bold, .alignment = Qt::AlignHCenter});
        texts->addWidget(number_);
        texts->addWidget(
            new ElidedLabel(u"шт"_s, {.size = 11, .color = &UiColors::secondaryText, .alignment = Qt::AlignHCenter}));
        number_->setFixedWidth(28);
    } else {
        number_ = new ElidedLabel({}, {.size = 13, .weight = Weight::medium, .alignment = Qt::AlignHCenter});
        number_->setFixedWidth(40);
        row->addWidget(number_);
    }
    row->addWidget(plus_);
    connect(minus_, &IconButton::clicked, this, [this] { emit wanted(quantity_ - 1); });
    connect(plus_, &IconButton::clicked, this, [this] { emit wanted(quantity_ + 1); });
    set(least);
}

void QuantityStepper::setHints(const QString& less, const QString& more)
{
    minus_->setHint(less);
    plus_->setHint(more);
}

void QuantityStepper::setSubject(const QString& subject)
{
    subject_ = subject;
    for (IconButton* button : {minus_, plus_})
        button->setAccessibleDescription(subject);
}

void QuantityStepper::set(int quantity, bool isReadOnly)
{
    if (std::exchange(quantity_, quantity) != quantity && (hasFocus() || isAncestorOf(QApplication::focusWidget())))
        announce((subject_.isEmpty() ? QString() : subject_ + u": "_s) + u"%1 шт"_s.arg(quantity), this);
    number_->setText(look_ == StepperLook::card ? QString::number(quantity) : u"%1 шт"_s.arg(quantity));
    minus_->setEnabled(!isReadOnly && quantity > least);
    plus_->setEnabled(!isReadOnly && quantity < most);
}

// A blank that is typed after a click would be one more, or press the row around.
void QuantityStepper::keyPressEvent(QKeyEvent* event)
{
    event->setAccepted(
        event->key() == Qt::Key_Space || event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter);
}
