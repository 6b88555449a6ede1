#pragma once

#include "ui/controls/choice.h"
#include "ui/fields/field_frame.h"

class DropdownPicker;

struct DropdownFieldOptions {
    QString label = {};
    QString spokenLabel = {}; // where none stands above it
    QString hint = {}; // while nothing is chosen
    QString help = {};
    QString icon = {};
    int height = 44;
    bool tellsAgain = false; // also of the choice that it shows already
};

// A form field with a list to choose from.
//
//     field->setChoices({{u""_s, u"Все поставщики"_s}, {u"a"_s, u"Поставщик"_s}});
//     field->setCurrent(filter.supplier);
class DropdownField : public FieldFrame {
    Q_OBJECT

public:
    explicit DropdownField(const DropdownFieldOptions& options = {}, QWidget* parent = nullptr);

    // The fallback is the entry that shows while the current key is none of the list's: "all" or "none".
    void setChoices(const QList<Choice>& choices, const QString& fallback = {});
    void setCurrent(const QString& key);
    QString current() const; // as shown
    void setReadOnly(bool isReadOnly); // the choice can be read but not changed
    void setHint(const QString& hint); // while nothing is chosen
    void setTrailing(QWidget* control); // after the value: a clear button

signals:
    void chosen(const QString& key); // by a person

private:
    void showCurrent();

    DropdownPicker* picker_;
    QStringList keys_;
    QString current_, fallback_;
    bool tellsAgain_;
};
