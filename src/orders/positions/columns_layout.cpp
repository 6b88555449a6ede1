#include "orders/positions/columns_layout.h"

#include <QStyle>

static int heightOf(const QLayoutItem& cell, int width)
{
    if (width == 0)
        return 0;
    return cell.hasHeightForWidth() ? cell.heightForWidth(width) : cell.sizeHint().height();
}

ColumnsLayout::ColumnsLayout(QWidget* parent, Widths widths, QMargins margins)
    : QLayout(parent), widths_(std::move(widths))
{
    setContentsMargins(margins);
}

ColumnsLayout::~ColumnsLayout()
{
    while (QLayoutItem* cell = takeAt(0)) // a layout inside takes itself out of its parent when it goes
        delete cell;
}

void ColumnsLayout::addCell(QWidget* cell, Qt::Alignment side)
{
    addWidget(cell);
    setAlignment(cell, side);
}

void ColumnsLayout::addCell(QLayout* cell)
{
    addChildLayout(cell);
    addItem(cell);
}

QLayoutItem* ColumnsLayout::takeAt(int index)
{
    if (index >= count())
        return nullptr;
    QLayoutItem* cell = cells_[index].release();
    cells_.erase(cells_.begin() + index);
    return cell;
}

QSize ColumnsLayout::minimumSize() const
{
    const QMargins margins = contentsMargins();
    int width = margins.left() + margins.right();
    for (const int column : widths_(0))
        width += column;
    return {width, heightForWidth(width)};
}

void ColumnsLayout::invalidate()
{
    measuredWidth_ = -1;
    QLayout::invalidate();
}

int ColumnsLayout::heightForWidth(int width) const
{
    if (width == measuredWidth_)
        return measuredHeight_;
    const QMargins margins = contentsMargins();
    const QList<int> widths = widths_(width - margins.left() - margins.right());
    int height = 0;
    for (int column = 0; column < count(); ++column)
        height = std::max(height, heightOf(*cells_[column], widths[column]));
    measuredWidth_ = width;
    measuredHeight_ = height + margins.top() + margins.bottom();
    return measuredHeight_;
}

void ColumnsLayout::setGeometry(const QRect& place)
{
    QLayout::setGeometry(place);
    const QRect inside = place.marginsRemoved(contentsMargins());
    const QList<int> widths = widths_(inside.width());
    int left = inside.left();
    for (int column = 0; column < count(); left += widths[column++]) {
        QLayoutItem& cell = *cells_[column];
        const int height = std::min(heightOf(cell, widths[column]), inside.height());
        const QRect room(left, inside.top() + (inside.height() - height) / 2, widths[column], height);
        const int width = cell.alignment() ? std::min(cell.sizeHint().width(), room.width()) : room.width();
        cell.setGeometry(QStyle::alignedRect(Qt::LeftToRight, cell.alignment(), {width, height}, room));
    }
}
