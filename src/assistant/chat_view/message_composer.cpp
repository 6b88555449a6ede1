/*
 * Holds the message field and the buttons around it, and turns typing, speech and key presses into
 * signals; it sends nothing to the assistant itself. The owner passes the whole state to
 * refresh(), which sets the text and decides what is enabled. Typing goes back out through
 * typed(), so the owner must keep that text and return it with the next refresh(), or the field is
 * overwritten. Enter and the send button share send(), while dictated text takes its own way.
 */
#include "assistant/chat_view/message_composer.h"

#include "assistant/voice/voice_input_button.h"
#include "ui/controls/button.h"
#include "ui/controls/icon_button.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/element_key.h"
#include "ui/fields/growing_text_edit.h"
#include "ui/focus/second_press.h"
#include "ui/layouts.h"
#include "ui/theme/painting.h"

#include <QKeyEvent>
#include <QPainter>

using namespace Qt::StringLiterals;

namespace {

constexpr int longestMessage = 2000;
constexpr int buttonSize = 40;

// The box around the field; a press anywhere in it leads into the text.
class InputBox : public QWidget {
public:
    explicit InputBox(GrowingTextEdit* input) : input_(input)
    {
        // Focus given to the box lands in the field.
        setFocusProxy(input);
        setCursor(Qt::IBeamCursor);
        auto* row = rowIn(this, 0, {14, 10, 14, 10});
        row->addWidget(input);
        input->setFixedHeight(input->wantedHeight());
        // The field only reports the height it wants; the box has to apply it, here at the start
        // and then on every change.
        connect(input, &GrowingTextEdit::heightWanted, input, [input](int height) { input->setFixedHeight(height); });
        // The frame depends on the focus of the field, which is another widget, so its focus
        // events are watched to repaint the box. This filter is installed after the composer's and
        // Qt runs it first; it passes events on, so the composer still gets its keys.
        input->installEventFilter(this);
    }

protected:
    bool eventFilter(QObject* watched, QEvent* event) override
    {
        if (event->type() == QEvent::FocusIn || event->type() == QEvent::FocusOut)
            update();
        return QWidget::eventFilter(watched, event);
    }
    void mousePressEvent(QMouseEvent* /*event*/) override { input_->setFocus(Qt::MouseFocusReason); }
    void paintEvent(QPaintEvent* /*event*/) override
    {
        const UiColors& colors = colorsOf(this);
        QPainter painter(this);
        const bool isChosen = input_->hasFocus();
        drawBox(painter, rect(), 20, colors.field, isChosen ? colors.main : colors.fieldOutline, isChosen ? 2 : 1);
    }

private:
    GrowingTextEdit* input_;
};

} // namespace

MessageComposer::MessageComposer(SpeechToTextProvider& speech, QWidget* parent)
    : QWidget(parent), voice_(new VoiceInputButton(speech))
{
    auto* column = columnIn(this, 5, {12, 10, 12, 12});
    productBar_ = new QWidget;
    auto* bar = rowIn(productBar_, 8);
    bar->addWidget(new IconView(u"edit_note"_s, 20, &UiColors::main));
    bar->addWidget(new ElidedLabel(u"Черновик"_s, {.weight = Weight::medium}), 1);
    auto* leave = new Button({.text = u"Вернуться в чат"_s, .kind = ButtonKind::text, .height = 48});
    bar->addWidget(setElementKey(leave, u"ai-exit-product-draft"_s));
    column->addWidget(productBar_);

    auto* row = addRow(column, 6);
    input_ = new GrowingTextEdit(1, 5, longestMessage);
    setElementKey(input_, u"ai-chat-input"_s);
    input_->setAccessibleName(u"Сообщение"_s);
    input_->installEventFilter(this);
    row->addWidget(new InputBox(input_), 1);
    product_ = new IconButton({.icon = u"window"_s,
        .hint = u"Описать новое изделие"_s,
        .kind = IconButtonKind::tonal,
        .size = buttonSize,
        .isRound = true});
    row->addWidget(setElementKey(product_, u"ai-start-product-draft"_s), 0, Qt::AlignBottom);
    row->addWidget(voice_, 0, Qt::AlignBottom);
    send_ = new IconButton({.icon = u"arrow_upward"_s,
        .hint = u"Отправить"_s,
        .kind = IconButtonKind::filled,
        .size = buttonSize,
        .isRound = true});
    row->addWidget(setElementKey(send_, u"ai-chat-send"_s), 0, Qt::AlignBottom);

    ignoreSecondPress(leave); // it would close the next draft, too
    ignoreSecondPress(product_);
    connect(leave, &Button::clicked, this, &MessageComposer::chatWanted);
    connect(product_, &IconButton::clicked, this, &MessageComposer::newProductWanted);
    connect(voice_, &VoiceInputButton::said, this, &MessageComposer::sendSpoken);
    connect(send_, &IconButton::clicked, this, &MessageComposer::send);
    // Fires for typing and also when refresh() sets the text.
    connect(input_, &QPlainTextEdit::textChanged, this, [this] {
        refreshSending();
        emit typed(input_->toPlainText());
    });
}

void MessageComposer::refresh(const ComposerState& state)
{
    // Stored first: setPlainText() below emits textChanged, and refreshSending() then reads
    // state_.
    state_ = state;
    // Only a real difference is written. Setting the same text again would throw the cursor to the
    // end and clear the undo history at each refresh while the member types.
    if (input_->toPlainText() != state.text) {
        input_->setPlainText(state.text);
        input_->moveCursor(QTextCursor::End);
    }
    input_->setHintText(
        state.isProductMode ? u"Уточните параметры текущего изделия…"_s : u"Спросите о доступных данных Rivton…"_s);
    input_->setMostLines(state.isCompact ? 3 : 5);
    // The field stays open while the assistant is busy, so the next message can be written
    // meanwhile; only sending waits.
    input_->setEnabled(state.canChat);
    productBar_->setVisible(state.isProductMode);
    productBar_->setEnabled(state.canChat);
    product_->setHint(
        state.isProductMode ? u"Начать другое изделие или сменить производство"_s : u"Описать новое изделие"_s);
    // Being busy blocks this button in the ordinary chat, but not in product mode, where another
    // draft may be started during the work.
    product_->setEnabled(state.canChat && (!state.isBusy || state.isProductMode));
    voice_->setEnabled(state.canChat && !state.isBusy);
    // Needed even when the text is unchanged, since canChat or isBusy may have changed.
    refreshSending();
}

void MessageComposer::refreshSending()
{
    send_->setEnabled(state_.canChat && !state_.isBusy && !input_->toPlainText().trimmed().isEmpty());
}

void MessageComposer::focusInput()
{
    input_->setFocus(Qt::OtherFocusReason);
}

void MessageComposer::typeText(const QString& text)
{
    // Characters that arrive while chatting is not allowed are dropped.
    if (!input_->isEnabled())
        return;
    focusInput();
    input_->insertPlainText(text);
}

void MessageComposer::send()
{
    // Enter gets here without a click, so the button's state is the common condition for both
    // ways. The field is not emptied here; that happens when refresh() brings a new text.
    if (!send_->isEnabled())
        return;
    emit sent(input_->toPlainText().trimmed());
    focusInput();
}

// What is being typed stays. The assistant may have begun something else meanwhile: then the text waits in the field.
void MessageComposer::sendSpoken(const QString& text)
{
    // The voice button is enabled just when chatting is allowed and nothing is running, as of the
    // last refresh().
    if (voice_->isEnabled())
        emit sent(text);
    else
        input_->appendPlainText(text);
    focusInput();
}

bool MessageComposer::eventFilter(QObject* watched, QEvent* event)
{
    if (watched != input_ || event->type() != QEvent::KeyPress)
        return QWidget::eventFilter(watched, event);
    const auto& key = static_cast<const QKeyEvent&>(*event);
    // Page keys scroll the conversation and are kept from the field.
    if (key.key() == Qt::Key_PageUp || key.key() == Qt::Key_PageDown) {
        emit pageTurned(key.key() == Qt::Key_PageUp);
        return true;
    }
    // Key_Enter is the one on the number pad.
    const bool isReturn = key.key() == Qt::Key_Return || key.key() == Qt::Key_Enter;
    // False lets the field handle the key itself, so Shift+Enter breaks the line there.
    if (!isReturn || key.modifiers().testFlag(Qt::ShiftModifier))
        return false;
    // The key is consumed even if send() declines, so Enter on an empty field or during work adds
    // no line break.
    send();
    return true;
}
