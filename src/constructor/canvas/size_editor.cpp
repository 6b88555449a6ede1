/*
 * A number field over the canvas for typing a size, either as a small box on the dimension or as a
 * bar with buttons at the bottom of the visible part. The shared base turns keys and the loss of
 * focus into signals and leaves it to the owner to take or refuse the size, to set the error and
 * to hide the editor. A subclass has to pass its field to `setField` before the editor is opened.
 */
#include "constructor/canvas/size_editor.h"

#include "ui/controls/button.h"
#include "ui/fields/number_field.h"
#include "ui/layouts.h"
#include "ui/theme/colors.h"
#include "ui/theme/painting.h"

#include <QApplication>
#include <QFocusEvent>
#include <QKeyEvent>
#include <QLineEdit>
#include <QPainter>

#include <algorithm>

using namespace Qt::StringLiterals;

static constexpr int sizeBoxWidth = 110, sizeBoxWidthWithError = 200, sizeBarInset = 12, sizeBoxInset = 4;

InlineSizeEditor::InlineSizeEditor(QWidget* canvas) : QWidget(canvas)
{
    setCursor(Qt::ArrowCursor);
    // Hidden explicitly, so that it does not appear together with the canvas and the owner can
    // tell by `isHidden` that it has to be opened.
    hide();
}

void InlineSizeEditor::setField(NumberField* field)
{
    field_ = field;
    field->editor()->installEventFilter(this);
    // Setting the focus on the editor thereby reaches the text field.
    setFocusProxy(field->editor());
    connect(field, &TextField::submitted, this, &InlineSizeEditor::submitted);
    connect(field, &TextField::edited, this, [this](const QString& text) {
        // Cleared before the signal, so that an error set by a listener stays.
        setError({});
        emit typed(text);
    });
}

void InlineSizeEditor::open(int shownMm)
{
    field_->setText(QString::number(shownMm));
    setError({});
    show();
    raise();
    field_->editor()->setFocus(Qt::OtherFocusReason);
    if (selectsText())
        field_->selectAll();
}

void InlineSizeEditor::setError(const QString& error)
{
    // The owner repeats the same error on each refresh. Selecting the text every time would
    // disturb the member's cursor.
    if (error == field_->error())
        return;
    field_->setError(error);
    if (!error.isEmpty())
        field_->selectAll();
}

bool InlineSizeEditor::eventFilter(QObject* watched, QEvent* event)
{
    if (event->type() == QEvent::FocusOut) {
        const Qt::FocusReason reason = static_cast<QFocusEvent*>(event)->reason();
        const QWidget* next = QApplication::focusWidget();
        // A click on another widget or a Tab counts as leaving. A click on the canvas does not,
        // since the canvas gets that press itself, nor does a move to a button inside of the
        // editor.
        const bool isLeft = reason == Qt::MouseFocusReason
            ? next != parentWidget()
            : reason == Qt::TabFocusReason || reason == Qt::BacktabFocusReason;
        if (isLeft && !isAncestorOf(next))
            emit submitted(); // not when the window loses it: who comes back goes on typing
    }
    // Qt asks with `ShortcutOverride` first. Accepting it makes Escape arrive as a key press
    // instead of setting off a shortcut, and the signal is sent only for that press.
    const bool isKey = event->type() == QEvent::KeyPress || event->type() == QEvent::ShortcutOverride;
    if (isKey && static_cast<QKeyEvent*>(event)->key() == Qt::Key_Escape) {
        event->accept(); // before the canvas, and before a notice that lies about
        if (event->type() == QEvent::KeyPress)
            emit cancelled();
        return true;
    }
    // With buttons, Tab walks among them. Without, it is consumed here, so Qt does not move the
    // focus as well and cause a second submission.
    if (event->type() == QEvent::KeyPress && !hasButtons()) {
        const int key = static_cast<QKeyEvent*>(event)->key();
        if (key == Qt::Key_Tab || key == Qt::Key_Backtab) {
            emit submittedWithTab(key == Qt::Key_Backtab);
            return true;
        }
    }
    return QWidget::eventFilter(watched, event);
}

// Neither is for the canvas behind: Enter would open a menu there.
void InlineSizeEditor::mousePressEvent(QMouseEvent* /*event*/) { }
void InlineSizeEditor::keyPressEvent(QKeyEvent* /*event*/) { }

void InlineSizeEditor::paintEvent(QPaintEvent* /*event*/)
{
    QPainter painter(this);
    drawBox(painter, rect(), 8, colorsOf(this).surface, colorsOf(this).outline);
}

InlineSizeEditorBox::InlineSizeEditorBox(QWidget* canvas) : InlineSizeEditor(canvas)
{
    auto* field = new NumberField(Digits::only, {.suffix = u"мм"_s, .limit = 5, .height = 32});
    auto* editor = static_cast<QLineEdit*>(field->editor());
    editor->setAlignment(Qt::AlignCenter);
    editor->setAccessibleName(u"Размер"_s);
    QFont bold = editor->font();
    bold.setWeight(QFont::Bold);
    editor->setFont(bold);
    columnIn(this, 0, {3, 3, 3, 3})->addWidget(field);
    setField(field);
}

void InlineSizeEditorBox::placeAt(QPoint size, const QRect& visible)
{
    size_ = size;
    visible_ = visible;
    place();
}

bool InlineSizeEditorBox::event(QEvent* event)
{
    const bool isTaken = InlineSizeEditor::event(event);
    if (event->type() == QEvent::LayoutRequest) // a refusal came or went: only now its height is known
        place();
    return isTaken;
}

void InlineSizeEditorBox::place()
{
    // The width comes first, because the height of a wrapped error depends on it.
    setFixedWidth(field_->error().isEmpty() ? sizeBoxWidth : sizeBoxWidthWithError);
    resize(width(), hasHeightForWidth() ? heightForWidth(width()) : sizeHint().height());
    // The lower bound wins when the room is too small for the box, a case that `std::clamp` does
    // not allow: wanted 20, least 4, most -30 gives 4.
    const auto within = [](int wanted, int least, int most) { return std::max(std::min(wanted, most), least); };
    move(within(size_.x() - width() / 2, visible_.left() + sizeBoxInset, visible_.right() - width() - sizeBoxInset),
        within(size_.y() - 19, visible_.top() + sizeBoxInset, visible_.bottom() - height() - sizeBoxInset));
}

InlineSizeEditorBar::InlineSizeEditorBar(QWidget* canvas) : InlineSizeEditor(canvas)
{
    auto* row = rowIn(this, 8, {12, 8, 12, 8});
    auto* field = new NumberField(Digits::only, {.label = u"Размер"_s, .suffix = u"мм"_s, .limit = 5, .height = 36});
    auto* cancel = new Button({.text = u"Отмена"_s, .icon = u"close"_s, .kind = ButtonKind::outlined});
    auto* done = new Button({.text = u"Готово"_s, .kind = ButtonKind::filled});
    row->addWidget(field, 1);
    row->addWidget(cancel, 0, Qt::AlignBottom);
    row->addWidget(done, 0, Qt::AlignBottom);
    setField(field);
    connect(cancel, &QAbstractButton::clicked, this, &InlineSizeEditor::cancelled);
    connect(done, &QAbstractButton::clicked, this, &InlineSizeEditor::submitted);
}

void InlineSizeEditorBar::placeAt(QPoint /*size*/, const QRect& visible)
{
    const int height = sizeHint().height();
    // `bottom()` is the last row inside, hence the 1. With 600 visible rows and a bar of 60, it
    // starts at 528 and leaves 12 rows free below.
    setGeometry(visible.left() + sizeBarInset, visible.bottom() + 1 - sizeBarInset - height,
        visible.width() - 2 * sizeBarInset, height);
}
