#pragma once

#include "ui/fields/field_frame.h"

class ElidedLabel;
class GrowingTextEdit;
class IconButton;
class QLineEdit;

struct TextFieldOptions {
    QString label = {};
    QString hint = {}; // inside, while there is no text
    QString help = {}; // below
    QString icon = {};
    QString suffix = {}; // "мм", "₽/м"
    int limit = 0; // characters; 0: any number
    int leastLines = 1; // more than one line: it grows with the text up to mostLines
    int mostLines = 1;
    int height = 44;
    bool isSecret = false; // dots, and an eye that shows the text
    bool hasEye = true; // false: another field's eye serves this one, too
};

// new TextField({.label = u"Телефон"_s, .hint = u"+7"_s, .limit = 30})
class TextField : public FieldFrame {
    Q_OBJECT

public:
    explicit TextField(const TextFieldOptions& options = {}, QWidget* parent = nullptr);

    QString text() const;
    void setText(const QString& text); // an equal text leaves the cursor where it is
    virtual bool holdsTypedText() const; // other than what the program gave it: it would get lost with the field
    void setHint(const QString& hint);
    void setSuffix(const QString& suffix);
    void setReadOnly(bool isReadOnly);
    void setTrailing(QWidget* control); // after the text: a clear button, an "add" button
    void showSecret(bool isShown);
    void selectAll();
    QWidget* editor() const; // the Qt widget that takes the keys

signals:
    void changed(const QString& text); // also when a program sets it
    void edited(const QString& text); // only when a person changes it
    void submitted(); // Enter in a field of one line
    void secretShown(bool isShown); // by its eye

protected:
    QLineEdit* line() const { return line_; }
    static QString tooLongText(int limit);

private:
    void buildLine(const TextFieldOptions& options);
    void buildLines(const TextFieldOptions& options);
    void buildEye();
    bool cutToLimit();
    void tell();

    QLineEdit* line_ = nullptr; // one of the two exists
    GrowingTextEdit* lines_ = nullptr;
    bool isFilling_ = false;
    QString given_; // by the program
    int limit_ = 0; // of a field of one line
    ElidedLabel* suffix_;
    IconButton* eye_ = nullptr;
};
