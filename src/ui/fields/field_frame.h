#pragma once

#include <QWidget>

class ElidedLabel;
class FieldBox;
class QHBoxLayout;

struct FieldFrameOptions {
    QString label = {}; // above the box
    QString spokenLabel = {}; // read aloud where no label stands there
    QString help = {}; // below it, until an error takes its place
    QString icon = {}; // before the text
    int height = 44; // of the box: 36 in bars, 44 in forms
};

// What all form fields share: the label, the box that shows focus and errors, and the line below it.
class FieldFrame : public QWidget {
    Q_OBJECT

public:
    explicit FieldFrame(const FieldFrameOptions& options, QWidget* parent = nullptr);

    void setLabel(const QString& label);
    QString label() const;
    void setHelp(const QString& help);
    void setError(const QString& error); // an empty one takes it back
    QString error() const { return error_; }

protected:
    QHBoxLayout* box() const { return content_; } // what stands inside the border
    void setBoxHeight(int least); // for fields that grow
    void refuse(const QString& reason); // what was just typed; until something else is
    void setFixed(bool isFixed); // can be read but not changed
    void setOpen(bool isOpen); // looks focused while its list is open
    void followFocusOf(QWidget* editor); // and gives it the focus when the box is pressed
    void setSpokenValue(const QString& value); // of one that is no text field: it is read aloud after the label

    bool event(QEvent* event) override;
    void changeEvent(QEvent* event) override;

private:
    void showMessage();
    void nameEditor();
    QString spokenLabel() const;

    ElidedLabel* label_;
    FieldBox* box_;
    QHBoxLayout* content_;
    ElidedLabel* message_;
    QString help_, error_, refusal_, spokenLabel_, spokenValue_, spokenFault_;
};
