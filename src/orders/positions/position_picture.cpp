/*
 * Keeps the drawing of a position as a pixmap and paints it anew only when that has gone stale.
 * Both ways of showing a position hand a paint function to keep(), which drops the pixmap, and the
 * next paint event calls the function for the room it finds. Later paint events just copy the
 * pixmap, so whatever alters the drawing without changing its size has to clear picture_.
 */
#include "orders/positions/position_picture.h"

#include "construction/geometry/frame_geometry.h"
#include "drawing/positions/assembly_thumbnail.h"
#include "orders/positions/construction_tile_view.h"
#include "orders/positions/position_sizes.h"
#include "ui/display/pictures.h"
#include "ui/theme/colors.h"
#include "ui/theme/icons.h"

#include <QEvent>
#include <QPainter>
#include <QStyle>

using namespace Qt::StringLiterals;

namespace {

void paintConstruction(QPainter& painter, const Construction& construction, QSizeF box)
{
    const QSizeF sizeMm(overallWidthMm(construction), overallHeightMm(construction));
    const QSizeF room = box.shrunkBy({pictureEdge, pictureEdge, pictureEdge, pictureEdge});
    const double scale =
        std::clamp(std::min(room.width() / sizeMm.width(), room.height() / sizeMm.height()), 0.001, 2.0);
    const QSizeF drawn = sizeMm * scale;
    const QSizeF edge = (box - drawn) / 2;
    ConstructionTileView{.construction = construction,
        .drawingMetrics = drawingMetricsOf(construction),
        .layout = {.box = drawn, .drawn = drawn, .scale = scale},
        .padding = {edge.width(), edge.height(), edge.width(), edge.height()}}
        .paint(painter);
}

void paintStored(QPainter& painter, const QString& dataUrl, QSize box, const QColor& color)
{
    const QString key = u"position-%1"_s.arg(qHash(dataUrl));
    const QPixmap stored = decodedPicture(bytesOfDataUrl(dataUrl), key, box, painter.device()->devicePixelRatio());
    if (stored.isNull()) {
        const int size = std::min({box.width(), box.height(), 40});
        drawIcon(
            painter, QRectF((box.width() - size) / 2, (box.height() - size) / 2, size, size), u"grid_view"_s, color);
        return;
    }
    // In logical pixels, as the box is; on a dense screen the pixmap itself may have more.
    const QSizeF size = stored.deviceIndependentSize();
    painter.drawPixmap(QPointF(box.width() - size.width(), box.height() - size.height()) / 2, stored);
}

} // namespace

PositionPicture::PositionPicture(QWidget* parent) : QWidget(parent)
{
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
}

void PositionPicture::show(const Construction& construction, QSize size)
{
    keep(size, [construction](QPainter& painter, QSize box) { paintConstruction(painter, construction, box); });
}

void PositionPicture::showAssembly(const QList<AssemblyModuleView>& modules,
    const QList<AssemblyConnectorView>& connectors, const QString& storedPicture, QSize size)
{
    // `this` is caught so that the colour is looked up while painting, after a change of theme
    // too.
    keep(size, [=, this](QPainter& painter, QSize box) {
        if (!paintAssemblyThumbnail(painter, box, connectors, modules))
            paintStored(painter, storedPicture, box, colorsOf(this).secondaryText);
    });
}

void PositionPicture::keep(QSize size, Paint paint)
{
    paint_ = std::move(paint);
    picture_ = {};
    // sizeHint() is built on size_, so the layout needs to hear only of a different size.
    if (std::exchange(size_, size) != size)
        updateGeometry();
    update();
}

bool PositionPicture::event(QEvent* event)
{
    if (event->type() == QEvent::PaletteChange) // another theme
        picture_ = {};
    return QWidget::event(event);
}

void PositionPicture::paintEvent(QPaintEvent* /*event*/)
{
    if (!paint_)
        return;
    const QRect room = contentsRect();
    // A narrower room shrinks the picture in proportion: 97 × 104 in a room of 60 × 104 becomes 60
    // × 64.
    const QSize size = size_.width() > room.width() ? size_.scaled(room.size(), Qt::KeepAspectRatio) : size_;
    const qreal density = devicePixelRatio();
    // True for an emptied picture, for another size and for a screen of another density.
    if (picture_.size() != size * density || picture_.devicePixelRatio() != density) {
        picture_ = QPixmap(size * density);
        // Set before painting, so that paint_ works in logical pixels.
        picture_.setDevicePixelRatio(density);
        picture_.fill(Qt::transparent);
        QPainter painter(&picture_);
        paint_(painter, size);
    }
    QPainter(this).drawPixmap(QStyle::alignedRect(Qt::LeftToRight, Qt::AlignCenter, size, room).topLeft(), picture_);
}
