/*
 * Lays out one card for each target of the order in a scrolling page and leads the focus between
 * them. refresh() is the centre: it makes new cards if the targets have changed, fits the grid to
 * the widget and passes the common scale to the cards. It runs on each resize and on a new scale
 * choice, and has to be called when the state changes. Presses on cards are passed on as signals
 * with the target's key, so this class changes no plan itself.
 */
#include "glazing_bars/sketch/overall_sketch.h"

#include "ui/focus/tab_order.h"
#include "ui/pages/state_panel.h"

#include <QApplication>
#include <QKeyEvent>
#include <QScrollBar>

#include <algorithm>

using namespace Qt::StringLiterals;

OverallSketch::OverallSketch(const GlazingBarLayoutState& state, QWidget* parent)
    : QScrollArea(parent), state_(state), page_(new QWidget),
      empty_(new StatePanel({.icon = u"layers"_s,
          .title = u"Позиций нет"_s,
          .text = u"Добавьте в заказ окна и двери, чтобы разложить на них шпросы."_s}))
{
    setFrameShape(QFrame::NoFrame);
    setFocusPolicy(Qt::NoFocus);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    // The page is not resized by the scroll area; refresh() sets its size.
    setWidget(page_);
    page_->setAutoFillBackground(false);
    viewport()->setAutoFillBackground(false);
    // On the viewport and not on the page, so that it fills the visible part whatever size the
    // page has.
    empty_->setParent(viewport());
    setAccessibleName(u"Общий эскиз заказа"_s);
}

void OverallSketch::setScaleChoice(const QString& choice)
{
    scaleChoice_ = choice;
    refresh();
}

void OverallSketch::makeCards()
{
    const auto isSame = [](const SketchCard* card, const GlazingBarLayoutTarget& target) {
        return card->targetKey() == target.key;
    };
    // The same keys in the same order keep the cards, and with them the focus. Any other
    // difference, even in order alone, builds them all anew.
    if (std::ranges::equal(cards_, state_.order().targets, isSame))
        return;
    // The list is emptied first, so nothing here finds a card that is about to go. Deletion waits
    // for the event loop, as a card's own signal may have led here.
    for (SketchCard* card : std::exchange(cards_, {}))
        card->deleteLater();
    // Otherwise setTabStop() would still reach for a card that is being deleted.
    tabStop_ = nullptr;
    for (const GlazingBarLayoutTarget& target : state_.order().targets) {
        auto* card = new SketchCard(state_, target.key, page_);
        // A copy for the handlers, because the order's targets can be replaced while the card
        // lives.
        const QString key = target.key;
        connect(card, &SketchCard::clicked, this, [this, key] { emit editorWanted(key); });
        connect(card, &SketchCard::tickPressed, this, [this, key] { emit tickPressed(key); });
        connect(card, &SketchCard::guideMenuWanted, this,
            [this, key, card](QPoint place) { emit guideMenuWanted(key, card, place); });
        connect(
            card, &SketchCard::distancePressed, this, [this, key](GuideSide side) { emit distancePressed(key, side); });
        card->setFocusPolicy(Qt::ClickFocus);
        card->installEventFilter(this);
        // A child added to a parent that is already visible stays hidden until it is shown.
        card->show();
        cards_ << card;
    }
    empty_->setVisible(cards_.isEmpty());
    if (cards_.isEmpty())
        return;
    // Set directly as well, because the focus event that would do it does not come while the
    // window is inactive.
    setTabStop(cards_.first());
    cards_.first()->setFocus();
}

void OverallSketch::refresh()
{
    makeCards();
    empty_->setGeometry(viewport()->rect());
    const SketchExtent extent = sketchVerticalExtent(state_.order(), state_.plan());
    // With the scroll bar's place free in any case: else it would come and go with the size that it makes.
    const QSizeF box(width() - verticalScrollBar()->sizeHint().width(), height());
    fit_ = fitSketchGrid(box, cards_.size(), extent.totalMm(), state_.order().widestTargetMm());
    // Rounded up: 7 cards in 3 columns take 3 rows.
    const int rows = (int(cards_.size()) + fit_.columns - 1) / fit_.columns;
    // One gap above the first row and one below each row.
    page_->resize(viewport()->width(), qRound(sketchGap + rows * (fit_.cellHeight + sketchGap)));
    for (qsizetype i = 0; i < cards_.size(); ++i) {
        // Cards fill the rows from the left: with 3 columns, index 4 is the second card of the
        // second row.
        const double x = sketchGap + double(i % fit_.columns) * (fit_.cellWidth + sketchGap);
        const double y = sketchGap + double(i / fit_.columns) * (fit_.cellHeight + sketchGap);
        cards_[i]->setGeometry(qRound(x), qRound(y), int(fit_.cellWidth), int(fit_.cellHeight));
        // One scale and one extent for all cards, so that their sizes can be compared.
        cards_[i]->refresh(fit_.scale * sketchScaleFactor(scaleChoice_), extent);
    }
}

void OverallSketch::resizeEvent(QResizeEvent* event)
{
    QScrollArea::resizeEvent(event);
    refresh();
}

// A single stop for Tab, the card where the focus was last: a hundred would bar the way to the controls.
void OverallSketch::setTabStop(SketchCard* card)
{
    if (tabStop_)
        tabStop_->setTabStop(false);
    tabStop_ = card;
    card->setTabStop(true);
}

bool OverallSketch::eventFilter(QObject* watched, QEvent* event)
{
    // Only watches, and lets the event go on. A replaced card is no longer in the list, so a late
    // event cannot make it the stop.
    if (event->type() == QEvent::FocusIn)
        if (auto* card = qobject_cast<SketchCard*>(watched); card && cards_.contains(card))
            setTabStop(card);
    return QScrollArea::eventFilter(watched, event);
}

void OverallSketch::keyPressEvent(QKeyEvent* event)
{
    const auto holdsFocus = [](const SketchCard* card) {
        // Focus on a control inside a card counts as the card's, so an arrow key that a distance
        // mark ignores starts from its card.
        return card->hasFocus() || card->isAncestorOf(QApplication::focusWidget());
    };
    const qsizetype here = std::ranges::find_if(cards_, holdsFocus) - cards_.begin();
    // No card has the focus, so the keys scroll as usual.
    if (here == cards_.size())
        return QScrollArea::keyPressEvent(event);
    const qsizetype last = cards_.size() - 1;
    qsizetype next = here;
    switch (event->key()) {
    case Qt::Key_Left:
        next = here - 1;
        break;
    case Qt::Key_Right:
        next = here + 1;
        break;
    case Qt::Key_Up:
        next = here - fit_.columns;
        break;
    case Qt::Key_Down:
        next = here + fit_.columns;
        break;
    case Qt::Key_Home:
        next = 0;
        break;
    case Qt::Key_End:
        next = last;
        break;
    default:
        return QScrollArea::keyPressEvent(event);
    }
    // A step past either end does nothing: with 7 cards in 3 columns, Down from index 5 would be
    // 8. Left and Right run on across rows, so Right from index 2 leads to 3.
    if (next >= 0 && next <= last)
        focusByKey(*cards_[next]);
}
