/*
 * Lays out two items side by side, or the second below the first when the width is under
 * leastWidth. placesIn() does the reckoning for a given width, counted from the origin;
 * heightForWidth() reads the height from its rectangles and setGeometry() moves them to the real
 * place, so the height asked for matches what is drawn.
 */
#include "ui/beside_or_below.h"

BesideOrBelow::BesideOrBelow(QWidget* parent, BesideOrBelowOptions options) : QLayout(parent), options_(options)
{
    // placesIn() reckons with no margins, so the style's default ones are taken away.
    setContentsMargins(0, 0, 0, 0);
}

// The caller owns the item from here on; release() keeps the erase from deleting it. Later items
// move up by one.
QLayoutItem* BesideOrBelow::takeAt(int index)
{
    if (index >= count())
        return nullptr;
    QLayoutItem* item = items_[index].release();
    items_.erase(items_.begin() + index);
    return item;
}

static int heightOf(const QLayoutItem& item, int width)
{
    return item.hasHeightForWidth() ? item.heightForWidth(width) : item.sizeHint().height();
}

std::vector<QRect> BesideOrBelow::placesIn(int width) const
{
    std::vector<QRect> places(items_.size());
    // With one of the pair hidden or absent, the other gets the full width. Hidden items keep a
    // default QRect, whose bottom is -1, so they add no height.
    if (items_.size() < 2 || items_[0]->isEmpty() || items_[1]->isEmpty()) {
        for (size_t i = 0; i < items_.size(); ++i)
            if (!items_[i]->isEmpty())
                places[i] = QRect(0, 0, width, heightOf(*items_[i], width));
        return places;
    }
    const QLayoutItem &first = *items_[0], &second = *items_[1];
    if (width < options_.leastWidth) {
        // With a width of 400, an indent of 20, a first item 40 high and a line gap of 12, the
        // second starts at (20, 52) and is 380 wide.
        const int rest = width - options_.indent, below = heightOf(first, width) + options_.lineGap;
        places[0] = QRect(0, 0, width, heightOf(first, width));
        places[1] = QRect(options_.indent, below, rest, heightOf(second, rest));
        return places;
    }
    const int wanted = options_.firstWidth ? width - options_.gap - options_.firstWidth
        : options_.besideWidth             ? options_.besideWidth
                                           : second.sizeHint().width();
    // The second one gives way so that the first keeps its least width: of 700 with a gap of 16, a
    // first item needing 250 leaves 434, even if 500 is wanted.
    const int atEnd = std::min(wanted, width - options_.gap - first.minimumSize().width());
    const int free = width - options_.gap - atEnd;
    const int firstHeight = heightOf(first, free), secondHeight = heightOf(second, atEnd);
    const int height = std::max(firstHeight, secondHeight);
    places[0] = QRect(0, (height - firstHeight) / 2, free, firstHeight);
    places[1] = QRect(width - atEnd, (height - secondHeight) / 2, atEnd, secondHeight);
    return places;
}

int BesideOrBelow::heightForWidth(int width) const
{
    int height = 0;
    for (const QRect& place : placesIn(width))
        height = std::max(height, place.bottom() + 1);
    return height;
}

// The height belongs to the summed width, so if that is below leastWidth it is the height of the
// stacked form.
QSize BesideOrBelow::sizeHint() const
{
    int width = 0;
    for (const auto& item : items_)
        if (!item->isEmpty())
            width += item->sizeHint().width() + (width ? options_.gap : 0);
    return {width, heightForWidth(width)};
}

QSize BesideOrBelow::minimumSize() const
{
    QSize size;
    for (const auto& item : items_)
        if (!item->isEmpty())
            size = size.expandedTo(item->minimumSize());
    return size;
}

void BesideOrBelow::setGeometry(const QRect& place)
{
    QLayout::setGeometry(place);
    const std::vector<QRect> places = placesIn(place.width());
    for (size_t i = 0; i < items_.size(); ++i)
        items_[i]->setGeometry(places[i].translated(place.topLeft()));
}
