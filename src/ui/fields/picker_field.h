#pragma once

#include "ui/fields/field_frame.h"

class IconButton;

struct PickerFieldOptions {
    QString label = {};
    QString icon = {};
    QString help = {};
    QString clearHint = QStringLiteral("Очистить");
    int height = 44;
};

// Looks like an input but opens a picker: a date, an order, a time. It shows what was picked.
class PickerField : public FieldFrame {
    Q_OBJECT

public:
    explicit PickerField(const PickerFieldOptions& options = {}, QWidget* parent = nullptr);

    void setValue(const QString& text, bool isMissing = false); // muted while there is none: "Не назначено"
    void setClearable(bool isClearable); // a cross in place of the arrow
    void setReadOnly(bool isReadOnly); // the value can be read but not changed

signals:
    void pressed();
    void cleared();

private:
    void refresh();

    class Face;
    Face* face_;
    IconButton* clear_;
    bool isClearable_ = false;
};
