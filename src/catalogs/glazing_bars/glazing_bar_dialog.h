#pragma once

#include "catalogs/glazing_bars/glazing_bar_form.h"
#include "ui/dialogs/sending_dialog.h"

class ElidedLabel;
class NumberField;
class SegmentedChoice;
class SwitchRow;
class TextField;

// One glazing bar. It stays open, with all that was typed, until `send` has brought it to the server; what that throws
// stands above the buttons.
class GlazingBarDialog : public SendingDialog<QJsonObject> {
    Q_OBJECT

public:
    using Send = std::function<Task<>(QJsonObject record)>;

    GlazingBarDialog(const QJsonObject& bar, Send send); // an empty one: a new bar

    bool hasUnsavedWork() const override { return typed() != opened_; }

private:
    void build();
    void fill(const GlazingBarForm& form);
    void showKind();
    GlazingBarForm typed() const;
    Task<> submitGlazingBarDialog();
    Task<bool> isSent(QJsonObject record);

    Send send_;
    const GlazingBarForm opened_;
    QString problem_;
    SegmentedChoice* kind_;
    ElidedLabel* kindHint_;
    TextField *article_, *name_, *color_;
    NumberField *width_, *edgeToAxis_, *axisSpacing_, *cavityFrom_, *cavityTo_;
    QWidget* cavity_;
    SwitchRow* isActive_;
};
