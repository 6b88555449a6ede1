/*
 * Cuts closed polygons to a rectangle, measures them and moves their edges in or out. A polygon is
 * a list of points in order whose last point joins the first, so loops over edges wrap around with
 * a modulo. Clipping sends the outline through one border after another. For insets,
 * `edgeInsetDistances` yields a distance for each edge in the order of the points, and
 * `insetPolygon` expects its list in that same order. Results are new polygons; the arguments stay
 * as they are.
 */
#include "construction/contour.h"

#include <algorithm>
#include <cmath>
#include <optional>

namespace {

constexpr double tiny = 1e-4;
constexpr double straightWithin = 0.75; // drawing units: an edge that rises by less counts as level

// Zero when the two directions are parallel, which is how `intersection` recognises lines that
// never meet.
double cross(QPointF a, QPointF b)
{
    return a.x() * b.y() - a.y() * b.x();
}

enum class Side { left, right, top, bottom };

// Points on the border count as inside, so a polygon that merely touches the rectangle keeps its
// corners. y grows downwards.
bool isInside(QPointF point, Side side, const QRectF& rect)
{
    switch (side) {
    case Side::left:
        return point.x() >= rect.left();
    case Side::right:
        return point.x() <= rect.right();
    case Side::top:
        return point.y() >= rect.top();
    case Side::bottom:
        return point.y() <= rect.bottom();
    }
    return false;
}

// From (0, 0) to (10, 20) with the right border at x = 5 the result is (5, 10). The check against
// `tiny` avoids a division by almost nothing when the edge runs along the border.
QPointF crossing(QPointF from, QPointF to, Side side, const QRectF& rect)
{
    const QPointF way = to - from;
    if (side == Side::left || side == Side::right) {
        const double x = side == Side::left ? rect.left() : rect.right();
        return {x, std::abs(way.x()) < tiny ? from.y() : from.y() + way.y() * (x - from.x()) / way.x()};
    }
    const double y = side == Side::top ? rect.top() : rect.bottom();
    return {std::abs(way.y()) < tiny ? from.x() : from.x() + way.x() * (y - from.y()) / way.y(), y};
}

// Walks the edges starting with the closing one, from the last point to the first. A crossing is
// added before the end point of its edge, which keeps the points in their order around the
// outline.
Contour clippedAt(const Contour& polygon, Side side, const QRectF& rect)
{
    Contour clipped;
    if (polygon.isEmpty())
        return clipped;
    QPointF from = polygon.last();
    for (QPointF to : polygon) {
        const bool isToInside = isInside(to, side, rect);
        if (isToInside != isInside(from, side, rect))
            clipped.append(crossing(from, to, side, rect));
        if (isToInside)
            clipped.append(to);
        from = to;
    }
    return clipped;
}

struct Edge {
    QPointF from;
    QPointF to;
};

// Works for both directions of rotation, because the normal is turned until it points away from
// `center`. An edge without length has no normal and stays where it is.
Edge movedFrom(QPointF center, const Edge& edge, double distance)
{
    const QPointF way = edge.to - edge.from;
    const double length = std::hypot(way.x(), way.y());
    if (length <= tiny)
        return edge;
    QPointF normal(-way.y() / length, way.x() / length);
    if (QPointF::dotProduct(normal, (edge.from + edge.to) / 2 - center) < 0)
        normal = -normal;
    return {edge.from + normal * distance, edge.to + normal * distance};
}

// Treats both edges as endless lines, so the meeting point may lie beyond their ends, as it does
// when a polygon grows. The negated comparison turns NaN away too.
std::optional<QPointF> intersection(const Edge& a, const Edge& b)
{
    const QPointF wayA = a.to - a.from;
    const QPointF wayB = b.to - b.from;
    const double area = cross(wayA, wayB);
    if (!(std::abs(area) >= tiny))
        return {};
    // For a from (0, 0) to (10, 0) and b from (4, -5) to (4, 5) the factor is 40 / 100, which
    // gives (4, 0).
    return a.from + wayA * (cross(b.from - a.from, wayB) / area);
}

} // namespace

Contour clipPolygonToRect(const Contour& polygon, const QRectF& rect)
{
    Contour clipped = polygon;
    for (Side side : {Side::left, Side::right, Side::top, Side::bottom})
        clipped = clippedAt(clipped, side, rect);
    return clipped;
}

bool hasSlantedEdge(const Contour& polygon)
{
    for (qsizetype i = 0; i < polygon.size(); ++i) {
        const QPointF way = polygon[(i + 1) % polygon.size()] - polygon[i];
        if (std::abs(way.x()) > straightWithin && std::abs(way.y()) > straightWithin)
            return true;
    }
    return false;
}

QRectF boundsOf(const Contour& polygon)
{
    if (polygon.isEmpty())
        return {};
    QPointF from = polygon.first();
    QPointF to = from;
    for (QPointF point : polygon) {
        from = {std::min(from.x(), point.x()), std::min(from.y(), point.y())};
        to = {std::max(to.x(), point.x()), std::max(to.y(), point.y())};
    }
    return {from, to};
}

// Slanted edges, and upright ones that lie on neither side of the rectangle, get the top distance.
QList<double> edgeInsetDistances(const Contour& polygon, const QRectF& rect, const EdgeDistances& distances)
{
    const auto isNear = [](double a, double b) { return std::abs(a - b) <= straightWithin; };
    const auto distanceOf = [&](QPointF from, QPointF to) {
        if (isNear(from.x(), to.x())) {
            if (isNear(from.x(), rect.left()) && isNear(to.x(), rect.left()))
                return distances.left;
            if (isNear(from.x(), rect.right()) && isNear(to.x(), rect.right()))
                return distances.right;
        }
        const bool isLevel = isNear(from.y(), to.y());
        const bool isOnTop = isNear(from.y(), rect.top()) && isNear(to.y(), rect.top());
        const bool isOnBottom = isNear(from.y(), rect.bottom()) && isNear(to.y(), rect.bottom());
        return isLevel && !isOnTop && isOnBottom ? distances.bottom : distances.top;
    };
    QList<double> result;
    for (qsizetype i = 0; i < polygon.size(); ++i)
        result.append(distanceOf(polygon[i], polygon[(i + 1) % polygon.size()]));
    return result;
}

// Each new corner is where the moved edge before it meets the moved edge after it. A square from 0
// to 100 with four distances of -10 becomes one from 10 to 90.
Contour insetPolygon(const Contour& polygon, const QList<double>& distances)
{
    const qsizetype count = polygon.size();
    if (count < 3 || distances.size() != count)
        return polygon;
    QPointF center;
    for (QPointF point : polygon)
        center += point / double(count);

    Contour moved;
    for (qsizetype i = 0; i < count; ++i) {
        const qsizetype before = (i + count - 1) % count;
        const auto corner = intersection(movedFrom(center, {polygon[before], polygon[i]}, distances[before]),
            movedFrom(center, {polygon[i], polygon[(i + 1) % count]}, distances[i]));
        // Neighbouring edges that run parallel share no corner, so the whole polygon is given back
        // rather than a half moved one.
        if (!corner)
            return polygon;
        moved.append(*corner);
    }
    return moved;
}

Contour offsetPolygon(const Contour& polygon, double distance)
{
    return std::abs(distance) < tiny ? polygon : insetPolygon(polygon, QList<double>(polygon.size(), distance));
}
