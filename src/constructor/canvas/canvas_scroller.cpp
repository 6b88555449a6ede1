#include "constructor/canvas/canvas_scroller.h"

#include "constructor/canvas/constructor_canvas.h"
#include "ui/theme/animate.h"

#include <QScrollBar>

#include <algorithm>

CanvasScroller::CanvasScroller(ConstructorCanvas* canvas, QWidget* parent) : QScrollArea(parent), canvas_(canvas)
{
    setFrameShape(QFrame::NoFrame);
    setFocusPolicy(Qt::NoFocus);
    setMinimumSize(120, 120);
    setWidget(canvas);
    connect(canvas, &ConstructorCanvas::activeModuleChanged, this, &CanvasScroller::scrollToActiveModule);
    connect(canvas, &ConstructorCanvas::reached, this, [this](const QRectF& place) {
        const QSizeF around = (place.size() / 2).grownBy({8, 8, 8, 8}).boundedTo(viewport()->size() / 2);
        ensureVisible(
            qRound(place.center().x()), qRound(place.center().y()), int(around.width()), int(around.height()));
    });
}

void CanvasScroller::resizeEvent(QResizeEvent* event)
{
    canvas_->fit(viewport()->size()); // first: a canvas of the former size would show scroll bars for a moment
    QScrollArea::resizeEvent(event);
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
