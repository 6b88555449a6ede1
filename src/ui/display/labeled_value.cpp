#include "ui/display/labeled_value.h"

#include "ui/display/elided_label.h"
#include "ui/layouts.h"

LabeledValue::LabeledValue(const QString& caption, const QString& value, QWidget* parent)
    : LabeledValue(caption, new ElidedLabel(value))
{
    setParent(parent);
}

LabeledValue::LabeledValue(const QString& caption, ElidedLabel* value) : value_(value)
{
    value_->setLook({.weight = Weight::medium});
    auto* column = columnIn(this, 2);
    column->addWidget(new ElidedLabel(caption, {.size = 11, .color = &UiColors::secondaryText}));
    column->addWidget(value_);
}

void LabeledValue::setValue(const QString& value)
{
    value_->setText(value);
}

void LabeledValue::setLines(int most)
{
    TextLook look = value_->look();
    look.lines = most;
    value_->setLook(look);
}

void LabeledValue::setColor(QColor UiColors::*color)
{
    value_->setColor(color);
}
