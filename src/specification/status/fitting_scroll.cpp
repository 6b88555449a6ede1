/*
 * A scroll area that fixes its own height to what its content needs, up to a share of its parent's
 * height. Layout requests of the content and resizes of the parent or of itself lead to fit().
 */
#include "specification/status/fitting_scroll.h"

#include "ui/layouts.h"

#include <QEvent>

FittingScroll::FittingScroll(double share, QWidget* parent)
    : QScrollArea(parent), share_(share), content_(columnIn(new QWidget, 0))
{
    setFrameShape(QFrame::NoFrame);
    setFocusPolicy(Qt::NoFocus);
    setWidgetResizable(true);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setWidget(content_->parentWidget());
    viewport()->setAutoFillBackground(false);
    widget()->setAutoFillBackground(false);
    widget()->installEventFilter(this);
}

bool FittingScroll::event(QEvent* event)
{
    if (event->type() == QEvent::ParentChange && parentWidget())
        parentWidget()->installEventFilter(this);
    return QScrollArea::event(event);
}

bool FittingScroll::eventFilter(QObject* watched, QEvent* event)
{
    const auto wanted = watched == widget() ? QEvent::LayoutRequest : QEvent::Resize;
    if ((watched == widget() || watched == parentWidget()) && event->type() == wanted)
        fit();
    return QScrollArea::eventFilter(watched, event);
}

void FittingScroll::resizeEvent(QResizeEvent* event)
{
    QScrollArea::resizeEvent(event);
    // A new width can wrap the texts anew and so change the height they need.
    fit();
}

void FittingScroll::fit()
{
    const int most = parentWidget() ? int(parentWidget()->height() * share_) : QWIDGETSIZE_MAX;
    // A layout without items that wrap answers -1, and its size hint serves instead. With a parent
    // 600 high and a share of 0.4, content of 300 gets 240 and scrolls, content of 100 gets 100.
    const int wanted = content_->totalHeightForWidth(viewport()->width());
    setFixedHeight(std::min(most, wanted < 0 ? content_->totalSizeHint().height() : wanted));
}
