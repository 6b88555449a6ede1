#include "construction/geometry/contour.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double straightWithin = 0.75; // drawing units: an edge that rises by less counts as level

double lengthOf(QPointF way)
{
    return std::sqrt(QPointF::dotProduct(way, way)); // several times faster than std::hypot
}

// Positive when the points run clockwise on the screen.
double areaOf(const Contour& polygon)
{
    double doubleArea = 0;
    QPointF previous = polygon.isEmpty() ? QPointF() : polygon.last();
    for (QPointF point : polygon)
        doubleArea += cross(std::exchange(previous, point), point);
    return doubleArea / 2;
}

// What of a convex polygon lies to the right of the line from `from` in the direction `way`.
Contour cutBy(const Contour& polygon, QPointF from, QPointF way)
{
    Contour kept;
    if (polygon.isEmpty())
        return kept;
    kept.reserve(polygon.size() + 1);
    QPointF previous = polygon.last();
    double previousSide = cross(way, previous - from);
    for (QPointF point : polygon) {
        const double side = cross(way, point - from);
        if ((side > 0) != (previousSide > 0) && side != previousSide)
            kept.append(previous + (point - previous) * (previousSide / (previousSide - side)));
        if (side > 0)
            kept.append(point);
        previous = point;
        previousSide = side;
    }
    return kept;
}

struct Edge {
    QPointF from;
    QPointF way;
};

// Where two neighbouring edges meet; on a straight line that is where one begins.
QPointF meetingOf(const Edge& edge, const Edge& next)
{
    const double area = cross(edge.way, next.way);
    if (std::abs(area) < 1e-9 * lengthOf(edge.way) * lengthOf(next.way))
        return next.from;
    return edge.from + edge.way * (cross(next.from - edge.from, next.way) / area);
}

Contour realCorners(const Contour& polygon)
{
    constexpr double sharpest = 0.17; // the sine of ten degrees; a round edge turns less from piece to piece
    Contour corners;
    for (qsizetype i = 0; i < polygon.size(); ++i) {
        const QPointF before = polygon[i] - polygon[(i + polygon.size() - 1) % polygon.size()];
        const QPointF after = polygon[(i + 1) % polygon.size()] - polygon[i];
        if (std::abs(cross(before, after)) > sharpest * lengthOf(before) * lengthOf(after))
            corners.append(polygon[i]);
    }
    return corners;
}

} // namespace

Contour tidied(const Contour& polygon)
{
    const auto isSame = [](QPointF a, QPointF b) { return (a - b).manhattanLength() <= 1e-6; };
    Contour tidy;
    tidy.reserve(polygon.size());
    for (QPointF point : polygon)
        if (tidy.isEmpty() || !isSame(point, tidy.last()))
            tidy.append(point);
    while (tidy.size() > 1 && isSame(tidy.first(), tidy.last()))
        tidy.removeLast();
    if (areaOf(tidy) < 0)
        std::reverse(tidy.begin(), tidy.end());
    return tidy;
}

Contour clipPolygonToRect(const Contour& polygon, const QRectF& rect)
{
    Contour clipped = tidied(polygon);
    clipped = cutBy(clipped, rect.topLeft(), {1, 0});
    clipped = cutBy(clipped, rect.topRight(), {0, 1});
    clipped = cutBy(clipped, rect.bottomRight(), {-1, 0});
    return cutBy(clipped, rect.bottomLeft(), {0, -1});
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

std::optional<Contour> cutByOutline(const FrameGeometry& frame, const QRectF& rect)
{
    if (frame.isRectangular || !(rect.width() > 0 && rect.height() > 0))
        return {};
    const Contour inside = tidied(clipPolygonToRect(frame.contour, rect));
    if (inside.size() < 3)
        return Contour();
    if (areaOf(inside) > rect.width() * rect.height() - straightWithin / 2 * std::max(rect.width(), rect.height()))
        return {};
    return inside;
}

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
    result.reserve(polygon.size());
    for (qsizetype i = 0; i < polygon.size(); ++i)
        result.append(distanceOf(polygon[i], polygon[(i + 1) % polygon.size()]));
    return result;
}

Contour insetPolygon(const Contour& polygon, const QList<double>& distances)
{
    const qsizetype count = polygon.size();
    if (count < 3 || distances.size() != count)
        return {};
    const double outside = areaOf(polygon) < 0 ? -1 : 1;
    QList<Edge> edges;
    edges.reserve(count);
    for (qsizetype i = 0; i < count; ++i) {
        const QPointF way = polygon[(i + 1) % count] - polygon[i];
        const double length = std::max(lengthOf(way), 1e-9);
        edges.append({polygon[i] + QPointF(way.y(), -way.x()) * (outside * distances[i] / length), way});
    }

    Contour moved;
    moved.reserve(count);
    for (qsizetype i = 0; i < count; ++i)
        moved.append(meetingOf(edges[(i + count - 1) % count], edges[i]));
    bool hasVanished = false;
    for (qsizetype i = 0; i < count; ++i)
        hasVanished |= QPointF::dotProduct(moved[(i + 1) % count] - moved[i], edges[i].way) < 0;
    if (!hasVanished)
        return moved;

    // An edge that would turn around is none any more: cut the rest to length anew.
    const double reach = 100 * std::max(0.0, *std::max_element(distances.begin(), distances.end())) + 1;
    const QRectF bounds = boundsOf(polygon).adjusted(-reach, -reach, reach, reach);
    Contour rest{bounds.topLeft(), bounds.topRight(), bounds.bottomRight(), bounds.bottomLeft()};
    for (const Edge& edge : edges)
        rest = cutBy(rest, edge.from, edge.way * outside);
    return tidied(rest);
}

Contour offsetPolygon(const Contour& polygon, double distance)
{
    return insetPolygon(polygon, QList<double>(polygon.size(), distance));
}

QList<QLineF> cornerJoints(const Contour& outer, const Contour& inner)
{
    QList<QLineF> joints;
    const Contour ends = realCorners(inner);
    if (ends.isEmpty())
        return joints;
    for (QPointF corner : realCorners(outer)) {
        const auto isNearer = [corner](QPointF a, QPointF b) { return lengthOf(a - corner) < lengthOf(b - corner); };
        joints.append({corner, *std::min_element(ends.begin(), ends.end(), isNearer)});
    }
    return joints;
}
