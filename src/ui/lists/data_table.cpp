#include "ui/lists/data_table.h"

#include "ui/display/text_lines.h"
#include "ui/focus/tab_order.h"
#include "ui/overlays/hint.h"
#include "ui/theme/painting.h"

#include <QAbstractTableModel>
#include <QHeaderView>
#include <QHelpEvent>
#include <QPainter>
#include <QPainterPath>
#include <QScrollArea>
#include <QScrollBar>
#include <QStyledItemDelegate>

// Texts for searching, for tests and for screen readers; the painter takes the rows themselves.
class DataTable::Model : public QAbstractTableModel {
public:
    explicit Model(DataTable& table) : QAbstractTableModel(&table), table_(table) { }

    void reset(const std::function<void()>& change)
    {
        beginResetModel();
        change();
        endResetModel();
    }
    int rowCount(const QModelIndex& parent) const override
    {
        return parent.isValid() ? 0 : int(table_.source_.keys.size());
    }
    int columnCount(const QModelIndex& parent) const override
    {
        return parent.isValid() ? 0 : int(table_.options_.columns.size());
    }
    QVariant data(const QModelIndex& index, int role) const override
    {
        // Ctrl+C asks for the current row, also when there is none.
        if (!index.isValid() || (role != Qt::DisplayRole && role != Qt::UserRole && role != Qt::AccessibleTextRole))
            return {};
        const TableRow& row = table_.row(index.row());
        if (role == Qt::UserRole)
            return row.elementKey;
        const TableCell& cell = row.cells.value(index.column());
        if (role == Qt::AccessibleTextRole)
            return spoken(cell);
        return cell.text.isEmpty() && cell.chip ? cell.chip->text : cell.text;
    }
    QVariant headerData(int section, Qt::Orientation orientation, int role) const override
    {
        if (role != Qt::DisplayRole || orientation == Qt::Vertical)
            return {};
        return table_.options_.columns[section].title;
    }

private:
    static QString spoken(const TableCell& cell) // with all that is painted in it
    {
        QStringList parts{cell.text, cell.detail, cell.chip ? cell.chip->text : QString()};
        if (cell.mark != TableMark::none)
            parts << cell.markHint << (cell.isMarked ? QStringLiteral("включено") : QStringLiteral("выключено"));
        for (const TableButton& button : cell.buttons)
            parts << (button.text.isEmpty() ? button.hint : button.text);
        parts.removeAll(QString());
        return parts.join(QStringLiteral(", "));
    }

    DataTable& table_;
};

class DataTable::Painter : public QStyledItemDelegate {
public:
    explicit Painter(DataTable& table) : QStyledItemDelegate(&table), table_(table) { }

    void paint(QPainter* painter, const QStyleOptionViewItem& option, const QModelIndex& index) const override
    {
        const UiColors& colors = colorsOf(&table_);
        const TableRow& row = table_.row(index.row());
        const QRect place = option.rect;
        const bool isHovered = index.row() == table_.hoveredRow_ && table_.options_.isClickable;
        painter->save();
        keepCornersRound(*painter, place);
        if (row.tint.isValid() || row.isDimmed)
            painter->fillRect(place, row.tint.isValid() ? row.tint : faded(colors.text, hoverShare));
        if (isHovered)
            painter->fillRect(place, faded(colors.text, index.row() == table_.pressedRow_ ? pressShare : hoverShare));
        painter->restore();
        if (index.row() + 1 < table_.source_.keys.size())
            painter->fillRect(place.left(), place.bottom(), place.width(), 1, colors.outline);
        if (index.column() >= row.cells.size())
            return;
        TableTouch touch;
        if (index.row() == table_.hoveredRow_)
            touch.hovered = table_.touch_.hovered;
        if (index.row() == table_.pressedRow_)
            touch.pressed = table_.touch_.pressed;
        const bool hasFocus = showsFocusRing(table_) && index.row() == table_.currentIndex().row();
        if (hasFocus)
            touch.focused = table_.touch_.focused;
        constexpr qreal dimmed = 0.56;
        painter->setOpacity(row.isDimmed ? dimmed : 1);
        drawCell(*painter, row, index.column(), QRectF(place).adjusted(0, 0, 0, -1),
            table_.options_.columns[index.column()].alignment, colors, touch, table_.spinner_);
        painter->setOpacity(1);
        if (hasFocus && touch.focused.column < 0)
            drawRowFocus(*painter, place, index.column(), colors);
    }

private:
    void keepCornersRound(QPainter& painter, const QRect& place) const
    {
        constexpr int radius = 7;
        const QRect all = table_.viewport()->rect();
        if (!table_.options_.hasFrame || place.bottom() < all.bottom() - radius)
            return;
        QPainterPath shape;
        shape.addRoundedRect(all.adjusted(0, -radius, 0, 0), radius, radius);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setClipPath(shape, Qt::IntersectClip);
    }

    void drawRowFocus(QPainter& painter, const QRect& place, int column, const UiColors& colors) const
    {
        painter.fillRect(place.left(), place.top(), place.width(), 2, colors.accent);
        painter.fillRect(place.left(), place.bottom() - 2, place.width(), 2, colors.accent);
        if (column == 0)
            painter.fillRect(place.left(), place.top(), 2, place.height(), colors.accent);
        if (column == table_.options_.columns.size() - 1)
            painter.fillRect(place.right() - 1, place.top(), 2, place.height(), colors.accent);
    }

    DataTable& table_;
};

class DataTable::Header : public QHeaderView {
public:
    explicit Header(DataTable& table) : QHeaderView(Qt::Horizontal, &table), table_(table)
    {
        setSectionResizeMode(Fixed);
        setFixedHeight(table.options_.headerHeight);
        viewport()->setAutoFillBackground(false);
    }

protected:
    void paintSection(QPainter* painter, const QRect& place, int section) const override
    {
        constexpr int padding = 12;
        const TableColumn& column = table_.options_.columns[section];
        const UiColors& colors = colorsOf(this);
        TextLines title;
        title.layOut(column.title, textFont(12, Weight::bold), place.width() - 2 * padding, 2, column.alignment);
        painter->setPen(colors.secondaryText);
        title.draw(*painter, QPointF(place.left() + padding, (place.height() - title.height()) / 2));
        painter->fillRect(place.left(), place.bottom(), place.width(), 1, colors.outline);
    }

private:
    DataTable& table_;
};

DataTable::DataTable(DataTableOptions options, QWidget* parent)
    : QTableView(parent), options_(std::move(options)), model_(new Model(*this)), spinner_(viewport())
{
    setFrameStyle(options_.hasFrame ? int(Box) : int(NoFrame));
    setLineWidth(1);
    setShowGrid(false);
    setSelectionMode(NoSelection);
    setEditTriggers(NoEditTriggers);
    setTabKeyNavigation(false);
    setMouseTracking(true);
    setVerticalScrollMode(ScrollPerPixel);
    setHorizontalScrollMode(ScrollPerPixel);
    setCornerButtonEnabled(false);
    viewport()->setAutoFillBackground(false);
    setItemDelegate(new Painter(*this));
    setHorizontalHeader(new Header(*this));
    verticalHeader()->hide();
    verticalHeader()->setSectionResizeMode(QHeaderView::Fixed);
    verticalHeader()->setMinimumSectionSize(1);
    if (options_.rowHeight)
        verticalHeader()->setDefaultSectionSize(options_.rowHeight);
    setModel(model_);
    setSizePolicy(QSizePolicy::Expanding, options_.mostRowsHeight ? QSizePolicy::Fixed : QSizePolicy::Expanding);
}

DataTable::~DataTable() = default;

void DataTable::show(const TableSource& source)
{
    const QString current = source_.keys.value(currentIndex().row());
    const QPoint place(horizontalScrollBar()->value(), verticalScrollBar()->value());
    model_->reset([&] {
        source_ = source;
        rows_.clear();
        hasBusyButtons_ = false;
    });
    placeColumns();
    updateGeometry();
    if (const auto row = source_.keys.indexOf(current); !current.isEmpty() && row >= 0)
        selectionModel()->setCurrentIndex(model_->index(int(row), 0), QItemSelectionModel::NoUpdate);
    executeDelayedItemsLayout(); // the range of the bars
    horizontalScrollBar()->setValue(place.x());
    verticalScrollBar()->setValue(place.y());
    const int last = rowAt(viewport()->height() - 1);
    for (int row = std::max(0, rowAt(0)); row < (last < 0 ? source_.keys.size() : last + 1); ++row)
        this->row(row);
    spinner_.setActive(hasBusyButtons_);
}

const TableRow& DataTable::row(int index) const
{
    if (TableRow* known = rows_.object(index))
        return *known;
    auto* made = new TableRow(source_.rowAt(index));
    if (std::ranges::any_of(made->cells,
            [](const TableCell& cell) { return std::ranges::any_of(cell.buttons, &TableButton::isBusy); })) {
        hasBusyButtons_ = true;
        spinner_.setActive(true);
    }
    rows_.insert(index, made);
    return *made;
}

QSize DataTable::sizeHint() const
{
    int rows = 0;
    for (int row = 0; row < source_.keys.size() && (!options_.mostRowsHeight || rows < options_.mostRowsHeight); ++row)
        rows += rowHeight(row);
    if (options_.mostRowsHeight)
        rows = std::min(std::max(rows, options_.rowHeight), options_.mostRowsHeight);
    const bool isWide = options_.leastWidth > viewport()->width();
    const int bar = isWide ? horizontalScrollBar()->sizeHint().height() : 0;
    return {std::max(options_.leastWidth, 400), rows + options_.headerHeight + bar + 2 * frameWidth()};
}

void DataTable::placeColumns()
{
    const int width = std::max(viewport()->width(), options_.leastWidth);
    int rest = width, shares = 0;
    for (const TableColumn& column : options_.columns) {
        rest -= column.width;
        shares += column.width ? 0 : column.share;
    }
    for (int i = 0; i < options_.columns.size(); ++i) {
        const TableColumn& column = options_.columns[i];
        int own = column.width;
        if (!own) { // the last one takes what rounding left over
            own = std::max(40, shares > column.share ? rest * column.share / shares : rest);
            rest -= own;
            shares -= column.share;
        }
        horizontalHeader()->resizeSection(i, own);
    }
    if (options_.rowHeight)
        return;
    for (int row = 0; row < source_.keys.size(); ++row) {
        int height = 40;
        for (int i = 0; i < this->row(row).cells.size(); ++i)
            height = std::max(height, heightOf(this->row(row).cells[i], columnWidth(i)) + 1);
        verticalHeader()->resizeSection(row, height);
    }
}

void DataTable::resizeEvent(QResizeEvent* event)
{
    QTableView::resizeEvent(event);
    if (event->size().width() == event->oldSize().width())
        return;
    placeColumns();
    if (!options_.rowHeight)
        updateGeometry(); // texts wrap in another way
}

static bool hasPartNamed(const TableRow& row, const QString& name) // placing the parts costs far more
{
    return std::ranges::any_of(row.cells, [&name](const TableCell& cell) {
        return cell.markHint == name || std::ranges::any_of(cell.buttons, [&name](const TableButton& button) {
            return QStringList{button.elementKey, button.text, button.hint}.contains(name);
        });
    });
}

PaintedPart DataTable::findPart(const QString& textOrKey)
{
    for (int row = 0; row < source_.keys.size(); ++row)
        for (const TablePart& part : hasPartNamed(this->row(row), textOrKey) ? partsIn(row) : QList<TablePart>()) {
            const TableCell& cell = this->row(row).cells[part.column];
            const TableButton button = part.button < 0 ? TableButton{} : cell.buttons[part.button];
            const QStringList names{button.elementKey, button.text, part.button < 0 ? cell.markHint : button.hint};
            if (textOrKey.isEmpty() || !names.contains(textOrKey))
                continue;
            scrollTo(model_->index(row, part.column));
            for (const TablePart& shown : partsIn(row)) // where it is now
                if (shown == part)
                    return {viewport(), shown.place.toAlignedRect(), isEnabled(row, part)};
        }
    return {};
}

QList<TablePart> DataTable::partsIn(int row) const
{
    QList<TablePart> parts;
    if (row < 0)
        return parts;
    const QList<TableCell>& cells = this->row(row).cells;
    for (int column = 0; column < cells.size(); ++column)
        parts += partsOf(cells[column], column, QRectF(visualRect(model_->index(row, column))).adjusted(0, 0, 0, -1),
            options_.columns[column].alignment);
    return parts;
}

TablePart DataTable::partAt(int row, const QPoint& point) const
{
    for (const TablePart& part : partsIn(row))
        if (part.place.contains(point))
            return part;
    return {};
}

bool DataTable::isEnabled(int row, const TablePart& part) const
{
    const TableRow& shown = this->row(row);
    const TableCell& cell = shown.cells[part.column];
    if (shown.isBusy || !QWidget::isEnabled())
        return false;
    return part.button < 0 ? cell.isMarkEnabled
                           : cell.buttons[part.button].isEnabled && !cell.buttons[part.button].isBusy;
}

void DataTable::press(int row, const TablePart& part)
{
    const QString key = source_.keys[row];
    if (part.column < 0) {
        if (options_.isClickable)
            emit rowPressed(key);
        return;
    }
    if (!isEnabled(row, part))
        return;
    const TableCell cell = this->row(row).cells[part.column]; // who hears of it may replace the rows
    if (part.button < 0)
        emit marked(key, part.column, !cell.isMarked);
    else
        emit buttonPressed(key, cell.buttons[part.button].name);
}

TablePart DataTable::onlyButtonIn(int row) const
{
    const QList<TablePart> parts = options_.isClickable ? QList<TablePart>() : partsIn(row);
    return parts.size() == 1 && parts.first().button >= 0 ? parts.first() : TablePart();
}

void DataTable::updateRow(int row)
{
    if (row >= 0)
        viewport()->update(0, rowViewportPosition(row), viewport()->width(), rowHeight(row));
}

void DataTable::hover(int row, const TablePart& part)
{
    if (row == hoveredRow_ && part == touch_.hovered)
        return;
    updateRow(hoveredRow_);
    hoveredRow_ = row;
    touch_.hovered = part;
    updateRow(row);
    const bool isHand = row >= 0 && (part.column < 0 ? options_.isClickable : isEnabled(row, part));
    viewport()->setCursor(isHand ? Qt::PointingHandCursor : Qt::ArrowCursor);
}

void DataTable::mouseMoveEvent(QMouseEvent* event)
{
    const QPoint point = event->position().toPoint();
    const int row = rowAt(point.y());
    hover(row, partAt(row, point));
}

void DataTable::mousePressEvent(QMouseEvent* event)
{
    const QPoint point = event->position().toPoint();
    const int row = rowAt(point.y());
    if (event->button() != Qt::LeftButton || row < 0)
        return;
    pressedRow_ = row;
    lastPressed_ = source_.keys[row];
    touch_.pressed = partAt(row, point);
    selectionModel()->setCurrentIndex(model_->index(row, 0), QItemSelectionModel::NoUpdate);
    updateRow(row);
}

void DataTable::mouseReleaseEvent(QMouseEvent* event)
{
    const QPoint point = event->position().toPoint();
    const int row = std::exchange(pressedRow_, -1);
    const TablePart part = std::exchange(touch_.pressed, {});
    updateRow(row);
    if (event->button() == Qt::LeftButton && row >= 0 && row == rowAt(point.y()) && part == partAt(row, point))
        press(row, part);
}

// The first click may have taken its row away: the second one is not meant for the row that follows.
void DataTable::mouseDoubleClickEvent(QMouseEvent* event)
{
    const int row = rowAt(event->position().toPoint().y());
    if (row >= 0 && source_.keys[row] == lastPressed_)
        mousePressEvent(event);
}

void DataTable::contextMenuEvent(QContextMenuEvent* event)
{
    const bool isFromKeyboard = event->reason() == QContextMenuEvent::Keyboard;
    const int row = isFromKeyboard ? currentIndex().row() : rowAt(event->pos().y());
    if (row < 0 || this->row(row).isBusy)
        return event->ignore();
    const QPoint point = isFromKeyboard ? visualRect(model_->index(row, 0)).center() : event->pos();
    emit menuWanted(source_.keys[row], viewport()->mapTo(this, point));
}

// Left and right go from one thing in the row to the next; the row itself comes before the first.
void DataTable::movePartFocus(int step)
{
    const QList<TablePart> parts = partsIn(currentIndex().row());
    const qsizetype next = parts.indexOf(touch_.focused) + step;
    touch_.focused = parts.value(std::min(next, parts.size() - 1));
    selectionModel()->setCurrentIndex( // screen readers hear of the cell
        model_->index(currentIndex().row(), std::max(0, touch_.focused.column)), QItemSelectionModel::NoUpdate);
    updateRow(currentIndex().row());
}

// A table that is higher than the page behind it scrolls there as well.
void DataTable::bringCurrentRowIntoSight()
{
    const QRect row = visualRect(currentIndex());
    for (QWidget* outer = parentWidget(); outer; outer = outer->parentWidget())
        if (auto* page = qobject_cast<QScrollArea*>(outer))
            page->ensureVisible(0, viewport()->mapTo(page->widget(), row.center()).y(), 0, row.height());
}

void DataTable::keyPressEvent(QKeyEvent* event)
{
    const int row = currentIndex().row();
    switch (event->key()) {
    case Qt::Key_Left:
        return movePartFocus(-1);
    case Qt::Key_Right:
        return movePartFocus(1);
    case Qt::Key_Home:
    case Qt::Key_End:
        touch_.focused = {};
        setCurrentIndex(model_->index(event->key() == Qt::Key_Home ? 0 : model_->rowCount({}) - 1, 0));
        return bringCurrentRowIntoSight();
    case Qt::Key_Return:
    case Qt::Key_Enter:
    case Qt::Key_Space:
        if (row >= 0)
            press(row, touch_.focused.column < 0 ? onlyButtonIn(row) : touch_.focused);
        return;
    default:
        QTableView::keyPressEvent(event);
        viewport()->update();
        bringCurrentRowIntoSight();
    }
}

void DataTable::focusInEvent(QFocusEvent* event)
{
    QTableView::focusInEvent(event);
    if (!currentIndex().isValid() && showsFocusRing(*this))
        selectionModel()->setCurrentIndex(model_->index(0, 0), QItemSelectionModel::NoUpdate);
    viewport()->update();
}

QString DataTable::hintAt(int row, const QPoint& point) const
{
    const int column = columnAt(point.x());
    if (row < 0 || column < 0 || column >= this->row(row).cells.size())
        return {};
    const TableCell& cell = this->row(row).cells[column];
    const TablePart part = partAt(row, point);
    if (part.column < 0)
        return cell.hint;
    return part.button < 0 ? cell.markHint : cell.buttons[part.button].hint;
}

bool DataTable::viewportEvent(QEvent* event)
{
    if (event->type() == QEvent::Leave)
        hover(-1, {});
    if (event->type() != QEvent::ToolTip)
        return QTableView::viewportEvent(event);
    const QPoint point = static_cast<QHelpEvent*>(event)->pos();
    const int row = rowAt(point.y());
    const TablePart part = partAt(row, point);
    const QRectF place = part.column < 0 ? QRectF(visualRect(indexAt(point))) : part.place;
    showHint(viewport(), place.toAlignedRect(), hintAt(row, point));
    return true;
}

bool DataTable::event(QEvent* event)
{
    if (event->type() != QEvent::Paint || !options_.hasFrame)
        return QTableView::event(event);
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    drawBox(painter, rect(), 8, colors.surface, colors.outline);
    return true;
}
