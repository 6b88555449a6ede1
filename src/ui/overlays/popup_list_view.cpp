#include "ui/overlays/popup_list_view.h"

#include "ui/display/text_lines.h"
#include "ui/pressable.h"
#include "ui/theme/fonts.h"
#include "ui/theme/icons.h"
#include "ui/theme/painting.h"

#include <QApplication>
#include <QKeyEvent>
#include <QPainter>
#include <QPainterPath>
#include <QStandardItemModel>

#include <cmath>

using namespace Qt::StringLiterals;

static constexpr int pictogram = 20, rowGap = 12, sidePadding = 16, markWidth = 16, menuPadding = 6;

static int heightOf(const PopupRow& row, const PopupListLook& look)
{
    if (row.height)
        return row.height;
    switch (row.kind) {
    case PopupRow::Kind::divider:
        return look.rowHeight < 40 ? 9 : 16;
    case PopupRow::Kind::heading:
        return row.detail.isEmpty() ? std::min(look.rowHeight, 32) : 48;
    case PopupRow::Kind::choice:
        break;
    }
    return row.detail.isEmpty() ? look.rowHeight : std::max(look.rowHeight, 52);
}

class PopupListView::Painter : public QStyledItemDelegate {
public:
    explicit Painter(PopupListView& view) : QStyledItemDelegate(&view), view_(view) { }

    QSize sizeHint(const QStyleOptionViewItem& /*option*/, const QModelIndex& index) const override
    {
        return {0, heightOf(view_.rows_[index.row()], view_.look_)};
    }

    void paint(QPainter* painter, const QStyleOptionViewItem& option, const QModelIndex& index) const override
    {
        const PopupRow& row = view_.rows_[index.row()];
        const UiColors& colors = colorsOf(&view_);
        painter->save();
        painter->setRenderHint(QPainter::Antialiasing);
        QPainterPath shape; // the panel's corners are round
        shape.addRoundedRect(view_.viewport()->rect(), Popup::radius - 1, Popup::radius - 1);
        painter->setClipPath(shape, Qt::IntersectClip);
        if (row.kind == PopupRow::Kind::divider)
            painter->fillRect(
                QRectF(option.rect.left(), option.rect.center().y(), option.rect.width(), 1), colors.outline);
        else
            drawRow(*painter, option.rect, row, glowOf(index.row()), colors);
        painter->restore();
    }

private:
    qreal glowOf(int row) const
    {
        if (row == view_.currentRow())
            return view_.glow_;
        return row == view_.fadingRow_ ? 1 - view_.glow_ : 0;
    }

    void drawRow(QPainter& painter, QRectF place, const PopupRow& row, qreal glow, const UiColors& colors) const
    {
        drawGround(painter, place, row, glow, colors);
        const QColor text = row.isDestructive ? colors.error : colors.text;
        painter.setOpacity(row.isEnabled ? 1 : disabledShare);
        const bool isMenu = view_.look_.isMenu;
        place.adjust(isMenu ? sidePadding : 9, 0, isMenu ? -sidePadding : -12, 0);
        const QColor marked = row.isCurrent ? colors.main : colors.secondaryText;
        drawLeading(painter, place, row,
            row.isDestructive ? colors.error
                : row.isRadio ? marked
                              : colors.secondaryText);
        if (row.isCurrent && !row.isRadio)
            drawIcon(
                painter, QRectF(place.right() - markWidth, place.center().y() - 8, 16, 16), u"check"_s, colors.main);
        if (!isMenu || view_.markedRow_ >= 0)
            place.setRight(place.right() - markWidth - 8);
        if (!row.pictureAfter.isNull()) {
            const QSizeF size = row.pictureAfter.deviceIndependentSize();
            painter.drawPixmap(
                QPointF(place.right() - size.width(), place.center().y() - size.height() / 2), row.pictureAfter);
            place.setRight(place.right() - size.width() - 8);
        }
        drawTexts(painter, place, row, text, colors.secondaryText);
    }

    void drawGround(
        QPainter& painter, const QRectF& place, const PopupRow& row, qreal glow, const UiColors& colors) const
    {
        if (row.tint.ground.isValid())
            drawTint(painter, place, row);
        if (view_.look_.isMenu) {
            painter.fillRect(place, faded(colors.text, glow * 0.07));
            return;
        }
        const qreal resting = row.isCurrent ? 0.14 : 0, hovered = row.isCurrent ? 0.22 : 0.12;
        painter.fillRect(place, faded(colors.main, std::lerp(resting, hovered, glow)));
        painter.fillRect(QRectF(place.left(), place.top(), 3, place.height()),
            faded(colors.main, std::lerp(row.isCurrent ? 0.72 : 0.0, 0.95, glow)));
    }

    static void drawTint(QPainter& painter, const QRectF& place, const PopupRow& row)
    {
        painter.fillRect(place, row.tint.ground);
        if (row.tint.edge.isValid())
            drawBox(painter, place, 0, {}, row.tint.edge);
        if (row.kind == PopupRow::Kind::choice)
            painter.fillRect(QRectF(place.left(), place.top(), 3, place.height()), row.tint.stripe);
        else
            drawBox(painter, QRectF(place.left() + 9, place.center().y() - 7, 3, 14), 1.5, row.tint.stripe);
    }

    static void drawLeading(QPainter& painter, QRectF& place, const PopupRow& row, const QColor& color)
    {
        const qreal middle = place.center().y();
        if (!row.picture.isNull()) {
            const QSizeF size = row.picture.deviceIndependentSize();
            painter.drawPixmap(QPointF(place.left(), middle - size.height() / 2), row.picture);
            place.setLeft(place.left() + size.width() + 8);
        } else if (!row.icon.isEmpty()) {
            drawIcon(painter, QRectF(place.left(), middle - pictogram / 2.0, pictogram, pictogram), row.icon, color);
            place.setLeft(place.left() + pictogram + rowGap);
        }
    }

    void drawTexts(
        QPainter& painter, const QRectF& place, const PopupRow& row, const QColor& text, const QColor& muted) const
    {
        const auto draw = [&](const QRectF& line, const QString& words, const QFont& font, const QColor& color) {
            painter.setFont(font);
            painter.setPen(color);
            painter.drawText(line, Qt::AlignVCenter | Qt::AlignLeft | Qt::TextSingleLine,
                QFontMetricsF(font).elidedText(words, Qt::ElideRight, line.width()));
        };
        const bool isHeading = row.kind == PopupRow::Kind::heading;
        if (isHeading && row.tint.ground.isValid())
            return draw(place.adjusted(11, 0, 0, 0), row.text, textFont(12, Weight::bold), text);
        if (isHeading && row.detail.isEmpty())
            return draw(place, row.text, textFont(12, Weight::medium), muted);
        const QFont font = isHeading ? textFont(14, Weight::bold) : view_.fontOf(row);
        if (row.detail.isEmpty()) {
            const bool hasRoom = place.height() >= 2 * linePitch(font.pixelSize()) + 4;
            if (!hasRoom || QFontMetricsF(font).horizontalAdvance(row.text) <= place.width())
                return draw(place, row.text, font, text);
            TextLines lines; // a long name goes on below
            lines.layOut(row.text, font, int(place.width()), 2);
            painter.setPen(text);
            return lines.draw(painter, {place.left(), std::round(place.center().y() - lines.height() / 2.0)});
        }
        const qreal middle = place.center().y();
        draw({place.left(), middle - 19, place.width(), 20}, row.text, font, text);
        draw({place.left(), middle + 1, place.width(), 16}, row.detail, textFont(12), muted);
    }

    PopupListView& view_;
};

PopupListView::PopupListView(QList<PopupRow> rows, const PopupListLook& look)
    : rows_(std::move(rows)), look_(look), glow_(viewport(), 90)
{
    for (PopupRow& row : rows_)
        if (row.isRadio)
            row.icon = row.isCurrent ? u"radio_button_checked"_s : u"radio_button_unchecked"_s;
    const auto marked = std::ranges::find_if(rows_, &PopupRow::isCurrent);
    markedRow_ = marked == rows_.end() ? -1 : int(marked - rows_.begin());
    auto* model = new QStandardItemModel(int(rows_.size()), 1, this);
    for (int i = 0; i < rows_.size(); ++i) {
        const PopupRow& row = rows_[i];
        auto* item = new QStandardItem(row.text);
        item->setData(row.key, keyRole);
        item->setData(row.isCurrent ? row.text + u", выбрано"_s : row.text, Qt::AccessibleTextRole);
        item->setData(row.detail, Qt::AccessibleDescriptionRole);
        item->setFlags(canChoose(i) ? Qt::ItemIsEnabled | Qt::ItemIsSelectable : Qt::NoItemFlags);
        model->setItem(i, item);
    }
    setModel(model);
    setItemDelegate(new Painter(*this));
    setFrameShape(NoFrame);
    setMouseTracking(true);
    setSelectionMode(NoSelection);
    setEditTriggers(NoEditTriggers);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setVerticalScrollMode(ScrollPerPixel);
    setViewportMargins(0, look.isMenu ? menuPadding : 0, 0, look.isMenu ? menuPadding : 0);
    viewport()->setAutoFillBackground(false);
    viewport()->setCursor(Qt::PointingHandCursor);
    connect(this, &QListView::entered, this,
        [this](const QModelIndex& index) { setCurrentIndex(canChoose(index.row()) ? index : QModelIndex()); });
}

bool PopupListView::canChoose(int row) const
{
    return row >= 0 && row < rows_.size() && rows_[row].kind == PopupRow::Kind::choice && rows_[row].isEnabled;
}

QFont PopupListView::fontOf(const PopupRow& row) const
{
    const Weight resting = look_.isMenu ? Weight::normal : Weight::medium;
    return textFont(look_.textSize, row.isCurrent ? (look_.isMenu ? Weight::medium : Weight::bold) : resting);
}

int PopupListView::widthOf(const PopupRow& row) const
{
    const qreal text = QFontMetricsF(fontOf(row)).horizontalAdvance(row.text);
    const qreal detail = QFontMetricsF(textFont(12)).horizontalAdvance(row.detail);
    const int leading = row.icon.isEmpty() ? row.picture.deviceIndependentSize().toSize().width() : pictogram;
    const int mark = markedRow_ >= 0 ? markWidth + 8 : 0;
    return int(std::ceil(std::max(text, detail))) + (leading ? leading + rowGap : 0) + mark + 2 * sidePadding + 2;
}

QSize PopupListView::sizeHint() const
{
    int width = look_.isMenu ? 160 : 0;
    int height = look_.isMenu ? 2 * menuPadding : 0;
    for (const PopupRow& row : rows_) {
        if (look_.isMenu) // a drop-down is as wide as its field, and may be long
            width = std::max(width, widthOf(row));
        height += heightOf(row, look_);
    }
    return {std::min(width, 400), height};
}

void PopupListView::choose(int row)
{
    if (canChoose(row))
        emit chosen(row);
}

void PopupListView::moveTo(int row, int step)
{
    while (row >= 0 && row < rows_.size() && !canChoose(row))
        row += step;
    if (canChoose(row))
        setCurrentIndex(model()->index(row, 0));
}

void PopupListView::keyPressEvent(QKeyEvent* event)
{
    const int last = int(rows_.size()) - 1, page = std::max(1, viewport()->height() / look_.rowHeight - 1);
    // A menu may have marks in several groups: its keys begin at the top.
    const int start = currentRow() < 0 && !look_.isMenu ? markedRow_ : currentRow();
    switch (event->key()) {
    case Qt::Key_Down:
        return moveTo(start + 1, 1);
    case Qt::Key_Up:
        return moveTo(start < 0 ? last : start - 1, -1);
    case Qt::Key_PageDown:
        return moveTo(std::min(last, start + page), start + page < last ? 1 : -1);
    case Qt::Key_PageUp:
        return moveTo(std::max(0, start - page), start - page > 0 ? -1 : 1);
    case Qt::Key_Home:
        return moveTo(0, 1);
    case Qt::Key_End:
        return moveTo(last, -1);
    case Qt::Key_Return:
    case Qt::Key_Enter:
    case Qt::Key_Space:
        return choose(start);
    case Qt::Key_Tab:
    case Qt::Key_Backtab:
        return emit left();
    default:
        if (event->text().isEmpty() || !event->text().front().isPrint())
            return event->ignore();
        keyboardSearch(event->text());
    }
}

void PopupListView::mouseReleaseEvent(QMouseEvent* event)
{
    const QPoint place = event->position().toPoint(); // outside lie the rows that are out of sight
    if (event->button() == Qt::LeftButton && viewport()->rect().contains(place))
        choose(indexAt(place).row());
}

void PopupListView::leaveEvent(QEvent* event)
{
    setCurrentIndex({});
    QListView::leaveEvent(event);
}

void PopupListView::focusInEvent(QFocusEvent* /*event*/) { } // the view would make the first row the current one

void PopupListView::showEvent(QShowEvent* event)
{
    QListView::showEvent(event);
    const auto* opener = qobject_cast<const Pressable*>(QApplication::focusWidget());
    if (look_.isMenu && opener && opener->showsFocus())
        moveTo(0, 1); // whoever came by keyboard goes on by it
    if (markedRow_ >= 0)
        scrollTo(model()->index(markedRow_, 0), PositionAtCenter);
}

void PopupListView::currentChanged(const QModelIndex& current, const QModelIndex& previous)
{
    QListView::currentChanged(current, previous);
    fadingRow_ = previous.row();
    glow_.jumpTo(0);
    glow_.glideTo(1);
    viewport()->update();
}
