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

std::vector<EvenColumns::Cells> EvenColumns::rowsOf(int columns) const
{
    std::vector<Cells> rows;
    for (const auto& cell : cells_) {
        if (cell->isEmpty())
            continue;
        if (rows.empty() || int(rows.back().size()) == columns)
            rows.emplace_back();
        rows.back().push_back(cell.get());
    }
    return rows;
}

static int rowHeight(const std::vector<QLayoutItem*>& row, int width)
{
    int height = 0;
    for (const QLayoutItem* cell : row)
        height = std::max(height, cell->hasHeightForWidth() ? cell->heightForWidth(width) : cell->sizeHint().height());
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
    int height = -options_.gap;
    for (const Cells& row : rowsOf(columns))
        height += rowHeight(row, columnWidth(width, columns)) + options_.gap;
    return std::max(height, 0);
}

void EvenColumns::setGeometry(const QRect& place)
{
    QLayout::setGeometry(place);
    const int columns = options_.columns(place.width());
    const int width = columnWidth(place.width(), columns);
    int top = place.top();
    for (const Cells& row : rowsOf(columns)) {
        const int height = rowHeight(row, width);
        int column = 0;
        const auto leftOf = [&](int column) { // the last one ends where the place does
            return place.left() + (place.width() + options_.gap) * column / columns;
        };
        for (QLayoutItem* cell : row) {
            const int left = leftOf(column++);
            cell->setGeometry({left, top, leftOf(column) - options_.gap - left, height});
        }
        top += height + options_.gap;
    }
}
