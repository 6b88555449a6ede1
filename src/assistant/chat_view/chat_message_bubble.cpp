#include "assistant/chat_view/chat_message_bubble.h"

#include "ui/controls/button.h"
#include "ui/controls/copyable_label.h"
#include "ui/controls/note_box.h"
#include "ui/display/busy_ring.h"
#include "ui/element_key.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"
#include "ui/theme/painting.h"

#include <QPainter>
#include <QPainterPath>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

constexpr int widestBubble = 620;
constexpr qreal bubbleCorner = 16, authorCorner = 4;

CopyableLabel* messageText(const QString& text)
{
    auto* label = new CopyableLabel({.lines = 0});
    label->setText(text);
    return label;
}

// The corner on the author's side is nearly square.
QPainterPath bubblePath(const QRectF& box, bool isOwn)
{
    const auto corner = [](double x, double y, double radius) { return QRectF(x, y, 2 * radius, 2 * radius); };
    const double left = isOwn ? bubbleCorner : authorCorner;
    const double right = isOwn ? authorCorner : bubbleCorner;
    const QRectF topLeft = corner(box.left(), box.top(), bubbleCorner);
    QPainterPath path;
    path.arcMoveTo(topLeft, 90);
    path.arcTo(corner(box.right() - 2 * bubbleCorner, box.top(), bubbleCorner), 90, -90);
    path.arcTo(corner(box.right() - 2 * right, box.bottom() - 2 * right, right), 0, -90);
    path.arcTo(corner(box.left(), box.bottom() - 2 * left, left), 270, -90);
    path.arcTo(topLeft, 180, -90);
    path.closeSubpath();
    return path;
}

} // namespace

ChatMessageBubble::ChatMessageBubble(const AiConversationMessage& message, QWidget* parent)
    : QWidget(parent), isOwn_(message.role == AiConversationRole::user)
{
    setElementKey(this, u"ai-chat-message-"_s + message.id);
    setAccessibleName(isOwn_ ? u"Ваше сообщение"_s : u"Ответ AI"_s);
    const auto isText = [](const AiMessageBlock& block) { return block.as<AiTextBlock>() != nullptr; };
    isBubble_ = isOwn_ || (!message.blocks.isEmpty() && std::ranges::all_of(message.blocks, isText));

    auto* row = rowIn(this, 0);
    content_ = new QWidget;
    columnIn(content_, 8, isBubble_ ? QMargins(14, 10, 14, 10) : QMargins());
    if (isBubble_ && isOwn_)
        row->addStretch();
    row->addWidget(content_, isBubble_ ? 0 : 1);
    if (isBubble_ && !isOwn_)
        row->addStretch();
    for (const AiMessageBlock& block : message.blocks)
        addBlock(block);
}

void ChatMessageBubble::addBlock(const AiMessageBlock& block)
{
    QLayout* column = content_->layout();
    if (const auto* unavailable = block.as<AiUnavailableBlock>())
        column->addWidget(
            new NoteBox({.text = unavailable->message, .title = unavailable->title, .tone = NoteTone::attention}));
    else if (const auto* prompts = block.as<AiSuggestedPromptsBlock>())
        addSuggestions(prompts->prompts);
    else if (const QString text = blockHistoryText(block).trimmed(); !text.isEmpty())
        column->addWidget(messageText(text));
}

void ChatMessageBubble::addSuggestions(const QList<AiSuggestedPrompt>& prompts)
{
    auto* chips = new QWidget;
    auto* flow = new FlowLayout(chips);
    for (const AiSuggestedPrompt& prompt : prompts) {
        auto* chip = new Button({.text = prompt.label, .icon = u"call_made"_s, .kind = ButtonKind::outlined});
        flow->addWidget(chip);
        connect(chip, &Button::clicked, this, [this, text = prompt.text] { emit said(text); });
    }
    content_->layout()->addWidget(chips);
    actions_ << chips;
}

void ChatMessageBubble::setLocked(bool isLocked)
{
    for (QWidget* action : std::as_const(actions_))
        action->setEnabled(!isLocked);
}

// The member's own words stand on the main colour.
const UiColors& ChatMessageBubble::colors() const
{
    colors_ = colorsOf(parentWidget());
    if (isOwn_) {
        colors_.text = colors_.onMain;
        colors_.secondaryText = colors_.onMain;
        colors_.surface = colors_.main;
    }
    return colors_;
}

void ChatMessageBubble::resizeEvent(QResizeEvent* event)
{
    QWidget::resizeEvent(event);
    if (isBubble_)
        content_->setMaximumWidth(std::min(widestBubble, width() * 9 / 10));
}

void ChatMessageBubble::paintEvent(QPaintEvent* /*event*/)
{
    if (!isBubble_)
        return;
    const UiColors& colors = colorsOf(parentWidget());
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.fillPath(
        bubblePath(content_->geometry(), isOwn_), isOwn_ ? colors.main : mixed(colors.surface, colors.text, 0.06));
}

ChatTypingIndicator::ChatTypingIndicator(QWidget* parent) : QWidget(parent)
{
    setElementKey(this, u"ai-chat-sending"_s);
    auto* row = rowIn(this, 10, {14, 10, 14, 10});
    row->addWidget(new BusyRing(16));
    row->addWidget(new ElidedLabel(u"Проверяю Core…"_s, {.color = &UiColors::secondaryText}));
    setSizePolicy(QSizePolicy::Maximum, QSizePolicy::Fixed);
}

void ChatTypingIndicator::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    drawBox(painter, rect(), bubbleCorner, mixed(colors.surface, colors.text, 0.06));
}
