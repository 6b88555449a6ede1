#pragma once

#include "catalogs/glazing_bars/glazing_bar_form.h"
#include "ui/dialogs/record_dialog.h"

class ElidedLabel;
class NumberField;
class SegmentedChoice;
class SwitchRow;

class GlazingBarDialog : public RecordDialog {
    Q_OBJECT

public:
    GlazingBarDialog(const QJsonObject& bar, Send send); // an empty one: a new bar

    bool hasUnsavedWork() const override { return typed() != opened_; }

private:
    void build();
    void fill(const GlazingBarForm& form);
    void showKind();
    GlazingBarForm typed() const;
    void submitGlazingBarDialog();

    const GlazingBarForm opened_;
    SegmentedChoice* kind_;
    ElidedLabel* kindHint_;
    TextField *article_, *name_, *color_;
    NumberField *width_, *edgeToAxis_, *axisSpacing_, *cavityFrom_, *cavityTo_;
    QWidget* cavity_;
    SwitchRow* isActive_;
};
