#include "ui/pages/centred_layout.h"

QSize CentredLayout::withMargins(QSize size) const
{
    return size.grownBy(contentsMargins());
}

QSize CentredLayout::sizeHint() const
{
    return item_ ? withMargins(item_->sizeHint()) : withMargins({});
}

QSize CentredLayout::minimumSize() const
{
    return item_ ? withMargins(item_->minimumSize()) : withMargins({});
}

int CentredLayout::heightForWidth(int width) const
{
    const QMargins margins = contentsMargins();
    const int inner = std::min(width - margins.left() - margins.right(), mostWidth_);
    if (!item_)
        return margins.top() + margins.bottom();
    const int height = item_->hasHeightForWidth() ? item_->heightForWidth(inner) : item_->sizeHint().height();
    return height + margins.top() + margins.bottom();
}

void CentredLayout::setGeometry(const QRect& place)
{
    QLayout::setGeometry(place);
    if (!item_)
        return;
    const QRect inside = place.marginsRemoved(contentsMargins());
    const int width = std::max(std::min(inside.width(), mostWidth_), item_->minimumSize().width());
    const int needed = item_->hasHeightForWidth() ? item_->heightForWidth(width) : item_->sizeHint().height();
    const int height =
        item_->expandingDirections() & Qt::Vertical ? inside.height() : std::min(needed, inside.height());
    item_->setGeometry({inside.left() + std::max(0, inside.width() - width) / 2, inside.top(), width, height});
}
