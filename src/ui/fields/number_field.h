#pragma once

#include "ui/fields/text_field.h"

enum class Digits { only, withSign, withDecimals, withSignAndDecimals };

// Keeps the text as it was typed, comma or point; whoever asked for the number reads it. A key left out between two
// digits would make another number of them, so a comma stays in a field for whole numbers, too, and "3-4" in every one:
// the form objects with `problem()`.
//
//     new NumberField(Digits::withDecimals, {.label = u"Цена"_s, .suffix = u"₽/м"_s})
class NumberField : public TextField {
    Q_OBJECT

public:
    explicit NumberField(Digits digits, const TextFieldOptions& options = {}, QWidget* parent = nullptr);

    QString problem() const; // why what stands there is no such number; nothing for an empty field

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    bool takeKey(const QKeyEvent& key);

    Digits digits_;
    bool isUntouched_ = true; // since somebody came to it
    QPointF pressedAt_;
    bool isRefused_ = false; // what was typed last; the old number still stands there
};
