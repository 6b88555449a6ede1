#include "ui/flow_layout.h"

#include <QWidget>

FlowLayout::FlowLayout(QWidget* parent, FlowLayoutOptions options) : QLayout(parent), options_(options)
{
    setContentsMargins(0, 0, 0, 0);
}

void FlowLayout::setLineAlignment(Qt::Alignment alignment)
{
    options_.alignment = alignment;
    update();
}

QLayoutItem* FlowLayout::itemAt(int index) const
{
    return index >= 0 && index < count() ? items_[index].get() : nullptr;
}

QLayoutItem* FlowLayout::takeAt(int index)
{
    if (index < 0 || index >= count())
        return nullptr;
    QLayoutItem* item = items_[index].release();
    items_.erase(items_.begin() + index);
    return item;
}

QSize FlowLayout::sizeOf(const QLayoutItem& item, int mostWidth) const
{
    const QSize wanted = item.sizeHint();
    const int width = std::max(std::min(wanted.width(), mostWidth), item.minimumSize().width());
    return {width, item.hasHeightForWidth() ? item.heightForWidth(width) : wanted.height()};
}

std::vector<FlowLayout::Line> FlowLayout::linesFor(int width) const
{
    std::vector<Line> lines;
    for (int i = 0; i < count(); ++i) {
        if (items_[i]->isEmpty()) // hidden
            continue;
        const QSize size = sizeOf(*items_[i], width);
        if (lines.empty() || lines.back().width + options_.gap + size.width() > width)
            lines.push_back({i, i, -options_.gap, 0});
        Line& line = lines.back();
        line.afterLast = i + 1;
        line.width += options_.gap + size.width();
        line.height = std::max(line.height, size.height());
    }
    return lines;
}

int FlowLayout::heightForWidth(int width) const
{
    const QMargins margins = contentsMargins();
    int height = margins.top() + margins.bottom();
    const auto lines = linesFor(width - margins.left() - margins.right());
    for (const Line& line : lines)
        height += line.height + (&line == &lines.front() ? 0 : options_.lineGap);
    return height;
}

QSize FlowLayout::sizeHint() const
{
    int width = 0, height = 0;
    for (const Line& line : linesFor(QWIDGETSIZE_MAX)) {
        width = line.width;
        height = line.height;
    }
    return QSize(width, height).grownBy(contentsMargins());
}

QSize FlowLayout::minimumSize() const
{
    QSize size;
    for (const auto& item : items_)
        if (!item->isEmpty())
            size = size.expandedTo(item->minimumSize());
    return size.grownBy(contentsMargins());
}

void FlowLayout::setGeometry(const QRect& place)
{
    QLayout::setGeometry(place);
    const QRect inside = place.marginsRemoved(contentsMargins());
    int top = inside.top();
    for (const Line& line : linesFor(inside.width())) {
        const int rest = std::max(0, inside.width() - line.width);
        int left = inside.left();
        if (options_.alignment & Qt::AlignRight)
            left += rest;
        else if (options_.alignment & Qt::AlignHCenter)
            left += rest / 2;
        for (int i = line.first; i < line.afterLast; ++i) {
            if (items_[i]->isEmpty())
                continue;
            const QSize size = sizeOf(*items_[i], inside.width());
            const int above = options_.alignment & Qt::AlignTop ? 0 : (line.height - size.height()) / 2;
            items_[i]->setGeometry({{left, top + above}, size});
            left += size.width() + options_.gap;
        }
        top += line.height + options_.lineGap;
    }
}
