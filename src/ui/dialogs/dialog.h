#pragma once

#include "core/answer.h"
#include "core/task.h"
#include "ui/controls/button.h"

#include <QPointer>
#include <QTimer>
#include <QWidget>

class ElidedLabel;
class IconButton;
class QHBoxLayout;
class QScrollArea;
class QVBoxLayout;

struct DialogOptions {
    QString title = {};
    QString subtitle = {}; // muted, below the title
    QString icon = {}; // before the title
    int width = 480; // 360 to 760; large ones up to 1320. The window's edges stay free
    int gap = 12; // between the rows of the body
    int sheetShare = 94; // per cent of the window that a sheet from below may take
    bool isTall = false; // takes all the height there is, whatever its content
    int mostHeight = 0; // 0: the whole window
    int bodyShare = 0; // per cent of the window's height that the body may take before it scrolls; 0: what there is
    int windowShare = 0; // per cent of the window's width and height, more of a small one; in place of all sizes above
    bool closesOutside = true; // by a click beside it
    bool hasCross = true;
    bool asksAtCross = false; // as Escape does: too much is lost by one click
};

// A dialog inside the window: title, a body that scrolls, buttons at the lower right. Escape, the cross and a click
// outside answer nothing; Escape asks first when something typed would get lost, and a click outside does nothing then.
// Make a `DialogOf<Answer>`, fill it, and open it.
class Dialog : public QWidget {
    Q_OBJECT

public:
    explicit Dialog(DialogOptions options);

    const DialogOptions& options() const { return options_; }
    void setTitle(const QString& title);
    void setSubtitle(const QString& subtitle);
    QHBoxLayout* header() const { return header_; } // more controls, between the title and the cross
    QVBoxLayout* body() const { return body_; }
    void setContent(QWidget* content); // in place of the body, when it scrolls by itself

    // The main button comes last, filled; Enter presses it.
    Button* addButton(ButtonOptions options);
    void setMainButton(Button* button); // of two that take each other's place
    Button* addCancelButton(const QString& text = QStringLiteral("Отмена"));
    void addBesideButtons(QWidget* control); // at the lower left
    void setFooter(QWidget* buttons); // in place of the row of buttons, where they stand in another way
    void setError(const QString& text); // above the buttons, until the next one or an empty one

    // Blocks the fields, the buttons and every way to close; the main button shows that work is under way. When the
    // work takes long, the cross and Escape work again: nobody is held by a server that does not answer.
    void setBusy(bool isBusy);
    bool isBusy() const { return isBusy_; }
    // A part of it works by itself: only the buttons and the ways to close wait.
    void setHeld(bool isHeld);
    bool mayClose() const { return !(isBusy_ || isHeld_) || isWorkLong_; }
    std::chrono::milliseconds patience{8000}; // with work under way

    // Whether closing it loses something: text that somebody typed, and what a dialog of its own adds to that.
    virtual bool hasUnsavedWork() const;
    // Work under way that carries all of that: who waits no longer for it is not asked.
    virtual bool isAllBeingSaved() const { return isBusy_; }
    virtual Task<> leave(); // what may happen by accident, as Escape does: asks before unsaved work is lost
    virtual void cancel(); // the cross and "Отмена": these are decisions

    int heightFor(int width, int mostBody = QWIDGETSIZE_MAX) const; // with its whole content in sight, or this much

signals:
    void heightChanged();

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    void buildHeader();
    void buildBody();
    void buildFooter();
    void refreshWaysOut();
    void openWaysOut();

    DialogOptions options_;
    QVBoxLayout* column_;
    QWidget* head_ = nullptr;
    ElidedLabel *title_ = nullptr, *subtitle_ = nullptr;
    QHBoxLayout* header_ = nullptr;
    IconButton* cross_ = nullptr;
    QScrollArea* area_ = nullptr; // scrolls the body
    QVBoxLayout* body_ = nullptr;
    ElidedLabel* error_ = nullptr;
    QWidget* foot_ = nullptr;
    QHBoxLayout* footer_ = nullptr;
    QPointer<Button> mainButton_;
    QPointer<QWidget> focusBeforeBusy_;
    QPointer<QWidget> pressed_, focusWhileHeld_; // the button that began what holds the dialog
    bool isBusy_ = false;
    bool isHeld_ = false;
    bool isWorkLong_ = false;
    QTimer longWork_;
};

// How a dialog stands in the window.
enum class DialogShape { centred, leftSheet, rightSheet, bottomSheet, wholeWindow };

void showDialog(QWidget& opener, Dialog* dialog, DialogShape shape = DialogShape::centred);

// A dialog that answers a value.
template <typename Value> class DialogOf : public Dialog {
public:
    using Dialog::Dialog;
    void closeWith(Value value);
    QFuture<std::optional<Value>> answer() const { return answer_.future(); }

private:
    Answer<Value> answer_;
};

// Shows the dialog, which then belongs to the window and goes with its opener: pass the screen, never a row or button
// that a refresh replaces. The answer is nothing when the dialog is closed in any other way than by its buttons.
//
//     auto* dialog = new ClientDialog(client); // a DialogOf<ClientDraft>
//     const auto draft = co_await openDialog(*this, dialog);
//     if (!draft) co_return;
template <typename Value>
QFuture<std::optional<Value>> openDialog(
    QWidget& opener, DialogOf<Value>* dialog, DialogShape shape = DialogShape::centred)
{
    const auto answer = dialog->answer();
    showDialog(opener, dialog, shape);
    return answer;
}

// Close the dialog that a widget stands in.
void closeDialog(QWidget* inside); // answers nothing
void closeDialogWithTrue(QWidget* inside); // a DialogOf<bool>
void closeDialogWithFalse(QWidget* inside);
void closeDialogWithText(QWidget* inside, const QString& text); // a DialogOf<QString>

template <typename Value> void DialogOf<Value>::closeWith(Value value)
{
    answer_.give(std::move(value));
    closeDialog(this);
}
