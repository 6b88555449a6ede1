/*
 * Blocks an area by laying a child widget over it that swallows clicks and holds the focus.
 * `setBlocked` finds the cover among the area's children, so no other record of the state is kept.
 * The constructor takes the focus from inside the area and the destructor gives it back; wheel
 * turns are handed to the lists below.
 */
#include "ui/pages/set_blocked.h"

#include "ui/controls/card.h"
#include "ui/display/busy_ring.h"
#include "ui/display/elided_label.h"
#include "ui/focus/tab_order.h"
#include "ui/layouts.h"
#include "ui/overlays/overlay_layer.h"
#include "ui/theme/painting.h"

#include <QAbstractScrollArea>
#include <QApplication>
#include <QPainter>
#include <QPointer>
#include <QWheelEvent>

class BlockCover : public QWidget {
public:
    BlockCover(QWidget* area, BlockLook look, const QString& text) : QWidget(area), look_(look)
    {
        setFocusPolicy(Qt::ClickFocus); // no place that Tab leads to
        setCursor(Qt::ArrowCursor);
        setGeometry(area->rect());
        area->installEventFilter(this);
        if (look == BlockLook::veil)
            addCard(text);
        if (area->isAncestorOf(QApplication::focusWidget()))
            take(QApplication::focusWidget());
        // Code may still move the focus into the area while it is covered. The cover takes it back
        // and remembers the latest widget. Its own focus is left out, or `before_` would point to
        // the cover itself.
        connect(qApp, &QApplication::focusChanged, this, [this](QWidget* /*old*/, QWidget* now) {
            if (now && now != this && parentWidget()->isAncestorOf(now))
                take(now);
        });
        show();
        raise();
    }
    ~BlockCover() override
    {
        // Giving the focus back would otherwise reach the handler above, which would take it
        // again.
        disconnect(qApp, nullptr, this, nullptr);
        // If the user has moved on to another place, the focus stays there. `before_` is null when
        // its widget has been deleted meanwhile.
        if (hasFocus() && before_)
            before_->setFocus(Qt::OtherFocusReason);
    }

protected:
    bool event(QEvent* event) override // nothing reaches what lies below
    {
        switch (event->type()) {
        case QEvent::MouseButtonPress:
        case QEvent::MouseButtonRelease:
        case QEvent::MouseButtonDblClick:
        case QEvent::ContextMenu:
            return true;
        case QEvent::Wheel:
            return scrollBelow(static_cast<QWheelEvent&>(*event));
        default:
            return QWidget::event(event);
        }
    }
    bool focusNextPrevChild(bool isNext) override // out of the area
    {
        const QWidget* area = OverlayLayer::of(this);
        return moveFocusInOrder(area ? *area : *window(), isNext, parentWidget());
    }
    bool eventFilter(QObject* /*area*/, QEvent* event) override
    {
        // The cover is in no layout, so it follows the size of the area by hand.
        if (event->type() == QEvent::Resize)
            setGeometry(parentWidget()->rect());
        return false;
    }
    void paintEvent(QPaintEvent* /*event*/) override
    {
        if (look_ != BlockLook::unchanged)
            QPainter(this).fillRect(rect(), faded(colorsOf(this).page, 0.18));
    }

private:
    // A long list stays readable to its end. What it does not take scrolls the page around the area.
    bool scrollBelow(QWheelEvent& wheel)
    {
        // `childAt` skips widgets that are transparent for the mouse; without this it would find
        // the cover itself.
        setAttribute(Qt::WA_TransparentForMouseEvents);
        QWidget* under = parentWidget()->childAt(mapToParent(wheel.position().toPoint()));
        setAttribute(Qt::WA_TransparentForMouseEvents, false);
        for (; under && under != parentWidget(); under = under->parentWidget()) {
            // Only the viewport of a scroll area gets the wheel. The climb starts at the innermost
            // one, so an outer list has its turn when the inner one does not accept.
            const auto* list = qobject_cast<QAbstractScrollArea*>(under->parentWidget());
            if (!list || list->viewport() != under)
                continue;
            QWheelEvent copy(under->mapFromGlobal(wheel.globalPosition()), wheel.globalPosition(), wheel.pixelDelta(),
                wheel.angleDelta(), wheel.buttons(), wheel.modifiers(), wheel.phase(), wheel.inverted());
            // A new event counts as accepted, so the flag is cleared before it can tell whether
            // the list took the turn.
            copy.ignore();
            QApplication::sendEvent(under, &copy);
            if (copy.isAccepted())
                return true;
        }
        wheel.ignore();
        return false;
    }
    void take(QWidget* focus)
    {
        before_ = focus;
        setFocus(Qt::OtherFocusReason);
    }
    void addCard(const QString& text)
    {
        auto* column = columnIn(this);
        auto* card = new Card({.isRaised = true, .padding = 16});
        column->addWidget(card, 0, Qt::AlignCenter);
        auto* row = rowIn(card, 12);
        row->addWidget(new BusyRing(22));
        row->addWidget(new ElidedLabel(text, {.weight = Weight::bold}));
    }

    BlockLook look_;
    QPointer<QWidget> before_;
};

void setBlocked(QWidget* area, bool isBlocked, BlockLook look, const QString& text)
{
    BlockCover* cover = nullptr;
    // Blocking a blocked area again keeps the first cover with its look and text, and freeing a
    // free one deletes a null pointer, which does nothing.
    for (QObject* child : area->children())
        if (auto* found = dynamic_cast<BlockCover*>(child))
            cover = found;
    if (!isBlocked)
        delete cover;
    else if (!cover)
        new BlockCover(area, look, text);
}
