#pragma once

#include "pricing/markup_rules.h"
#include "ui/fields/number_field.h"

// Shows a markup with two decimals at most, and answers it exactly until somebody writes over it.
class PercentField : public NumberField {
    Q_OBJECT

public:
    explicit PercentField(const QString& label = {}, int height = 44)
        : NumberField(Digits::withSignAndDecimals, {.label = label, .suffix = QStringLiteral("%"), .height = height})
    {
    }

    void setPercent(double percent)
    {
        percent_ = percent;
        setText(formatMarkupPercent(percent));
    }
    double percent() const { return holdsTypedText() ? parseDecimalInput(text()) : percent_; }

private:
    double percent_ = 0;
};
