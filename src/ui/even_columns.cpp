#include "ui/even_columns.h"

EvenColumns::EvenColumns(QWidget* parent, EvenColumnsOptions options) : QLayout(parent), options_(std::move(options))
{
    setContentsMargins(0, 0, 0, 0);
}

QLayoutItem* EvenColumns::takeAt(int index)
{
    if (index >= count())
        return nullptr;
    QLayoutItem* cell = cells_[index].release();
    cells_.erase(cells_.begin() + index);
    return cell;
}

int EvenColumns::columnWidth(int width, int columns) const
{
    return (width - options_.gap * (columns - 1)) / columns;
}

int EvenColumns::rowHeight(int first, int columns, int width) const
{
    int height = 0;
    for (int index = first; index < std::min(first + columns, count()); ++index) {
        const QLayoutItem& cell = *cells_[index];
        height = std::max(height, cell.hasHeightForWidth() ? cell.heightForWidth(width) : cell.sizeHint().height());
    }
    return height;
}

QSize EvenColumns::sizeHint() const
{
    QSize size;
    for (const auto& cell : cells_)
        size = size.expandedTo(cell->sizeHint());
    return size;
}

QSize EvenColumns::minimumSize() const
{
    QSize size;
    for (const auto& cell : cells_)
        size = size.expandedTo(cell->minimumSize());
    return size;
}

int EvenColumns::heightForWidth(int width) const
{
    const int columns = options_.columns(width);
    int height = 0;
    for (int first = 0; first < count(); first += columns)
        height += rowHeight(first, columns, columnWidth(width, columns)) + (first > 0 ? options_.gap : 0);
    return height;
}

void EvenColumns::setGeometry(const QRect& place)
{
    QLayout::setGeometry(place);
    const int columns = options_.columns(place.width());
    const int width = columnWidth(place.width(), columns);
    int top = place.top();
    for (int first = 0; first < count(); first += columns) {
        const int height = rowHeight(first, columns, width);
        for (int index = first; index < std::min(first + columns, count()); ++index)
            cells_[index]->setGeometry({place.left() + (index - first) * (width + options_.gap), top, width, height});
        top += height + options_.gap;
    }
}
