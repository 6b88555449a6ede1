#include "assistant/chat_view/bubble_layout.h"

#include "ui/display/elided_label.h"

#include <cmath>

static constexpr int widestBubble = 620;

BubbleLayout::BubbleLayout(QWidget* message, bool isOwn) : CentredLayout(message, widestBubble), isOwn_(isOwn)
{
    setContentsMargins({});
}

int BubbleLayout::heightForWidth(int width) const
{
    return CentredLayout::heightForWidth(fittingWidth(width));
}

void BubbleLayout::setGeometry(const QRect& place)
{
    const int width = fittingWidth(place.width());
    const int left = isOwn_ ? place.left() + place.width() - width : place.left();
    CentredLayout::setGeometry({left, place.top(), width, place.height()});
}

int BubbleLayout::fittingWidth(int width) const
{
    if (std::exchange(measuredFor_, width) == width || !itemAt(0))
        return measured_;
    QWidget* bubble = itemAt(0)->widget();
    const QMargins margins = bubble->layout()->contentsMargins();
    const int frame = margins.left() + margins.right();
    const int most = std::min(widestBubble, width * 9 / 10) - frame;
    qreal longest = 0;
    for (const ElidedLabel* text : bubble->findChildren<ElidedLabel*>()) {
        TextLines lines;
        lines.layOut(text->text(), text->font(), most, 0);
        longest = std::max(longest, lines.width());
    }
    measured_ = std::min(int(std::ceil(longest)), most) + frame;
    return measured_;
}
