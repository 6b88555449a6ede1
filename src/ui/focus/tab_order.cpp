#include "ui/focus/tab_order.h"

#include <QApplication>
#include <QLayout>
#include <QScrollArea>

#include <algorithm>

// In the order of a layout, also through the layouts inside it.
static void addPlaced(const QLayout& layout, QList<QWidget*>& widgets)
{
    for (int i = 0; i < layout.count(); ++i) {
        QLayoutItem* item = layout.itemAt(i);
        if (item->widget())
            widgets << item->widget();
        else if (item->layout())
            addPlaced(*item->layout(), widgets);
    }
}

static QList<QWidget*> childrenAsRead(const QWidget& parent)
{
    QList<QWidget*> placed, free;
    if (parent.layout())
        addPlaced(*parent.layout(), placed);
    for (QObject* child : parent.children())
        if (auto* widget = qobject_cast<QWidget*>(child); widget && !placed.contains(widget))
            free << widget;
    std::ranges::sort(
        free, {}, [](const QWidget* widget) { return std::pair(widget->y(), widget->x()); }); // rows of a long list
    return placed + free;
}

bool isTabStop(const QWidget& widget)
{
    return (widget.focusPolicy() & Qt::TabFocus) && !widget.focusProxy() && widget.isVisible() && widget.isEnabled();
}

// `marked` is named in any case, to tell where it stands.
static void addStops(const QWidget& area, const QWidget* marked, const QWidget* passOver, QList<QWidget*>& stops)
{
    for (QWidget* child : childrenAsRead(area)) {
        if (child->isHidden() || child->isWindow() || child->windowType() == Qt::SubWindow)
            continue; // a dialog keeps the key inside
        if (child == marked || (isTabStop(*child) && !(passOver && passOver->isAncestorOf(child))))
            stops << child;
        addStops(*child, marked, passOver, stops);
    }
}

QList<QWidget*> tabStopsIn(const QWidget& area)
{
    QList<QWidget*> stops;
    addStops(area, nullptr, nullptr, stops);
    return stops;
}

bool moveFocusInOrder(const QWidget& area, bool isNext, const QWidget* passOver)
{
    QWidget* from = QApplication::focusWidget();
    QList<QWidget*> stops;
    addStops(area, from, passOver, stops);
    const qsizetype count = stops.size(), here = stops.indexOf(from);
    const qsizetype start = here >= 0 ? here : isNext ? -1 : count;
    for (qsizetype step = 1; step <= count; ++step) {
        QWidget* next = stops[(start + (isNext ? step : -step) + 2 * count) % count];
        if (next == from || !isTabStop(*next))
            continue;
        focusByKey(*next, isNext ? Qt::TabFocusReason : Qt::BacktabFocusReason);
        return true;
    }
    return false;
}

void focusByKey(QWidget& control, Qt::FocusReason reason)
{
    control.window()->setAttribute(Qt::WA_KeyboardFocusChange);
    control.setFocus(reason);
    for (QWidget* outer = control.parentWidget(); outer; outer = outer->parentWidget())
        if (auto* area = qobject_cast<QScrollArea*>(outer))
            area->ensureWidgetVisible(&control);
}

bool showsFocusRing(const QWidget& widget)
{
    return widget.hasFocus() && widget.window()->testAttribute(Qt::WA_KeyboardFocusChange);
}
