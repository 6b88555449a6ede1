/*
 * Fills polygons in low horizontal strips and works out the two edges of a polygon's stroke. On a
 * raster engine the polygons are first trimmed to the visible area, then cut once more for each
 * strip, and every strip is filled as a path of its own; other engines get the shapes whole. The
 * same half-plane cut serves both the trimming and the strips.
 */
#include "drawing/canvas/polygon_strips.h"

#include <QPaintEngine>
#include <QPainter>
#include <QPainterPath>

#include <algorithm>
#include <cmath>

namespace {

// In device pixels. Qt hands translucent fills of more than some 90 pieces of rows to other threads, which takes longer
// than to fill them.
int stripHeightFor(const QColor& color)
{
    return color.alpha() == 255 ? 64 : 10;
}

// The part of a polygon on one side of a level or upright line.
QPolygonF cutOff(const QPolygonF& polygon, Qt::Orientation line, double at, bool keepsGreater)
{
    // Signed distance from the line, positive on the side that is kept.
    const auto beyond = [&](QPointF point) {
        const double position = line == Qt::Horizontal ? point.y() : point.x();
        return keepsGreater ? position - at : at - position;
    };
    QPolygonF kept;
    for (qsizetype i = 0; i < polygon.size(); ++i) {
        const QPointF from = polygon[i];
        // The last corner is joined to the first, so a polygon need not repeat its first point.
        const QPointF to = polygon[(i + 1) % polygon.size()];
        const double start = beyond(from);
        const double end = beyond(to);
        if (start >= 0)
            kept.append(from);
        // The edge crosses the line. With distances of 3 and -1 the cut lies 3 / (3 + 1) = 0.75 of
        // the way along. The signs differ, so the divisor cannot be zero. A corner exactly on the
        // line may be added twice, which does not change the fill.
        if ((start < 0) != (end < 0))
            kept.append(from + (to - from) * (start / (start - end)));
    }
    return kept;
}

// In the painter's units, a little larger than what can be seen.
QRectF visibleArea(const QPainter& painter)
{
    const QPaintDevice* device = painter.device();
    const double density = device->devicePixelRatio();
    QRectF pixels(0, 0, device->width() * density, device->height() * density);
    const QRegion exposed = painter.paintEngine()->systemClip(); // of a widget that repaints a part of itself
    if (!exposed.isEmpty())
        pixels &= exposed.boundingRect();
    const QTransform toDevice = painter.deviceTransform();
    if (painter.hasClipping())
        pixels &= toDevice.mapRect(painter.clipBoundingRect());
    // The two spare pixels keep the edges that trimming creates out of sight.
    return toDevice.inverted().mapRect(pixels.adjusted(-2, -2, 2, 2));
}

QPointF normalOf(QPointF from, QPointF to)
{
    const QPointF way = to - from;
    // An edge running right gives (0, -1), which is up on the screen. The two points must differ,
    // or this divides by zero.
    return QPointF(way.y(), -way.x()) / std::hypot(way.x(), way.y());
}

} // namespace

void fillInStrips(QPainter& painter, const QList<QPolygonF>& polygons)
{
    const QTransform& transform = painter.deviceTransform();
    const auto fill = [&](const QList<QPolygonF>& parts) {
        QPainterPath path;
        for (const QPolygonF& part : parts)
            if (part.size() > 2) {
                // The parts have to share one path: its odd-even rule is what leaves the inside of
                // a second polygon empty.
                path.addPolygon(part);
                path.closeSubpath();
            }
        if (!path.isEmpty())
            painter.drawPath(path);
    };
    // Printers and recorded pictures keep whole shapes.
    if (painter.paintEngine()->type() != QPaintEngine::Raster)
        return fill(polygons);

    const QRectF visible = visibleArea(painter);
    QList<QPolygonF> shown = polygons;
    QRectF bounds;
    for (QPolygonF& polygon : shown) {
        if (!visible.contains(polygon.boundingRect())) {
            polygon = cutOff(polygon, Qt::Vertical, visible.left(), true);
            polygon = cutOff(polygon, Qt::Vertical, visible.right(), false);
            polygon = cutOff(polygon, Qt::Horizontal, visible.top(), true);
            polygon = cutOff(polygon, Qt::Horizontal, visible.bottom(), false);
        }
        // A polygon that was trimmed away entirely has a null rectangle, which the union ignores.
        bounds |= polygon.boundingRect();
    }
    const int stripHeight = stripHeightFor(painter.brush().color());
    // Counts strips from the device's own top, so that the cuts fall on whole pixel rows and no
    // seam shows between strips. At a scale of 2, a shift of 10 and strips of 64, y = 91 gives
    // (182 + 10) / 64 = 3.
    const auto rowAt = [&](double y) { return (y * transform.m22() + transform.dy()) / stripHeight; };
    const auto [first, last] = std::minmax({rowAt(bounds.top()), rowAt(bounds.bottom())});
    if (!std::isfinite(last - first))
        return;
    if (last - first <= 1)
        return fill(shown);
    // A range from 0.4 to 2.3 is filled as rows 0, 1 and 2.
    for (double row = std::floor(first); row < last; ++row) {
        const double top = (row * stripHeight - transform.dy()) / transform.m22();
        const double bottom = ((row + 1) * stripHeight - transform.dy()) / transform.m22();
        QList<QPolygonF> strip;
        for (const QPolygonF& polygon : std::as_const(shown))
            strip.append(cutOff(cutOff(polygon, Qt::Horizontal, top, true), Qt::Horizontal, bottom, false));
        fill(strip);
    }
}

QList<QPolygonF> strokeEdges(const QPolygonF& polygon, double width)
{
    QPolygonF corners;
    // Corners closer than 0.001 are merged, here and between the last and the first, because
    // normalOf cannot take an edge without length.
    for (const QPointF& point : polygon)
        if (corners.isEmpty() || (point - corners.last()).manhattanLength() > 1e-3)
            corners.append(point);
    while (corners.size() > 1 && (corners.first() - corners.last()).manhattanLength() <= 1e-3)
        corners.removeLast();
    const qsizetype count = corners.size();
    if (count < 3)
        return {};
    QPolygonF outer;
    QPolygonF inner;
    for (qsizetype i = 0; i < count; ++i) {
        const QPointF before = normalOf(corners[(i + count - 1) % count], corners[i]);
        const QPointF after = normalOf(corners[i], corners[(i + 1) % count]);
        constexpr double sharpest = 0.1; // the tip of a sharper corner would reach far out
        const double turn = std::max(1 + QPointF::dotProduct(before, after), sharpest);
        // Moves the corner to where the shifted edges meet. At a right angle the normals (0, -1)
        // and (1, 0) give a turn of 1, so a width of 4 reaches (2, -2); on a straight line the
        // turn is 2 and the reach is half the width.
        const QPointF reach = (before + after) * (width / 2 / turn);
        // The names fit corners that run clockwise on the screen. The other way round the two
        // swap, and the area between them stays the same.
        outer.append(corners[i] + reach);
        inner.append(corners[i] - reach);
    }
    return {outer, inner};
}
