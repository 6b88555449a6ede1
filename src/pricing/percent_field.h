#pragma once

#include "core/json.h"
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

    void setPercent(std::optional<double> percent)
    {
        percent_ = percent;
        setText(percent ? formatMarkupPercent(*percent) : QString());
    }
    // Nothing: it is empty or holds no number.
    std::optional<double> percent() const
    {
        return holdsTypedText() ? parseNumericText(QStringView(text())) : percent_;
    }

private:
    std::optional<double> percent_;
};
