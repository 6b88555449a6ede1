#include "drawing/sashes/shtulp_marks.h"

#include "drawing/sashes/sash_side.h"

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

namespace {

struct Bolts {
    double x = 0;
    double top = 0; // outer ends
    double bottom = 0;
    double length = 0;
    double hook = 0; // towards the middle of the sash
    double width = 0;
};

std::optional<Bolts> boltsOf(const DrawingContext& context, const SashArea& sash)
{
    const QRectF& glass = sash.visibleGlass;
    const double scale = context.scale;
    const bool isShown = context.drawing.hardware.shtulpPassiveStrategy && !context.drawing.compact;
    if (!isShown || !(glass.width() > 0 && glass.height() > 0 && scale > 0))
        return {};
    const double insetX = std::min(std::max(7.0, 18 * scale), 0.22 * glass.width());
    const double insetY = std::min(std::max(8.0, 18 * scale), 0.12 * glass.height());
    const double x = sash.isHandleLeft ? glass.left() + insetX : glass.right() - insetX;
    const double top = sash.contour ? crossings(sash.contour->glass, x, Qt::Vertical).first.position : glass.top();
    const double hook = std::min(std::max(8.0, 18 * scale), 0.14 * glass.width());
    return Bolts{.x = x,
        .top = top + insetY,
        .bottom = glass.bottom() - insetY,
        .length = std::min(std::max(22.0, 52 * scale), 0.2 * glass.height()),
        .hook = sash.isHandleLeft ? hook : -hook,
        .width = std::max(2.6, 4 * scale)};
}

} // namespace

QList<QRectF> boltBoxes(const DrawingContext& context, const SashArea& sash)
{
    const auto bolts = boltsOf(context, sash);
    if (!bolts)
        return {};
    const double half = bolts->width / 2 + 2;
    const auto around = [half](QPointF from, QPointF to) {
        return QRectF(from, to).normalized().adjusted(-half, -half, half, half);
    };
    const double end = bolts->x + bolts->hook;
    return {around({bolts->x, bolts->top}, {bolts->x, bolts->bottom}),
        around({bolts->x, bolts->top}, {end, bolts->top}), around({bolts->x, bolts->bottom}, {end, bolts->bottom})};
}

void drawPassiveLeafBolts(const DrawingContext& context, const SashArea& sash)
{
    const auto bolts = boltsOf(context, sash);
    if (!bolts)
        return;
    const double scale = context.scale;
    const auto [x, top, bottom, length, hook, boltWidth] = *bolts;
    QPainter& painter = context.canvas.painter();
    const QColor red = 0xC62828;
    painter.setPen(QPen(red, boltWidth, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    painter.drawPolyline(QPolygonF({{x, top + length}, {x, top}, {x + hook, top}}));
    painter.drawPolyline(QPolygonF({{x, bottom - length}, {x, bottom}, {x + hook, bottom}}));
    if (top + length >= bottom - length)
        return;
    if (*context.drawing.hardware.shtulpPassiveStrategy != HardwareShtulpPassiveStrategy::drive) {
        const double width = std::max(0.8, 1.2 * scale);
        QPen dashes(red, width, Qt::CustomDashLine, Qt::RoundCap);
        dashes.setDashPattern({std::max(4.0, 8 * scale) / width, std::max(3.0, 7 * scale) / width});
        painter.setPen(dashes);
    }
    painter.drawLine(QLineF(x, top + length, x, bottom - length));
}
