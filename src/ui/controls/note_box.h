#pragma once

#include <QWidget>

class Button;
class ElidedLabel;
class IconView;
class QBoxLayout;

enum class NoteTone { neutral, attention, error, success };

struct NoteBoxOptions {
    QString text;
    QString title = {}; // bold, above the text
    QString icon = {}; // that of the tone when it is left out
    NoteTone tone = NoteTone::neutral;
    QString buttonText = {};
    bool isButtonBelow = false; // for narrow places
};

// What a colleague has saved while the person was typing, and the next save would replace.
NoteBoxOptions savedByColleague(const QString& what);

// Something that the person should know before going on, in a tinted box.
class NoteBox : public QWidget {
    Q_OBJECT

public:
    explicit NoteBox(const NoteBoxOptions& options = {}, QWidget* parent = nullptr);

    void set(const NoteBoxOptions& options);
    Button* button() const { return button_; }

signals:
    void pressed(); // its button

protected:
    void paintEvent(QPaintEvent* event) override;
    void showEvent(QShowEvent* event) override;

private:
    void sayFailure(); // when it comes into sight

    NoteTone tone_ = NoteTone::neutral;
    IconView* icon_;
    ElidedLabel *title_, *text_;
    QBoxLayout* content_; // the texts and the button
    Button* button_;
};
