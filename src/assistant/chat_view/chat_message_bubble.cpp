/*
 * Builds a chat message from the views of its blocks and paints the bubble behind it, and likewise
 * draws the placeholder shown while an answer is due. The constructor settles once whether a
 * message gets a bubble, and that choice fixes the margins, the outer layout and whether
 * paintEvent() draws anything. The bubble is painted around content_, so it follows whatever place
 * the layout gives that child.
 */
#include "assistant/chat_view/chat_message_bubble.h"

#include "assistant/chat_view/bubble_layout.h"
#include "ui/display/busy_ring.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/theme/painting.h"

#include <QPainter>
#include <QPainterPath>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

constexpr qreal bubbleCorner = 16, authorCorner = 4;

// The corner on the author's side is nearly square.
QPainterPath bubblePath(const QRectF& box, bool isOwn)
{
    // arcTo() takes the box of the whole ellipse, so each side is twice the radius.
    const auto corner = [](double x, double y, double radius) { return QRectF(x, y, 2 * radius, 2 * radius); };
    const double left = isOwn ? bubbleCorner : authorCorner;
    const double right = isOwn ? authorCorner : bubbleCorner;
    const QRectF topLeft = corner(box.left(), box.top(), bubbleCorner);
    QPainterPath path;
    path.arcMoveTo(topLeft, 90);
    // Qt counts angles anticlockwise from three o'clock, so -90 runs clockwise, and arcTo() adds
    // the straight edges between corners itself. For an own message in a 100 by 40 box at the
    // origin, the lower right arc gets an 8 by 8 box at (92, 32).
    path.arcTo(corner(box.right() - 2 * bubbleCorner, box.top(), bubbleCorner), 90, -90);
    path.arcTo(corner(box.right() - 2 * right, box.bottom() - 2 * right, right), 0, -90);
    path.arcTo(corner(box.left(), box.bottom() - 2 * left, left), 270, -90);
    path.arcTo(topLeft, 180, -90);
    path.closeSubpath();
    return path;
}

} // namespace

ChatMessageBubble::ChatMessageBubble(const AiConversationMessage& message, BlockPlace place)
    : isOwn_(message.role == AiConversationRole::user)
{
    setElementKey(this, u"ai-chat-message-"_s + message.id);
    setAccessibleName(isOwn_ ? u"Ваше сообщение"_s : u"Ответ AI"_s);
    const auto isText = [](const AiMessageBlock& block) { return block.as<AiTextBlock>() != nullptr; };
    // all_of() is true for an empty list, hence the separate test: an answer without blocks gets
    // no bubble.
    isBubble_ = isOwn_ || (!message.blocks.isEmpty() && std::ranges::all_of(message.blocks, isText));

    content_ = new QWidget;
    auto* column = columnIn(content_, 8, isBubble_ ? QMargins(14, 10, 14, 10) : QMargins());
    // place is this constructor's own copy, so callers may leave isOwn unset.
    place.isOwn = isOwn_;
    for (const AiMessageBlock& block : message.blocks)
        if (QWidget* view = chatBlockView(block, place))
            column->addWidget(view);
    QLayout* outer = isBubble_ ? new BubbleLayout(this, isOwn_) : static_cast<QLayout*>(rowIn(this));
    outer->addWidget(content_);
}

// The member's own words stand on the main colour.
const UiColors& ChatMessageBubble::colors() const
{
    // Taken afresh on each call, so a change in the parent's colours comes through; the returned
    // reference shows whatever the latest call stored.
    colors_ = colorsOf(parentWidget());
    if (isOwn_) {
        colors_.text = colors_.onMain;
        colors_.secondaryText = colors_.onMain;
        colors_.surface = colors_.main;
    }
    return colors_;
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
    row->addStretch();
}

void ChatTypingIndicator::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    // The row ends in a stretch and the widget may be wider than its content; the size hint keeps
    // the box close around ring and label.
    drawBox(painter, {0, 0, qreal(layout()->sizeHint().width()), qreal(height())}, bubbleCorner,
        mixed(colors.surface, colors.text, 0.06));
}
