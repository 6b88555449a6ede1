#include "ui/overlays/overlay_layer.h"

#include "ui/focus/tab_order.h"
#include "ui/navigation.h"
#include "ui/overlays/overlay_host.h"
#include "ui/theme/theme.h"

#include <QApplication>
#include <QKeyEvent>
#include <QPainter>

// A dialog opened from another one belongs to the page of that one.
static QWidget* pageOf(QWidget* widget)
{
    while (widget && !qobject_cast<Page*>(widget)) {
        const auto* layer = qobject_cast<OverlayLayer*>(widget);
        widget = layer ? layer->opener() : widget->parentWidget();
    }
    return widget;
}

// What is opened out of a menu belongs to whatever the menu belongs to: the menu closes.
static QWidget* lastingOpener(QWidget* opener)
{
    const OverlayLayer* layer = OverlayLayer::of(opener);
    return layer && layer->isList() && layer->opener() ? lastingOpener(layer->opener()) : opener;
}

// As a "sub-window" Qt itself keeps the Tab key inside, and lets the shortcuts of a layer work in it alone.
OverlayLayer::OverlayLayer(QWidget& opener, QWidget* panel, Kind kind)
    : QWidget(OverlayHost::of(&opener), Qt::SubWindow), opener_(kind == Kind::modal ? lastingOpener(&opener) : &opener),
      panel_(panel), wantedFocus_(panel->focusWidget()), kind_(kind)
{
    panel->setParent(this);
}

OverlayLayer* OverlayLayer::of(const QWidget* widget)
{
    for (; widget; widget = widget->parentWidget())
        if (auto* layer = qobject_cast<const OverlayLayer*>(widget))
            return const_cast<OverlayLayer*>(layer);
    return nullptr;
}

OverlayHost* OverlayLayer::host() const
{
    return OverlayHost::of(parentWidget());
}

const UiColors& OverlayLayer::colors() const
{
    return colorsOf(opener_ ? opener_.data() : parentWidget());
}

void OverlayLayer::open()
{
    OverlayHost* host = OverlayHost::of(opener_);
    if (!host)
        return deleteLater();
    isOpen_ = true;
    page_ = pageOf(opener_);
    if (page_)
        page_->installEventFilter(this);
    // Not at once: the opener is in its destructor then.
    connect(opener_, &QObject::destroyed, this, &OverlayLayer::close, Qt::QueuedConnection);
    connect(host, &OverlayHost::resized, this, [this, host] { setGeometry(host->rect()); });
    if (&colors() != &host->colors())
        setPalette(paletteOf(colors()));
    if (isPageInSight())
        appear();
    else if (isList())
        close();
}

bool OverlayLayer::isPageInSight() const
{
    return !page_ || page_->isVisibleTo(host());
}

void OverlayLayer::appear()
{
    OverlayHost* host = this->host();
    if (!isList())
        host->closeLists();
    hasAppeared_ = true;
    setFocusAfterwards(QApplication::focusWidget());
    setGeometry(host->rect());
    host->put(isList() ? OverlayHost::Place::lists : OverlayHost::Place::dialogs, this);
    place();
    takeFocus();
    emit host->topChanged();
}

void OverlayLayer::close()
{
    if (!std::exchange(isOpen_, false))
        return;
    OverlayHost* host = this->host();
    for (auto* other : host->findChildren<OverlayLayer*>(QString(), Qt::FindDirectChildrenOnly))
        if (isAncestorOf(other->focusAfterwards_.control)) // it was opened from here and still stands
            other->focusAfterwards_ = focusAfterwards_;
    const QWidget* focus = QApplication::focusWidget();
    if (!focus || focus == this || isAncestorOf(focus)) { // before hiding: Qt would look for another
        const QWidget* before = focusAfterwards_.scope();
        if (before && before->isVisible() && host->isOnTop(before))
            host->focusKeeper().giveTo(focusAfterwards_);
        else if (OverlayLayer* next = host->topLayer())
            next->takeFocus();
    }
    hide();
    deleteLater();
    emit host->topChanged();
}

void OverlayLayer::takeFocus()
{
    QWidget* next = firstFocus();
    // Over a list the marked words of a text field stay marked.
    (next ? next : this)->setFocus(isList() ? Qt::PopupFocusReason : Qt::OtherFocusReason);
}

QWidget* OverlayLayer::firstFocus() const
{
    for (QWidget* last : {panel_->focusWidget(), wantedFocus_.data()})
        if (last && last->isEnabled() && last->isVisibleTo(panel_))
            return last;
    return isTabStop(*panel_) ? panel_.data() : tabStopsIn(*panel_).value(0);
}

bool OverlayLayer::focusNextPrevChild(bool isNext)
{
    return host()->focusKeeper().rest() || moveFocusInOrder(*this, isNext);
}

// A page that another one covers takes its dialogs along and brings them back, with those that it opened meanwhile.
void OverlayLayer::followPage()
{
    if (!page_)
        return; // it has gone meanwhile, and this layer is about to
    const bool isShown = isPageInSight();
    if (!isOpen_ || isShown == !isHidden())
        return;
    if (isList())
        return close();
    if (OverlayLayer* below = of(opener_); below && isShown)
        below->followPage(); // else this one would lie under what it was opened from
    if (!hasAppeared_)
        return appear();
    setVisible(isShown);
    if (isShown)
        takeFocus();
    emit host()->topChanged();
}

bool OverlayLayer::eventFilter(QObject* watched, QEvent* event)
{
    const auto type = event->type();
    if (watched == page_ && (type == QEvent::Show || type == QEvent::Hide) && !event->spontaneous())
        QMetaObject::invokeMethod(this, &OverlayLayer::followPage, Qt::QueuedConnection);
    return QWidget::eventFilter(watched, event);
}

bool OverlayLayer::event(QEvent* event)
{
    if (event->type() == QEvent::Resize && isOpen_)
        place();
    return QWidget::event(event);
}

void OverlayLayer::keyPressEvent(QKeyEvent* event)
{
    if (event->key() == Qt::Key_Escape)
        dismiss();
    event->accept(); // nothing below this layer hears a key
}

bool OverlayLayer::isBeside(QPoint point) const
{
    return panel_ && !panel_->geometry().contains(point);
}

void OverlayLayer::mousePressEvent(QMouseEvent* event)
{
    if (isBeside(event->position().toPoint()) && !(isList() && event->button() == Qt::RightButton))
        pressedOutside();
}

// A right click beside a list closes it, and still asks for the menu of what lies there. Some systems ask on the
// release only, and nobody when the list has gone by then.
void OverlayLayer::contextMenuEvent(QContextMenuEvent* event)
{
    event->accept();
    if (!isList() || event->reason() != QContextMenuEvent::Mouse || !isBeside(event->pos()))
        return;
    pressedOutside();
    if (QWidget* below = window()->childAt(window()->mapFromGlobal(event->globalPos())))
        QCoreApplication::postEvent(below,
            new QContextMenuEvent(
                event->reason(), below->mapFromGlobal(event->globalPos()), event->globalPos(), event->modifiers()));
}

void OverlayLayer::wheelEvent(QWheelEvent* event)
{
    if (isList() && isBeside(event->position().toPoint()))
        close(); // the page below would scroll away under it
    event->accept();
}

void OverlayLayer::paintEvent(QPaintEvent* /*event*/)
{
    QPainter painter(this);
    paintBehind(painter);
}
