/*
 * Scrolls through a long list while widgets exist only for part of its rows. A row's height is an
 * assumption until its widget is made and measured, so placing and building alternate until
 * nothing new comes into reach. Scrolling, resizing, new data and layout requests all lead to
 * arrange, which calls place, buildVisible and dropDistant in that order. They share rows_, whose
 * tops place hands out from first to last, and firstBelow needs that order for its binary search.
 */
#include "ui/lists/lazy_rows.h"

#include "ui/theme/animate.h"

#include <QResizeEvent>
#include <QScopedValueRollback>
#include <QScrollBar>
#include <QTimer>

#include <algorithm>

static constexpr int mostBuilt = 200;

LazyRows::LazyRows(LazyRowsOptions options, QWidget* parent) : QScrollArea(parent), options_(options)
{
    setFrameShape(NoFrame);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setFocusPolicy(Qt::NoFocus);
    setWidget(new QWidget);
    widget()->setAutoFillBackground(false);
    viewport()->setAutoFillBackground(false);
    verticalScrollBar()->setSingleStep(40);
    connect(verticalScrollBar(), &QScrollBar::valueChanged, this, [this](int value) {
        // While arrange runs, the value and maximum change through its own work, which says
        // nothing about where the person left the list.
        if (!isArranging_)
            isAtEnd_ = value == verticalScrollBar()->maximum();
        arrange();
    });
}

void LazyRows::setHeader(QWidget* header, Header kind)
{
    headerKind_ = kind;
    // The former header is deleted here; the new one belongs to the inner widget from now on.
    delete std::exchange(header_, header);
    if (header) {
        header->setParent(widget());
        header->show();
    }
    arrange();
}

void LazyRows::setLeastWidth(int width)
{
    if (std::exchange(leastWidth_, width) == width)
        return;
    setHorizontalScrollBarPolicy(width ? Qt::ScrollBarAsNeeded : Qt::ScrollBarAlwaysOff);
    measure();
}

void LazyRows::show(const RowSource& source)
{
    QHash<QString, Row> old;
    for (Row& row : rows_)
        old.insert(row.key, row);
    source_ = source;
    rows_.clear();
    for (const QString& key : source.keys) {
        // A known row comes back with its widget and measured height, and what remains in old has
        // left the list. A new key gives an empty Row, whose height of 0 is then replaced by the
        // usual one.
        Row row = old.take(key);
        row.key = key;
        if (!row.height)
            row.height = options_.usualHeight;
        if (row.widget) {
            source_.refresh(row.widget, qsizetype(rows_.size()));
            row.height = heightOf(row.widget);
        }
        rows_.push_back(row);
    }
    for (const Row& row : std::as_const(old))
        if (row.widget) {
            row.widget->hide();
            row.widget->deleteLater();
        }
    arrange();
}

QWidget* LazyRows::row(const QString& key) const
{
    const auto found = std::ranges::find(rows_, key, &Row::key);
    return found == rows_.end() ? nullptr : found->widget;
}

void LazyRows::scrollTo(const QString& key)
{
    const auto found = std::ranges::find(rows_, key, &Row::key);
    // The row lands right under a header that stays in sight, otherwise one top padding below the
    // upper edge. An unknown key does nothing.
    if (found != rows_.end())
        verticalScrollBar()->setValue(
            found->top - (headerKind_ == Header::staysInSight ? header_->height() : options_.padding.top()));
}

void LazyRows::scrollToEnd()
{
    isAtEnd_ = true;
    arrange();
    verticalScrollBar()->setValue(verticalScrollBar()->maximum());
}

void LazyRows::glideTo(QWidget* inside)
{
    QTimer::singleShot(0, this, [this, target = QPointer(inside)] {
        constexpr int duration = 180;
        const int from = verticalScrollBar()->value();
        animate(verticalScrollBar(), duration, [this, target, from](qreal share) {
            // The target may be deleted or taken out of the list while the animation runs.
            if (!target || !widget()->isAncestorOf(target))
                return;
            const int top = target->mapTo(widget(), QPoint()).y(); // rows that are made on the way move it
            // The target comes to rest 15% below the upper edge, which is 90 pixels in a viewport
            // of 600. From 200 to a target at 1090, a share of 0.5 gives 200 + (1090 - 90 - 200) *
            // 0.5 = 600.
            const int above = viewport()->height() * 15 / 100;
            verticalScrollBar()->setValue(from + qRound((top - above - from) * share));
        });
    });
}

QWidget* LazyRows::rowInSight(qsizetype index)
{
    const Row& row = rows_[index];
    const int top = verticalScrollBar()->value(), bottom = top + viewport()->height();
    const int hidden = headerKind_ == Header::staysInSight && header_ ? header_->height() : 0;
    // A row that is not built has no certain height, so it is brought in by its top. A built one
    // that reaches too low moves just far enough: with a viewport from 0 to 600 and a row from 580
    // to 680, the bar goes to 80.
    if (row.top < top + hidden || !row.widget)
        scrollTo(row.key);
    else if (row.top + row.height > bottom)
        verticalScrollBar()->setValue(top + row.top + row.height - bottom);
    // Scrolling runs arrange, which may have made the widget since the check above.
    return rows_[index].widget;
}

qsizetype LazyRows::rowWithFocus() const
{
    const QWidget* focus = focusWidget();
    const auto holds = [focus](const Row& row) {
        return row.widget && focus && (row.widget == focus || row.widget->isAncestorOf(focus));
    };
    const auto found = std::ranges::find_if(rows_, holds);
    // focusWidget also names a child that had the focus earlier, hence the test of hasFocus.
    // Without any such child nothing is found, and focus is not dereferenced.
    return found == rows_.end() || !focus->hasFocus() ? -1 : found - rows_.begin();
}

qsizetype LazyRows::rowsInSight() const
{
    const int top = verticalScrollBar()->value();
    // One less than the rows between both edges: with row 10 at the upper edge and row 15 at the
    // lower one, the result is 4.
    return std::max<qsizetype>(1, firstBelow(top + viewport()->height()) - firstBelow(top) - 1);
}

void LazyRows::keyPressEvent(QKeyEvent* event)
{
    if (!walk(*event))
        QScrollArea::keyPressEvent(event);
}

QRect LazyRows::column() const
{
    const int inside = viewport()->width() - options_.padding.left() - options_.padding.right();
    // The least width wins over both the place and mostWidth. With the default options a viewport
    // of 1400 leaves 1352 inside the padding; the column becomes 1120 wide and starts at 24 + 232
    // / 2 = 140.
    const int width = std::max(std::min(inside, options_.mostWidth), leastWidth_);
    return {options_.padding.left() + std::max(0, inside - width) / 2, 0, width, 0};
}

int LazyRows::heightOf(QWidget* widget) const
{
    widget->ensurePolished();
    const int width = column().width();
    return widget->hasHeightForWidth() ? widget->heightForWidth(width) : widget->sizeHint().height();
}

qsizetype LazyRows::firstBelow(int y) const
{
    // A row that ends exactly at y counts as above it. When no row reaches below y, the result is
    // the number of rows.
    return std::ranges::partition_point(rows_, [y](const Row& row) { return row.top + row.height <= y; })
        - rows_.begin();
}

// Above rows that stand at the end and do not fill the list.
int LazyRows::spareHeight() const
{
    if (!options_.standsAtEnd)
        return 0;
    // One gap is taken off because the loop adds one after the last row too. Two rows of 100 with
    // the default padding and gap need 40 - 8 + 216 = 248, so a viewport of 600 has 352 to spare.
    int height = options_.padding.top() + options_.padding.bottom() - options_.gap;
    for (const Row& row : rows_)
        height += row.height + options_.gap;
    return std::max(0, viewport()->height() - height);
}

// Gives all rows their places. What the person looks at stays where it is, although rows above it turn out to be
// higher or lower than was assumed.
void LazyRows::place()
{
    QScrollBar& bar = *verticalScrollBar();
    const qsizetype first = firstBelow(bar.value());
    // The anchor is the first row that is not wholly above the upper edge. Up to the top of the
    // first row there is none, so the beginning of the list stays put.
    const bool isAnchored = bar.value() > top_ && first < qsizetype(rows_.size());
    const int before = isAnchored ? rows_[first].top : 0;

    const QRect column = this->column();
    int y = options_.padding.top() + spareHeight();
    if (header_) {
        const int height = heightOf(header_);
        // A header that stays in sight follows the scroll value, while y still reserves its
        // original place; the rows slide beneath it.
        const int top = headerKind_ == Header::staysInSight ? std::max(y, bar.value()) : y;
        header_->setGeometry(column.left(), top, column.width(), height);
        y += height + options_.gap;
    }
    top_ = y;
    for (Row& row : rows_) {
        row.top = y;
        if (row.widget)
            row.widget->setGeometry(column.left(), y, column.width(), row.height);
        y += row.height + options_.gap;
    }
    const int width = std::max(viewport()->width(), column.left() + column.width() + options_.padding.right());
    widget()->resize(width, y - options_.gap + options_.padding.bottom()); // sets the bars' ranges
    // Otherwise the bar moves by as much as the anchor did: if the rows above it became 30 pixels
    // higher in all, the value grows by 30 too.
    if (options_.standsAtEnd && isAtEnd_)
        bar.setValue(bar.maximum());
    else if (isAnchored)
        bar.setValue(bar.value() + rows_[first].top - before);
}

bool LazyRows::buildVisible()
{
    const int top = verticalScrollBar()->value(), height = viewport()->height();
    bool isChanged = false;
    // A quarter of the viewport is built ahead on both sides. At a value of 1000 and a height of
    // 800, these are the rows that end below 800 and start no lower than 2000.
    for (qsizetype i = firstBelow(top - height / 4); i < qsizetype(rows_.size()); ++i) {
        Row& row = rows_[i];
        if (row.top > top + height + height / 4)
            break;
        if (row.widget)
            continue;
        row.widget = source_.make(i);
        row.widget->setParent(widget());
        source_.refresh(row.widget, i);
        row.height = heightOf(row.widget);
        // A new child would otherwise be drawn over the header.
        if (header_)
            row.widget->stackUnder(header_);
        row.widget->show();
        isChanged = true;
    }
    // The tops below a newly measured row are out of date now, so true asks the caller to place
    // again.
    return isChanged;
}

// Far more rows than a person sees would only cost memory; the one with the focus stays.
void LazyRows::dropDistant()
{
    if (std::ranges::count_if(rows_, [](const Row& row) { return row.widget != nullptr; }) <= mostBuilt)
        return;
    const int top = verticalScrollBar()->value(), reach = 4 * viewport()->height();
    for (Row& row : rows_) {
        const bool isNear = row.top + row.height > top - reach && row.top < top + reach;
        if (isNear || !row.widget || row.widget->isAncestorOf(focusWidget()) || row.widget->hasFocus())
            continue;
        row.widget->hide();
        // The measured height stays in the Row, so dropping its widget does not shift the others.
        std::exchange(row.widget, nullptr)->deleteLater();
    }
}

void LazyRows::arrange()
{
    // place changes the scroll value, and its signal calls arrange again; the nested call must end
    // here.
    if (isArranging_)
        return;
    const QScopedValueRollback guard(isArranging_, true);
    constexpr int mostPasses = 8; // each may show rows that are lower than assumed, and so make room for others
    place();
    for (int pass = 0; pass < mostPasses && buildVisible(); ++pass)
        place();
    dropDistant();
}

// Their width has changed, or a row or the header wants another height.
void LazyRows::measure()
{
    for (Row& row : rows_)
        if (row.widget)
            row.height = heightOf(row.widget);
    arrange();
}

void LazyRows::resizeEvent(QResizeEvent* event)
{
    QScrollArea::resizeEvent(event);
    // Heights depend on the width. Another height of the viewport only brings other rows into
    // reach.
    if (event->oldSize().width() != event->size().width())
        measure();
    else
        arrange();
}

bool LazyRows::eventFilter(QObject* watched, QEvent* event)
{
    // The inner widget has no layout of its own, so it receives this event when a row or the
    // header changes its size hint.
    if (watched == widget() && event->type() == QEvent::LayoutRequest)
        measure();
    return QScrollArea::eventFilter(watched, event);
}
