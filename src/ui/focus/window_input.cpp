#include "ui/focus/window_input.h"

#include "ui/dialogs/toast.h"
#include "ui/focus/focus_keeper.h"
#include "ui/overlays/overlay_host.h"

#include <QAbstractButton>
#include <QAbstractScrollArea>
#include <QApplication>
#include <QScrollBar>
#include <QStyleHints>
#include <QWheelEvent>
#include <QWindow>

// A button with all that it shows.
static QWidget* targetAt(const QWidget& window, QPoint place)
{
    QWidget* deepest = window.childAt(place);
    for (QWidget* widget = deepest; widget; widget = widget->parentWidget())
        if (qobject_cast<QAbstractButton*>(widget))
            return widget;
    return deepest;
}

bool WindowInput::eventFilter(QObject* /*window*/, QEvent* event)
{
    switch (event->type()) {
    case QEvent::MouseButtonPress:
        return takePress(static_cast<const QMouseEvent&>(*event));
    case QEvent::MouseButtonDblClick:
        return isStray_;
    case QEvent::MouseButtonRelease:
        return std::exchange(isStray_, false);
    case QEvent::ShortcutOverride: // before a page's own Escape
        return closesFailure(static_cast<const QKeyEvent&>(*event)) && (event->accept(), true);
    case QEvent::KeyPress:
        return takeKey(static_cast<const QKeyEvent&>(*event));
    case QEvent::Wheel:
        return turnSideways(static_cast<const QWheelEvent&>(*event));
    default:
        return false;
    }
}

bool WindowInput::takePress(const QMouseEvent& press)
{
    const QStyleHints& hints = *QGuiApplication::styleHints();
    const QPoint place = press.position().toPoint();
    const bool isSameGesture = press.timestamp() - pressedWhen_ < quint64(hints.mouseDoubleClickInterval())
        && (place - pressedAt_).manhattanLength() <= hints.mouseDoubleClickDistance();
    QWidget* target = targetAt(*host_.window(), place);
    isStray_ = isSameGesture && pressed_ != target;
    if (isStray_)
        return true; // the time counts from the press that worked, so that who goes on clicking is heard again
    pressedWhen_ = press.timestamp();
    pressedAt_ = place;
    pressed_ = target;
    showFocus(false);
    if (press.button() != Qt::BackButton)
        return false;
    host_.goBack();
    return isStray_ = true;
}

// A field that ends with Escape, as the one over a dimension of a drawing, says so as for any shortcut.
static bool endsWithEscape(QWidget* focus)
{
    QKeyEvent question(QEvent::ShortcutOverride, Qt::Key_Escape, Qt::NoModifier);
    question.ignore();
    return focus && QCoreApplication::sendEvent(focus, &question) && question.isAccepted();
}

// While a mouse button is down the key belongs to what is being dragged.
bool WindowInput::closesFailure(const QKeyEvent& key) const
{
    return key.key() == Qt::Key_Escape && !key.modifiers() && !QGuiApplication::mouseButtons()
        && isFailureInFront(host_) && !endsWithEscape(QApplication::focusWidget());
}

bool WindowInput::takeKey(const QKeyEvent& key)
{
    if (closesFailure(key)) {
        closeFailure(host_);
        return true;
    }
    const auto modifiers = key.modifiers() & ~(Qt::ShiftModifier | Qt::KeypadModifier);
    if (key.key() == Qt::Key_Back || (key.key() == Qt::Key_Left && modifiers == Qt::AltModifier)) {
        if (!key.isAutoRepeat())
            host_.goBack();
        return true;
    }
    const bool isTab = key.key() == Qt::Key_Tab || key.key() == Qt::Key_Backtab;
    const bool isModifier = key.key() >= Qt::Key_Shift && key.key() <= Qt::Key_ScrollLock;
    if (modifiers || isModifier || key.key() == Qt::Key_Escape)
        return false;
    const QWidget* focus = QApplication::focusWidget();
    if (isTab || !focus || !focus->testAttribute(Qt::WA_InputMethodEnabled)) // who types may still steer by mouse
        showFocus(true);
    return host_.focusKeeper().takeKey(key.key());
}

bool WindowInput::turnSideways(const QWheelEvent& turn)
{
    if (turn.modifiers() != Qt::ShiftModifier || turn.angleDelta().x())
        return false;
    QWidget* under = host_.window()->childAt(turn.position().toPoint());
    for (; under; under = under->parentWidget()) {
        const auto* area = qobject_cast<const QAbstractScrollArea*>(under);
        QScrollBar* bar = area ? area->horizontalScrollBar() : nullptr;
        if (!bar || bar->minimum() == bar->maximum())
            continue;
        QWheelEvent plain(turn.position(), turn.globalPosition(), turn.pixelDelta(), turn.angleDelta(), turn.buttons(),
            Qt::NoModifier, turn.phase(), turn.inverted()); // with Shift a bar turns whole pages
        QCoreApplication::sendEvent(bar, &plain);
        return true;
    }
    return false;
}

void WindowInput::showFocus(bool isShown)
{
    QWidget& window = *host_.window();
    if (window.testAttribute(Qt::WA_KeyboardFocusChange) == isShown)
        return;
    window.setAttribute(Qt::WA_KeyboardFocusChange, isShown);
    if (const QWidget* focus = QApplication::focusWidget(); focus && focus->parentWidget())
        focus->parentWidget()->update(); // a field's box paints the ring of what stands in it
}
