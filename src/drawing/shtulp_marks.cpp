#include "drawing/shtulp_marks.h"

#include "drawing/sash_side.h"

#include <algorithm>

void drawShtulpGap(const DrawingContext& context, const LeafArea& leaf)
{
    const SashArea& left = leaf.sashes[0];
    const SashArea& right = leaf.sashes[1];
    const SideExtent leftEdge = sideExtent(left, false);
    const SideExtent rightEdge = sideExtent(right, true);
    const QRectF gap(QPointF(left.outer.right(), std::max(leftEdge.top, rightEdge.top)),
        QPointF(right.outer.left(), std::min(leftEdge.bottom, rightEdge.bottom)));
    if (gap.width() > 0 && gap.height() > 0)
        context.canvas.fill(gap, context.profileColor);
}

void drawPassiveLeafBolts(const DrawingContext& context, const SashArea& sash)
{
    const auto& strategy = context.drawing.hardware.shtulpPassiveStrategy;
    const QRectF& glass = sash.visibleGlass;
    const double scale = context.scale;
    if (!strategy || !(glass.width() > 0 && glass.height() > 0 && scale > 0))
        return;

    const double into = sash.isHandleLeft ? 1 : -1;
    const double insetX = std::min(std::max(7.0, 18 * scale), 0.22 * glass.width());
    const double insetY = std::min(std::max(8.0, 18 * scale), 0.12 * glass.height());
    const double length = std::min(std::max(22.0, 52 * scale), 0.2 * glass.height());
    const double hook = std::min(std::max(8.0, 18 * scale), 0.14 * glass.width());
    const double x = sash.isHandleLeft ? glass.left() + insetX : glass.right() - insetX;
    const double top = glass.top() + insetY;
    const double bottom = glass.bottom() - insetY;

    QPainter& painter = context.canvas.painter();
    const QColor red = 0xC62828;
    const QPen bolt(red, std::max(2.6, 4 * scale), Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin);
    painter.setPen(bolt);
    for (double end : {top, bottom}) {
        const double inner = end == top ? top + length : bottom - length;
        painter.drawPolyline(QPolygonF({{x, inner}, {x, end}, {x + into * hook, end}}));
    }
    if (top + length >= bottom - length)
        return;
    if (*strategy != HardwareShtulpPassiveStrategy::drive) {
        const double width = std::max(0.8, 1.2 * scale);
        QPen dashes(red, width, Qt::CustomDashLine, Qt::RoundCap);
        dashes.setDashPattern({std::max(4.0, 8 * scale) / width, std::max(3.0, 7 * scale) / width});
        painter.setPen(dashes);
    }
    painter.drawLine(QLineF(x, top + length, x, bottom - length));
}
