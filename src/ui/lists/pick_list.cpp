#include "ui/lists/pick_list.h"

#include "ui/theme/colors.h"
#include "ui/theme/fonts.h"
#include "ui/theme/icons.h"
#include "ui/theme/painting.h"

#include <QAbstractListModel>
#include <QKeyEvent>
#include <QPainter>
#include <QScrollBar>
#include <QStyledItemDelegate>

using namespace Qt::StringLiterals;

static constexpr int padding = 12, pictogram = 20, mark = 18, oneLine = 48, twoLines = 56;

class PickList::Model : public QAbstractListModel {
public:
    explicit Model(PickList& list) : QAbstractListModel(&list), list_(list) { }

    void replace(const QList<Choice>& choices)
    {
        const bool isLonger = choices.size() > list_.choices_.size()
            && std::ranges::equal(list_.choices_, choices.first(list_.choices_.size()), {}, &Choice::key, &Choice::key);
        if (isLonger && !list_.choices_.isEmpty()) { // another page: nothing that is there moves
            beginInsertRows({}, int(list_.choices_.size()), int(choices.size()) - 1);
            list_.choices_ = choices;
            return endInsertRows();
        }
        beginResetModel();
        list_.choices_ = choices;
        endResetModel();
    }
    int rowCount(const QModelIndex& parent) const override { return parent.isValid() ? 0 : int(list_.choices_.size()); }
    QVariant data(const QModelIndex& index, int role) const override
    {
        if (!index.isValid()) // Ctrl+C asks for the current row, also when there is none
            return {};
        const Choice& choice = list_.choices_[index.row()];
        if (role == Qt::DisplayRole)
            return choice.text;
        if (role == Qt::AccessibleDescriptionRole)
            return choice.detail;
        return role == Qt::UserRole ? choice.elementKey : QVariant();
    }
    Qt::ItemFlags flags(const QModelIndex& index) const override
    {
        const bool isEnabled = index.isValid() && list_.choices_[index.row()].isEnabled;
        return isEnabled ? Qt::ItemIsEnabled | Qt::ItemIsSelectable : Qt::NoItemFlags;
    }

private:
    PickList& list_;
};

class PickList::Painter : public QStyledItemDelegate {
public:
    explicit Painter(PickList& list) : QStyledItemDelegate(&list), list_(list) { }

    QSize sizeHint(const QStyleOptionViewItem& /*option*/, const QModelIndex& index) const override
    {
        return {0, list_.choices_[index.row()].detail.isEmpty() ? oneLine : twoLines};
    }

    void paint(QPainter* painter, const QStyleOptionViewItem& option, const QModelIndex& index) const override
    {
        const Choice& choice = list_.choices_[index.row()];
        const UiColors& colors = colorsOf(&list_);
        const QRect place = option.rect;
        if (index.row() + 1 < list_.choices_.size())
            painter->fillRect(place.left(), place.bottom(), place.width(), 1, colors.outline);
        const bool isAtHand = index.row() == list_.hoveredRow_
            || (list_.hasFocus() && list_.hoveredRow_ < 0 && index == list_.currentIndex());
        if (isAtHand && choice.isEnabled)
            painter->fillRect(place.adjusted(0, 0, 0, -1), faded(colors.text, hoverShare * 1.5));
        painter->setOpacity(choice.isEnabled ? 1 : disabledShare);
        drawChoice(*painter, QRectF(place).adjusted(padding, 0, -padding, -1), choice, colors);
        painter->setOpacity(1);
    }

private:
    void drawChoice(QPainter& painter, QRectF place, const Choice& choice, const UiColors& colors) const
    {
        const qreal middle = place.center().y();
        if (!choice.picture.isNull()) {
            const QSizeF size = choice.picture.deviceIndependentSize();
            painter.drawPixmap(QPointF(place.left(), middle - size.height() / 2), choice.picture);
            place.setLeft(place.left() + size.width() + padding);
        } else if (!choice.icon.isEmpty()) {
            drawIcon(painter, QRectF(place.left(), middle - pictogram / 2, pictogram, pictogram), choice.icon,
                colors.secondaryText);
            place.setLeft(place.left() + pictogram + padding);
        }
        const bool isCurrent = choice.key == list_.current_;
        if (isCurrent)
            drawIcon(painter, QRectF(place.right() - mark, middle - mark / 2, mark, mark), u"check"_s, colors.main);
        place.setRight(place.right() - mark - padding);
        painter.setFont(textFont(14, isCurrent ? Weight::medium : Weight::normal));
        painter.setPen(colors.text);
        if (choice.detail.isEmpty())
            return drawLine(painter, place, choice.text);
        drawLine(painter, QRectF(place.left(), middle - 19, place.width(), 20), choice.text);
        painter.setFont(textFont(12));
        painter.setPen(colors.secondaryText);
        drawLine(painter, QRectF(place.left(), middle + 1, place.width(), 16), choice.detail);
    }

    PickList& list_;
};

PickList::PickList(QWidget* parent) : QListView(parent), model_(new Model(*this))
{
    setModel(model_);
    setItemDelegate(new Painter(*this));
    setFrameShape(NoFrame);
    setMouseTracking(true);
    setSelectionMode(NoSelection);
    setEditTriggers(NoEditTriggers);
    setVerticalScrollMode(ScrollPerPixel);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    viewport()->setAutoFillBackground(false);
    connect(this, &QListView::entered, this, [this](const QModelIndex& index) {
        hoveredRow_ = index.row();
        viewport()->setCursor(choices_[index.row()].isEnabled ? Qt::PointingHandCursor : Qt::ArrowCursor);
        viewport()->update();
    });
    const auto look = [this] {
        const QScrollBar& bar = *verticalScrollBar();
        if (!choices_.isEmpty() && bar.value() + bar.pageStep() / 2 >= bar.maximum())
            emit endNeared();
    };
    connect(verticalScrollBar(), &QScrollBar::valueChanged, this, look);
}

void PickList::show(const QList<Choice>& choices)
{
    const int place = verticalScrollBar()->value();
    hoveredRow_ = -1;
    model_->replace(choices);
    executeDelayedItemsLayout();
    verticalScrollBar()->setValue(place);
}

void PickList::setCurrent(const QString& key)
{
    current_ = key;
    const auto found = std::ranges::find(choices_, key, &Choice::key);
    if (found != choices_.end()) {
        setCurrentIndex(model_->index(int(found - choices_.begin())));
        scrollTo(currentIndex(), PositionAtCenter);
    }
    viewport()->update();
}

void PickList::choose(const QModelIndex& index)
{
    if (index.isValid() && choices_[index.row()].isEnabled)
        emit chosen(QString(choices_[index.row()].key));
}

void PickList::keyPressEvent(QKeyEvent* event)
{
    hoveredRow_ = -1;
    if (event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter || event->key() == Qt::Key_Space)
        choose(currentIndex());
    else
        QListView::keyPressEvent(event);
}

void PickList::mouseReleaseEvent(QMouseEvent* event)
{
    const QPoint place = event->position().toPoint(); // outside lie the rows that are out of sight
    if (event->button() == Qt::LeftButton && viewport()->rect().contains(place))
        choose(indexAt(place));
}

void PickList::leaveEvent(QEvent* event)
{
    hoveredRow_ = -1;
    viewport()->update();
    QListView::leaveEvent(event);
}

void PickList::currentChanged(const QModelIndex& current, const QModelIndex& previous)
{
    QListView::currentChanged(current, previous);
    viewport()->update();
}
