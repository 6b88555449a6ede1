#include "constructor/canvas/canvas_scroller.h"

#include "constructor/canvas/constructor_canvas.h"
#include "ui/theme/animate.h"

#include <QScrollBar>

#include <algorithm>

CanvasScroller::CanvasScroller(ConstructorCanvas* canvas, QWidget* parent) : QScrollArea(parent), canvas_(canvas)
{
    setFrameShape(QFrame::NoFrame);
    setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setFocusPolicy(Qt::NoFocus);
    setMinimumSize(120, 120);
    setWidget(canvas);
    connect(canvas, &ConstructorCanvas::activeModuleChanged, this, &CanvasScroller::scrollToActiveModule);
}

void CanvasScroller::resizeEvent(QResizeEvent* event)
{
    QScrollArea::resizeEvent(event);
    canvas_->fit(viewport()->size());
}

void CanvasScroller::scrollToActiveModule()
{
    const auto& assembly = canvas_->view().assembly;
    if (!assembly || !assembly->activeBox())
        return;
    QScrollBar* bar = horizontalScrollBar();
    const int from = bar->value();
    const int to = std::clamp(
        int(assembly->activeBox()->frameRect.center().x()) - viewport()->width() / 2, bar->minimum(), bar->maximum());
    animate(this, 220, [=](qreal step) { bar->setValue(from + qRound((to - from) * step)); });
}
