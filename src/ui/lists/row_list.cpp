#include "ui/lists/row_list.h"

#include "ui/focus/tab_order.h"
#include "ui/navigation.h"
#include "ui/overlays/overlay_layer.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QKeyEvent>

RowList* RowList::around(const QWidget& widget)
{
    for (QWidget* outer = widget.parentWidget(); outer; outer = outer->parentWidget())
        if (auto* list = dynamic_cast<RowList*>(outer))
            return list;
    return nullptr;
}

// What stands in the row where `from` stands in its own, else the row itself.
static QWidget* stopInRow(QWidget& row, const QWidget* from)
{
    QList<QWidget*> stops = tabStopsIn(row);
    if (isTabStop(row))
        stops.prepend(&row);
    const auto centreOf = [](const QWidget* widget) {
        return widget->mapTo(widget->window(), widget->rect().center());
    };
    for (QWidget* stop : std::as_const(stops)) {
        constexpr int same = 12;
        if (from && stop->metaObject() == from->metaObject()
            && std::abs(centreOf(stop).x() - centreOf(from).x()) <= same)
            return stop;
    }
    return stops.value(0);
}

bool RowList::goTo(qsizetype row, int step, const QWidget* from)
{
    for (; row >= 0 && row < rowCount(); row += step) // some hold nothing to press
        if (QWidget* shown = rowInSight(row))
            if (QWidget* stop = stopInRow(*shown, from)) {
                focusByKey(*stop);
                return true;
            }
    return false;
}

bool RowList::enter()
{
    return goTo(0, 1, nullptr);
}

bool RowList::walk(const QKeyEvent& key)
{
    const qsizetype here = rowWithFocus(), last = rowCount() - 1;
    const QWidget* from = here < 0 ? nullptr : QApplication::focusWidget();
    if (key.modifiers() & ~Qt::KeypadModifier)
        return false;
    switch (key.key()) {
    case Qt::Key_Down:
        return goTo(here + 1, 1, from);
    case Qt::Key_Up:
        return goTo(here - 1, -1, from);
    case Qt::Key_Home:
        return goTo(0, 1, from);
    case Qt::Key_End:
        return goTo(last, -1, from);
    case Qt::Key_PageDown:
        return rowsInSight() && goTo(std::min(last, here + rowsInSight()), -1, from);
    case Qt::Key_PageUp:
        return rowsInSight() && goTo(std::max<qsizetype>(0, here - rowsInSight()), 1, from);
    default:
        return false;
    }
}

static bool enterView(QAbstractItemView& view)
{
    if (!isTabStop(view) || !view.model() || !view.model()->rowCount(view.rootIndex()))
        return false;
    if (!view.currentIndex().isValid())
        view.selectionModel()->setCurrentIndex(
            view.model()->index(0, 0, view.rootIndex()), QItemSelectionModel::NoUpdate);
    focusByKey(view);
    return true;
}

bool enterRowsNear(QWidget& widget)
{
    for (QWidget* area = &widget; area; area = area->parentWidget()) {
        for (QWidget* inside : area->findChildren<QWidget*>()) {
            auto* list = inside->isVisible() ? dynamic_cast<RowList*>(inside) : nullptr;
            auto* view = qobject_cast<QAbstractItemView*>(inside);
            if ((list && list->enter()) || (view && enterView(*view)))
                return true;
        }
        if (qobject_cast<Page*>(area) || qobject_cast<OverlayLayer*>(area))
            break;
    }
    return false;
}
