#include "assistant/draft_view/draft_drawing.h"

#include "construction/geometry/frame_geometry.h"
#include "drawing/construction_painter.h"
#include "specification/constructor_colors.h"

#include <QEvent>
#include <QPainter>

DraftDrawing::DraftDrawing(QWidget* parent) : QWidget(parent)
{
    setMinimumSize(160, 160);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    setAccessibleName(QStringLiteral("Чертёж изделия"));
}

void DraftDrawing::show(const Construction& construction)
{
    if (construction_ == construction)
        return;
    construction_ = construction;
    picture_ = {};
    update();
}

bool DraftDrawing::event(QEvent* event)
{
    if (event->type() == QEvent::PaletteChange || event->type() == QEvent::Resize)
        picture_ = {};
    return QWidget::event(event);
}

void DraftDrawing::paintEvent(QPaintEvent* /*event*/)
{
    if (!construction_)
        return;
    const qreal density = devicePixelRatio();
    if (picture_.isNull() || picture_.devicePixelRatio() != density) {
        picture_ = QPixmap(size() * density);
        picture_.setDevicePixelRatio(density);
        picture_.fill(Qt::transparent);
        QPainter painter(&picture_);
        painter.setRenderHint(QPainter::Antialiasing);
        ConstructionPainter({.construction = *construction_,
                                .glassShown = true,
                                .drawingMetrics = drawingMetricsOf(*construction_),
                                .colors = constructorPaletteOf(this).drawingColors()})
            .paint(painter, size());
    }
    QPainter(this).drawPixmap(0, 0, picture_);
}
