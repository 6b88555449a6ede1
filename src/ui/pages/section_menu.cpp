/*
 * Shows entries as checkable tiles in a scroll area, in a column or a strip, and reports a press
 * through `chosen`. `setEntries` and `setStrip` both lead to `showEntries`, which matches tiles to
 * entries by key, fills them and lays them out anew when their order has changed. A press leaves
 * the current tile as it is: the owner answers with `setCurrent`, which marks the tiles and
 * scrolls to the new one. Arrow keys come in through the event filter on the tiles and move only
 * the focus.
 */
#include "ui/pages/section_menu.h"

#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/layouts.h"
#include "ui/overlays/hint.h"
#include "ui/pressable.h"
#include "ui/theme/animate.h"
#include "ui/theme/painting.h"

#include <QKeyEvent>
#include <QPainter>
#include <QPointer>
#include <QScrollBar>
#include <QTimer>

using namespace Qt::StringLiterals;

// One tile lives as long as its key stays in the list, so `show` may run many times on it and sets
// each part anew, also what a former entry state has hidden or narrowed.
class SectionMenu::Tile : public Pressable {
public:
    static constexpr int stripWidth = 176;

    Tile()
        : icon_(new IconView({}, 22)), title_(new ElidedLabel), detail_(new ElidedLabel),
          mark_(new IconView(u"warning"_s, 18, &UiColors::attention)),
          layout_(withGap(new QBoxLayout(QBoxLayout::LeftToRight, this), 12, {12, 10, 12, 10}))
    {
        setCursor(Qt::PointingHandCursor);
        setCheckable(true); // so that a screen reader tells which one is chosen
        texts_ = withGap(new QVBoxLayout, 2);
        texts_->addWidget(title_);
        texts_->addWidget(detail_);
        layout_->addWidget(icon_, 0, Qt::AlignCenter);
        layout_->addLayout(texts_, 1);
        layout_->addWidget(mark_, 0, Qt::AlignCenter);
    }

    void show(const SectionMenuEntry& entry, bool isCompact, qsizetype number, qsizetype count)
    {
        key = entry.key;
        isMarked_ = entry.needsAttention;
        const QString second = entry.status.isEmpty() ? entry.description : entry.status;
        title_->setText(isCompact && !entry.shortTitle.isEmpty() ? entry.shortTitle : entry.title);
        detail_->setText(second);
        detail_->setVisible(!isCompact && !second.isEmpty());
        // The compact form has no room for `mark_`, so the warning takes the place of the entry's
        // own icon.
        icon_->setIcon(isCompact && isMarked_ ? u"warning"_s : entry.icon);
        mark_->setVisible(!isCompact && isMarked_);
        const QString why = isMarked_ ? u"Требует внимания"_s : QString();
        setHint(this, why);
        setAccessibleDescription(why);
        // A screen reader hears the full title and the second text even where the compact tile
        // shows a short title and no details.
        setAccessibleName(u"%1, %2, категория %3 из %4"_s.arg(entry.title, second).arg(number).arg(count));
        arrange(isCompact);
        colour();
    }
    void setCurrent(bool isCurrent)
    {
        setChecked(isCurrent);
        setFocusPolicy(isCurrent ? Qt::StrongFocus : Qt::ClickFocus); // Tab stops once, the arrows go on from there
        colour();
    }

    QString key;

protected:
    // A checkable button would otherwise toggle itself at a press, before the owner has agreed to
    // change the section.
    void nextCheckState() override { } // the owner decides

    void paintEvent(QPaintEvent* /*event*/) override
    {
        const UiColors& colors = colorsOf(this);
        QPainter painter(this);
        if (isChecked())
            drawBox(painter, rect(), 8, mixed(colors.surface, colors.main, 0.12));
        drawBox(painter, rect(), 8, stateLayer(colors.text));
        if (showsFocus())
            drawFocusRing(painter, rect(), 8, colors);
    }

private:
    void arrange(bool isCompact)
    {
        layout_->setDirection(isCompact ? QBoxLayout::TopToBottom : QBoxLayout::LeftToRight);
        layout_->setSpacing(isCompact ? 4 : 12);
        setMinimumWidth(isCompact ? stripWidth : 0);
        setMaximumWidth(isCompact ? stripWidth : QWIDGETSIZE_MAX);
        setSizePolicy(isCompact ? QSizePolicy::Fixed : QSizePolicy::Expanding, QSizePolicy::Preferred);
        title_->setLook({.weight = Weight::bold,
            .lines = isCompact ? 4 : 2,
            .alignment = isCompact ? Qt::AlignHCenter : Qt::AlignLeft});
        detail_->setLook({.size = 12, .color = &UiColors::secondaryText, .lines = 2});
    }
    void colour()
    {
        title_->setColor(isChecked() ? &UiColors::main : &UiColors::text);
        // Attention goes before the current state: a marked current tile has a title in the main
        // colour but an icon in the attention colour.
        icon_->setColor(isMarked_ ? &UiColors::attention : isChecked() ? &UiColors::main : &UiColors::secondaryText);
    }

    IconView* icon_;
    ElidedLabel *title_, *detail_;
    IconView* mark_;
    QBoxLayout* layout_;
    QVBoxLayout* texts_;
    bool isMarked_ = false;
};

SectionMenu::SectionMenu(const QString& namePrefix, QWidget* parent) : QScrollArea(parent), namePrefix_(namePrefix)
{
    auto* canvas = new QWidget;
    layout_ = withGap(new QBoxLayout(QBoxLayout::TopToBottom, canvas), 4);
    setWidget(canvas);
    setWidgetResizable(true);
    setFrameShape(NoFrame);
    setFocusPolicy(Qt::NoFocus);
    canvas->setAutoFillBackground(false);
    viewport()->setAutoFillBackground(false);
    // It needs `layout_` and the canvas, since `showEntries` reads both, so it comes last.
    setStrip(false);
}

void SectionMenu::setEntries(const QList<SectionMenuEntry>& entries)
{
    // `entries_` already holds the new list when `showEntries` reads it. An equal list, compared
    // field by field, costs no work.
    if (std::exchange(entries_, entries) != entries)
        showEntries();
}

void SectionMenu::showEntries()
{
    QList<Tile*> tiles;
    for (const SectionMenuEntry& entry : std::as_const(entries_)) {
        const auto known = std::ranges::find(tiles_, entry.key, &Tile::key);
        Tile* tile = known == tiles_.end() ? makeTile(entry.key) : *known;
        tiles.append(tile);
        // The tile is appended first, so the size of the list is its number counted from one: the
        // third of five entries gets 3 and 5.
        tile->show(entry, isCompact_, tiles.size(), entries_.size());
    }
    for (Tile* tile : std::as_const(tiles_))
        if (!tiles.contains(tile)) {
            // The tile may be the sender of the press that led here, so it is only hidden now and
            // deleted once control is back in the event loop. A removed tile makes the two lists
            // differ, so `tiles_` is replaced below and does not keep it.
            tile->hide();
            tile->deleteLater();
        }
    if (tiles != tiles_) {
        // This deletes the layout items, not the tiles in them, which go back in their new order.
        while (layout_->count() > 0)
            delete layout_->takeAt(0);
        for (Tile* tile : std::as_const(tiles))
            layout_->addWidget(tile);
        layout_->addStretch(1);
        tiles_ = tiles;
        for (qsizetype i = 1; i < tiles_.size(); ++i)
            setTabOrder(tiles_[i - 1], tiles_[i]);
    }
    // `setCurrent` may have been called before its tile existed, and it returns early for the same
    // key, so new tiles learn their state here.
    for (Tile* tile : std::as_const(tiles_))
        tile->setCurrent(tile->key == current_);
    widget()->setMinimumWidth(isStrip_ ? layout_->sizeHint().width() : 0); // it scrolls before a text is broken
    updateGeometry();
}

SectionMenu::Tile* SectionMenu::makeTile(const QString& key)
{
    auto* tile = new Tile;
    tile->setObjectName(namePrefix_ + key);
    tile->installEventFilter(this);
    connect(tile, &Tile::clicked, this, [this, tile] { emit chosen(tile->key); });
    return tile;
}

void SectionMenu::setCurrent(const QString& key)
{
    // Setting the same key again does not scroll, so the place that the user has scrolled to is
    // kept.
    if (std::exchange(current_, key) == key)
        return;
    for (Tile* tile : std::as_const(tiles_)) {
        tile->setCurrent(tile->key == key);
        if (tile->key == key)
            reveal(tile);
    }
}

void SectionMenu::setStrip(bool isStrip, bool hasDescriptions)
{
    isStrip_ = isStrip;
    isCompact_ = isStrip && !hasDescriptions;
    layout_->setDirection(isStrip ? QBoxLayout::LeftToRight : QBoxLayout::TopToBottom);
    layout_->setContentsMargins(0, spaceAbove_, isStrip ? 0 : 8, 0); // for the scroll bar
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setVerticalScrollBarPolicy(isStrip ? Qt::ScrollBarAlwaysOff : Qt::ScrollBarAsNeeded);
    setSizePolicy(
        isStrip ? QSizePolicy::Expanding : QSizePolicy::Fixed, isStrip ? QSizePolicy::Fixed : QSizePolicy::Expanding);
    // Even with the same entries the tiles must be filled again, because their texts, icons and
    // widths depend on `isCompact_`.
    showEntries();
}

void SectionMenu::setSpaceAbove(int space)
{
    spaceAbove_ = space;
    // `hasDescriptions` is not stored but follows from the two flags: a strip that is not compact
    // has them. For a column the value makes no difference.
    setStrip(isStrip_, isStrip_ && !isCompact_);
}

QSize SectionMenu::sizeHint() const
{
    if (isStrip_)
        return widget()->sizeHint();
    // An owner may narrow the column through its maximum width: with 240 the height is measured
    // for texts wrapped at 240, not at 292.
    const int width = std::min(columnWidth, maximumWidth());
    return {width, layout_->totalHeightForWidth(width)}; // a description may take two lines
}

QSize SectionMenu::minimumSizeHint() const
{
    constexpr int least = 80;
    // The menu may shrink to 80 along the direction in which it scrolls; across it there is no
    // scroll bar, so the full size is asked for.
    return isStrip_ ? QSize(least, widget()->sizeHint().height()) : QSize(columnWidth, least);
}

bool SectionMenu::eventFilter(QObject* watched, QEvent* event)
{
    if (event->type() == QEvent::KeyPress) {
        const int key = static_cast<QKeyEvent*>(event)->key();
        // Only the arrows along the menu are taken, also at its ends, where `step` does nothing.
        // In a strip Up and Down go on to the base class.
        if (key == (isStrip_ ? Qt::Key_Right : Qt::Key_Down) || key == (isStrip_ ? Qt::Key_Left : Qt::Key_Up)) {
            step(static_cast<QWidget*>(watched), key == Qt::Key_Right || key == Qt::Key_Down ? 1 : -1);
            return true;
        }
    }
    return QScrollArea::eventFilter(watched, event);
}

void SectionMenu::wheelEvent(QWheelEvent* event)
{
    if (!isStrip_)
        return QScrollArea::wheelEvent(event);
    // Touchpads may give pixels; otherwise a common wheel notch of 120 becomes 60 pixels. A turn
    // without a sideways part moves the strip by its vertical part.
    const QPoint turn = event->pixelDelta().isNull() ? event->angleDelta() / 2 : event->pixelDelta();
    QScrollBar& bar = *horizontalScrollBar();
    const int before = bar.value();
    bar.setValue(before - (turn.x() ? turn.x() : turn.y()));
    // At the end of the strip the event stays unaccepted, so the page around it can scroll.
    event->setAccepted(bar.value() != before);
}

// The entry comes into the middle, after the layout pass that makes or moves it.
void SectionMenu::reveal(QWidget* tile)
{
    QTimer::singleShot(0, this, [this, target = QPointer(tile)] {
        // The tile may have been deleted before this turn came.
        if (!target)
            return;
        QScrollBar* bar = isStrip_ ? horizontalScrollBar() : verticalScrollBar();
        const QPoint middle = target->geometry().center();
        const int wanted = isStrip_ ? middle.x() - viewport()->width() / 2 : middle.y() - viewport()->height() / 2;
        // Tiles near an end cannot reach the middle: a centre at 87 in a viewport 600 wide wants
        // -213, which is clamped to the bar's minimum.
        const int from = bar->value(), way = std::clamp(wanted, bar->minimum(), bar->maximum()) - from;
        animate(bar, isVisible() ? 180 : 0, [=](qreal share) { bar->setValue(from + qRound(way * share)); });
    });
}

void SectionMenu::step(QWidget* from, int by)
{
    const auto place = std::ranges::find(tiles_, from);
    const qsizetype next = place - tiles_.begin() + by;
    // The focus does not wrap around, and it stops before a disabled tile instead of skipping it.
    if (next < 0 || next >= tiles_.size() || !tiles_[next]->isEnabled())
        return;
    tiles_[next]->setFocus(Qt::TabFocusReason);
    ensureWidgetVisible(tiles_[next]);
}
