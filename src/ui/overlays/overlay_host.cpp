#include "ui/overlays/overlay_host.h"

#include "ui/focus/focus_keeper.h"
#include "ui/focus/tab_order.h"
#include "ui/focus/window_input.h"
#include "ui/lists/row_list.h"
#include "ui/overlays/hint.h"
#include "ui/overlays/overlay_layer.h"
#include "ui/pages/back_button.h"
#include "ui/platform/system_bar.h"
#include "ui/theme/theme.h"

#include <QApplication>
#include <QHelpEvent>
#include <QWindow>

#include <ranges>

OverlayHost::OverlayHost(ThemeController& theme, QWidget* parent)
    : QWidget(parent), theme_(theme), keeper_(new FocusKeeper(*this)), input_(new WindowInput(*this))
{
    keeper_->setParent(this);
    input_->setParent(this);
    setAutoFillBackground(true);
    applyTheme();
    connect(&theme, &ThemeController::changed, this, &OverlayHost::applyTheme);
    connect(qApp, &QApplication::focusChanged, this, [this](QWidget*, QWidget* now) {
        keepFocusOnTop(now);
        keeper_->follow();
    });
}

OverlayHost::~OverlayHost()
{
    disconnect(qApp, nullptr, this, nullptr);
    while (QWidget* child = findChild<QWidget*>(QString(), Qt::FindDirectChildrenOnly))
        delete child; // while it can still ask for colours
}

OverlayHost* OverlayHost::of(const QWidget* widget)
{
    for (; widget; widget = widget->parentWidget())
        if (auto* host = qobject_cast<const OverlayHost*>(widget))
            return const_cast<OverlayHost*>(host);
    return nullptr;
}

const UiColors& OverlayHost::colors() const
{
    return theme_.colors();
}

void OverlayHost::applyTheme()
{
    setPalette(paletteOf(theme_.colors())); // whatever is inside hears of it and repaints
    if (isVisible())
        applySystemBarStyle(*window(), theme_.colors());
}

void OverlayHost::showEvent(QShowEvent* event)
{
    QWidget::showEvent(event);
    window()->windowHandle()->installEventFilter(input_);
    if (!event->spontaneous())
        applySystemBarStyle(*window(), theme_.colors());
}

void OverlayHost::setPage(QWidget* page)
{
    page_ = page;
    page->setParent(this);
    page->setGeometry(rect());
    page->lower();
    page->show();
}

void OverlayHost::put(Place place, QWidget* widget)
{
    items_.removeIf([widget](const Item& item) { return !item.widget || item.widget == widget; });
    const auto above = std::ranges::find_if(items_, [place](const Item& item) { return item.place > place; });
    const QPointer<QWidget> next = above == items_.end() ? nullptr : above->widget;
    items_.insert(above, {place, widget});
    if (widget->parentWidget() != this)
        widget->setParent(this);
    if (next)
        widget->stackUnder(next);
    else
        widget->raise();
    widget->show();
}

OverlayLayer* OverlayHost::topLayer() const
{
    for (const Item& item : items_ | std::views::reverse) {
        auto* layer = qobject_cast<OverlayLayer*>(item.widget);
        if (layer && layer->isOpen() && !layer->isHidden())
            return layer;
    }
    return nullptr;
}

bool OverlayHost::isOnTop(const QWidget* widget) const
{
    const OverlayLayer* top = topLayer();
    return !top || top == widget || top->isAncestorOf(widget);
}

void OverlayHost::closeLists(const QWidget* opener)
{
    const QList<Item> items = items_; // closing changes the list
    for (const Item& item : items | std::views::reverse)
        if (auto* layer = qobject_cast<OverlayLayer*>(item.widget); layer && item.place == Place::lists)
            if (!opener || layer->opener() == opener)
                layer->close();
}

// A page that sets the focus while a dialog lies over it gets it afterwards. Notices above the dialog may have it.
void OverlayHost::keepFocusOnTop(QWidget* now)
{
    OverlayLayer* top = topLayer();
    if (!top || !now || !window()->isActiveWindow() || !isAncestorOf(now) || top->isAncestorOf(now) || top == now)
        return;
    const auto holds = [now](const Item& item) { return item.widget && item.widget->isAncestorOf(now); };
    const auto item = std::ranges::find_if(items_, holds);
    if (item != items_.end() && item->place > Place::lists)
        return;
    top->setFocusAfterwards(now);
    top->takeFocus();
}

// Qt also calls this for what is disabled or hidden while it has the focus.
bool OverlayHost::focusNextPrevChild(bool isNext)
{
    return keeper_->rest() || moveFocusInOrder(*this, isNext);
}

// On a page where no control has the focus, Down leads into its list.
void OverlayHost::keyPressEvent(QKeyEvent* event)
{
    QWidget* focus = QApplication::focusWidget();
    const bool isPage = focus && !isTabStop(*focus);
    if (event->key() != Qt::Key_Down || event->modifiers() || !isPage || !enterRowsNear(*focus))
        QWidget::keyPressEvent(event);
}

void OverlayHost::goBack()
{
    OverlayLayer* top = topLayer();
    const QWidget* front = top ? top : page_.data();
    const QList<BackButton*> ways = front ? front->findChildren<BackButton*>() : QList<BackButton*>();
    const auto way = std::ranges::find_if(ways, &QWidget::isVisible);
    if (way != ways.end())
        (*way)->click(); // nothing while it is disabled
    else if (top)
        top->dismiss();
}

// A layout tells the one around it of its new height in the next turn of the event loop only. Frames in between would
// show rows that are cut off or lie on each other, so before a frame all layouts come to rest.
static void letLayoutsSettle()
{
    constexpr int deepest = 12; // those that still don't rest go on in the next frame
    for (int pass = 0; pass < deepest; ++pass)
        QCoreApplication::sendPostedEvents(nullptr, QEvent::LayoutRequest);
}

// A hint is asked for wherever the pointer rests; what has none of its own passes the question on to here.
bool OverlayHost::event(QEvent* event)
{
    if (event->type() == QEvent::UpdateRequest)
        letLayoutsSettle();
    // What had the focus may have been disabled under a dialog of the system.
    if (event->type() == QEvent::WindowActivate)
        QMetaObject::invokeMethod(keeper_, &FocusKeeper::follow, Qt::QueuedConnection);
    if (event->type() != QEvent::ToolTip)
        return QWidget::event(event);
    QWidget* widget = childAt(static_cast<QHelpEvent*>(event)->pos());
    while (widget && widget != this && hintOf(widget).isEmpty())
        widget = widget->parentWidget();
    if (widget && widget != this)
        showHint(widget, widget->rect(), hintOf(widget));
    return true;
}

void OverlayHost::resizeEvent(QResizeEvent* event)
{
    QWidget::resizeEvent(event);
    if (page_)
        page_->setGeometry(rect());
    emit resized();
}
