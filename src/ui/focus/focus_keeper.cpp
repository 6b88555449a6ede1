#include "ui/focus/focus_keeper.h"

#include "ui/focus/tab_order.h"
#include "ui/navigation.h"
#include "ui/overlays/overlay_layer.h"

#include <QApplication>
#include <QScopedValueRollback>

static QRect placeInWindow(const QWidget& control)
{
    return {control.mapTo(control.window(), QPoint()), control.size()};
}

static bool canHaveFocus(const QWidget* control)
{
    return control && control->isVisible() && control->isEnabled();
}

// A page that is being destroyed is none any more: it would keep the focus for ever.
static bool isScope(const QWidget* widget)
{
    return qobject_cast<const Page*>(widget) || qobject_cast<const OverlayLayer*>(widget) || widget->isWindow();
}

FocusPlace FocusPlace::of(QWidget* control)
{
    if (!control)
        return {};
    FocusPlace place{control, {}, placeInWindow(*control)};
    QWidget* area = isScope(control) ? control : control->parentWidget();
    for (; area; area = area->parentWidget()) {
        place.around << area;
        if (isScope(area))
            break;
    }
    return place;
}

FocusKeeper::FocusKeeper(QWidget& window) : window_(window)
{
    for (QTimer* timer : {&settling_, &waiting_})
        timer->setSingleShot(true);
    connect(&settling_, &QTimer::timeout, this, &FocusKeeper::settle);
    connect(&waiting_, &QTimer::timeout, this, &FocusKeeper::handOver);
}

void FocusKeeper::follow()
{
    QWidget* now = QApplication::focusWidget();
    if (isGiving_ || !window_.isActiveWindow() || (now && (now == held_.control || !window_.isAncestorOf(now))))
        return;
    if (!now)
        return restNear(held_); // it was deleted, or disabled with all around it
    forget();
    held_ = FocusPlace::of(now);
}

bool FocusKeeper::rest()
{
    if (canHaveFocus(window_.window()->focusWidget()))
        return false;
    restNear(held_);
    return true;
}

void FocusKeeper::restNear(const FocusPlace& place)
{
    forget();
    QWidget* scope = place.scope();
    if (scope && isScope(scope) && scope->isVisible()) {
        lost_ = place;
        if (lost_.control) {
            lost_.rect = placeInWindow(*lost_.control); // the page may have scrolled since
            lost_.control->installEventFilter(this);
        }
        settling_.start(0); // when all that changes together has changed
        give(*scope);
    } else { // the whole page goes: who closes it tells what comes next
        give(window_);
    }
}

void FocusKeeper::giveTo(const FocusPlace& place)
{
    if (canHaveFocus(place.control))
        place.control->setFocus(Qt::OtherFocusReason);
    else
        restNear(place);
}

void FocusKeeper::settle()
{
    const QWidget* control = lost_.control;
    if (!isWaiting())
        return;
    if (canHaveFocus(control)) {
        give(*lost_.control);
        forget();
    } else if (window_.window()->testAttribute(Qt::WA_KeyboardFocusChange)) {
        const bool isAreaBusy = control && !canHaveFocus(control->parentWidget());
        if (!isAreaBusy)
            handOver();
        else if (!waiting_.isActive())
            waiting_.start(patience);
    }
}

bool FocusKeeper::handOver()
{
    QWidget* next = isWaiting() ? neighbour() : nullptr;
    if (!next)
        return false;
    give(*next);
    handedOver_.start();
    return true;
}

// The nearest in the smallest area that has any. After a row was removed, that is the row in its place.
QWidget* FocusKeeper::neighbour() const
{
    const auto distance = [this](const QWidget* stop) {
        return (placeInWindow(*stop).center() - lost_.rect.center()).manhattanLength();
    };
    for (const QPointer<QWidget>& area : lost_.around) {
        const QList<QWidget*> stops = area && area->isVisible() ? tabStopsIn(*area) : QList<QWidget*>();
        if (!stops.isEmpty())
            return *std::ranges::min_element(stops, {}, distance);
    }
    return nullptr;
}

void FocusKeeper::give(QWidget& control)
{
    const QScopedValueRollback guard(isGiving_, true);
    control.setFocus(Qt::OtherFocusReason);
    held_ = FocusPlace::of(&control);
}

void FocusKeeper::forget()
{
    if (lost_.control)
        lost_.control->removeEventFilter(this);
    lost_ = {};
    settling_.stop();
    waiting_.stop();
}

bool FocusKeeper::takeKey(int key)
{
    if (!isWaiting())
        return false;
    const bool isResting = held_.control == lost_.scope();
    if (isResting)
        return (key == Qt::Key_Tab || key == Qt::Key_Backtab) && handOver();
    const bool isPress = key == Qt::Key_Return || key == Qt::Key_Enter || key == Qt::Key_Space;
    if (isPress && handedOver_.elapsed() < QApplication::doubleClickInterval())
        return true; // the second of two quick ones
    forget(); // the person goes on from here
    return false;
}

bool FocusKeeper::eventFilter(QObject* watched, QEvent* event)
{
    if (event->type() == QEvent::Show || event->type() == QEvent::EnabledChange)
        settling_.start(0);
    return QObject::eventFilter(watched, event);
}
