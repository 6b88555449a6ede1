/*
 * A scroll area without visible bars whose canvas holds one horizontal row. Its height follows the
 * contents, its width may shrink far below theirs, and the wheel or bringIntoView() moves the
 * hidden horizontal bar.
 */
#include "ui/sideways_row.h"

#include "ui/layouts.h"

#include <QCoreApplication>
#include <QPointer>
#include <QScrollBar>
#include <QTimer>
#include <QWheelEvent>

SidewaysRow::SidewaysRow(int gap, QWidget* parent) : QScrollArea(parent)
{
    auto* canvas = new QWidget;
    row_ = rowIn(canvas, gap);
    setWidget(canvas);
    // The canvas fills the viewport but does not get smaller than its layout's minimum; that
    // surplus is what can be scrolled.
    setWidgetResizable(true);
    setFrameShape(NoFrame);
    setFocusPolicy(Qt::NoFocus);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    canvas->setAutoFillBackground(false);
    viewport()->setAutoFillBackground(false);
}

void SidewaysRow::bringIntoView(QWidget* child)
{
    // The child may be deleted before the timer fires, hence the guarded pointer. Pending layout
    // requests are carried out first, since the child's position is stale until then.
    QTimer::singleShot(0, this, [this, target = QPointer(child)] {
        constexpr int around = 40; // shows that there is more
        QCoreApplication::sendPostedEvents(nullptr, QEvent::LayoutRequest); // a new child has only just been shown
        if (target)
            ensureWidgetVisible(target, around, 0);
    });
}

QSize SidewaysRow::sizeHint() const
{
    return widget()->sizeHint();
}

QSize SidewaysRow::minimumSizeHint() const
{
    constexpr int least = 80;
    // The full height is demanded, because nothing here scrolls vertically by a visible bar; only
    // the width gives way.
    return {least, widget()->sizeHint().height()};
}

bool SidewaysRow::event(QEvent* event)
{
    if (event->type() == QEvent::LayoutRequest)
        updateGeometry(); // what it holds may have become higher
    return QScrollArea::event(event);
}

void SidewaysRow::wheelEvent(QWheelEvent* event)
{
    QScrollBar& bar = *horizontalScrollBar();
    // Touchpads report pixels; a plain wheel reports 120 for a usual notch, which becomes 60
    // pixels here.
    const QPoint turn = event->pixelDelta().isNull() ? event->angleDelta() / 2 : event->pixelDelta();
    const int before = bar.value();
    // The vertical turn counts only where there is no horizontal one. Turning up gives a positive
    // number and leads back to the start.
    bar.setValue(before - (turn.x() ? turn.x() : turn.y()));
    event->setAccepted(bar.value() != before); // at its end the page scrolls on
}
