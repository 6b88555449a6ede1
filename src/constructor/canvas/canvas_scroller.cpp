#include "constructor/canvas/canvas_scroller.h"

#include "constructor/canvas/constructor_canvas.h"
#include "ui/display/elided_label.h"
#include "ui/theme/animate.h"

#include <QScrollBar>

#include <algorithm>

static constexpr int noticeInset = 12;

CanvasScroller::CanvasScroller(ConstructorCanvas* canvas, QWidget* parent)
    : QScrollArea(parent), canvas_(canvas), notice_(new ElidedLabel({}, {.size = 12, .lines = 2}, this))
{
    setFrameShape(QFrame::NoFrame);
    setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setFocusPolicy(Qt::NoFocus);
    setMinimumSize(120, 120);
    setWidget(canvas);
    notice_->setAttribute(Qt::WA_TransparentForMouseEvents);
    notice_->hide();
    connect(canvas, &ConstructorCanvas::activeModuleChanged, this, &CanvasScroller::scrollToActiveModule);
}

void CanvasScroller::resizeEvent(QResizeEvent* event)
{
    QScrollArea::resizeEvent(event);
    canvas_->fit(viewport()->size());
    placeNotice();
}

void CanvasScroller::setNotice(const QString& text)
{
    notice_->setText(text);
    notice_->setVisible(!text.isEmpty());
    placeNotice();
}

void CanvasScroller::placeNotice()
{
    const int width = std::min(notice_->sizeHint().width(), this->width() - 2 * noticeInset);
    notice_->setGeometry(noticeInset, noticeInset, width, notice_->heightForWidth(width));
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
