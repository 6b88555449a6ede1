#pragma once

#include "ui/fields/text_field.h"

enum class Digits { only, withSign, withDecimals, withSignAndDecimals };

// Keeps the text as it was typed, comma or point; whoever asked for the number reads it.
//
//     new NumberField(Digits::withDecimals, {.label = u"Цена"_s, .suffix = u"₽/м"_s})
class NumberField : public TextField {
    Q_OBJECT

public:
    explicit NumberField(Digits digits, const TextFieldOptions& options = {}, QWidget* parent = nullptr);

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    bool isUntouched_ = false; // since it has the focus
};
