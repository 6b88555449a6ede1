#include "orders/positions/construction_tile_view.h"

#include "drawing/construction_painter.h"
#include "orders/positions/position_sizes.h"

#include <QPainter>

#include <algorithm>

void ConstructionTileView::paint(QPainter& painter) const
{
    Layout fitted = layout;
    QPointF origin;
    if (const AdditionalProfiles& extenders = construction.additionalProfiles; !extenders.items.isEmpty()) {
        const QSizeF overall(std::max(1.0, overallWidthMm(construction)), std::max(1.0, overallHeightMm(construction)));
        const double fitting =
            std::min({layout.scale, layout.box.width() / overall.width(), layout.box.height() / overall.height()});
        fitted.scale = std::clamp(fitting, 0.001, 2.0);
        fitted.drawn = overall * fitted.scale;
        origin = QPointF(additionalProfilesWidthOnSide(extenders, AdditionalProfileSide::left),
                     additionalProfilesWidthOnSide(extenders, AdditionalProfileSide::top))
            * fitted.scale;
    }
    painter.save();
    painter.translate(padding.left(), padding.top());
    // The outermost strokes lie half outside of the box.
    painter.setClipRect(QRectF(QPointF(), layout.box).adjusted(-pictureEdge, -pictureEdge, pictureEdge, pictureEdge),
        Qt::IntersectClip);
    ConstructionPainter(
        {.construction = construction,
            .showDimensions = false,
            .compact = true,
            .drawingMetrics = drawingMetrics,
            .fixedScale = fitted.scale,
            .fixedOrigin = origin,
            .repaintKey = QVariantList{tag, fitted.scale, drawingMetrics.toJson(), origin, fitted.drawn}})
        .paint(painter, fitted.drawn);
    painter.restore();
}
