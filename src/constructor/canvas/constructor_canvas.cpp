#include "constructor/canvas/constructor_canvas.h"

#include "specification/constructor_colors.h"

#include <QMouseEvent>
#include <QPainter>

ConstructorCanvas::ConstructorCanvas(EditedPosition& position, QWidget* parent)
    : QWidget(parent), position_(position), state_(position)
{
    setMouseTracking(true);
    setFocusPolicy(Qt::StrongFocus);
    connect(&position_, &State::changed, this, &ConstructorCanvas::renewView);
    connect(&state_, &State::changed, this, qOverload<>(&QWidget::update));
}

void ConstructorCanvas::renewView()
{
    view_ = canvasView(position_.facts(), size(), constructorPaletteOf(this).drawingColors());
    picture_ = {};
    update();
}

void ConstructorCanvas::changeEvent(QEvent* event)
{
    if (event->type() == QEvent::PaletteChange)
        renewView();
    QWidget::changeEvent(event);
}

void ConstructorCanvas::resizeEvent(QResizeEvent* /*event*/)
{
    renewView();
}

void ConstructorCanvas::paintEvent(QPaintEvent* /*event*/)
{
    if (picture_.isNull() || picture_.devicePixelRatio() != devicePixelRatioF()) {
        picture_ = QPixmap(size() * devicePixelRatioF());
        picture_.setDevicePixelRatio(devicePixelRatioF());
        picture_.fill(constructorPaletteOf(this).canvasBase);
        QPainter painter(&picture_);
        paintCanvas(painter, view_);
    }
    QPainter(this).drawPixmap(0, 0, picture_);
}

void ConstructorCanvas::mousePressEvent(QMouseEvent* event)
{
    if (event->button() == Qt::LeftButton && !position_.facts().host.isViewOnly)
        state_.startDrag(view_, event->position());
}

void ConstructorCanvas::mouseMoveEvent(QMouseEvent* event)
{
    if (std::holds_alternative<CanvasState::Idle>(state_.doing()))
        setCursor(cursorOver(hitsAt(view_, event->position())));
    else
        state_.dragTo(view_, event->position());
}

void ConstructorCanvas::mouseReleaseEvent(QMouseEvent* /*event*/)
{
    state_.endDrag();
}
