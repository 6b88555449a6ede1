#include "construction/geometry/contour.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double wholeWithinMm = 0.375; // a rectangle whose corners lie no farther outside stays whole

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

// An edge that would turn around is none any more: its neighbours meet before it. False when nothing is left between
// the edges.
bool dropVanishedEdges(QList<Edge>& edges, double outside)
{
    qsizetype at = 0;
    qsizetype sound = 0; // edges in a row before this one
    while (sound < edges.size()) {
        const qsizetype count = edges.size();
        const Edge& before = edges[(at + count - 1) % count];
        const Edge& after = edges[(at + 1) % count];
        const QPointF way = meetingOf(edges[at], after) - meetingOf(before, edges[at]);
        if (QPointF::dotProduct(way, edges[at].way) >= 0) {
            ++sound;
            at = (at + 1) % count;
            continue;
        }
        if (count == 3 || cross(before.way, after.way) * outside <= 0)
            return false;
        edges.removeAt(at);
        at = (at > 0 ? at : count - 1) - 1; // its neighbours are asked again
        sound = std::max<qsizetype>(std::min(sound, count - 2) - 1, 0);
    }
    return true;
}

// Of a rectangle inside of a convex outline, or hardly outside.
bool holdsCorners(const Contour& outline, const QRectF& rect)
{
    const double inwards = areaOf(outline) < 0 ? -1 : 1;
    QPointF previous = outline.last();
    for (QPointF point : outline) {
        const QPointF way = point - previous;
        const double least = -wholeWithinMm * lengthOf(way);
        for (QPointF corner : {rect.topLeft(), rect.topRight(), rect.bottomRight(), rect.bottomLeft()})
            if (inwards * cross(way, corner - previous) < least)
                return false;
        previous = point;
    }
    return true;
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

Contour asShown(const Contour& polygon)
{
    constexpr double invisible = 0.05; // between a round edge and the straight line in its place
    constexpr double sharpest = 0.14; // the sine of eight degrees: a sharper turn looks like a corner
    Contour shown;
    QPointF first; // edge behind the last point
    double firstLength = 0;
    for (qsizetype i = 0; i < polygon.size(); ++i) {
        const QPointF next = polygon[(i + 1) % polygon.size()];
        const QPointF way = next - polygon[i];
        const double length = lengthOf(way);
        const bool isSameEdge = length < 2 * firstLength && firstLength < 2 * length; // pieces of an arch are alike
        const double turn = isSameEdge ? std::abs(cross(first, way)) / (firstLength * length) : 1;
        if (turn <= sharpest && lengthOf(next - shown.last()) * turn / 8 <= invisible)
            continue;
        shown.append(polygon[i]);
        first = way;
        firstLength = length;
    }
    return shown;
}

std::optional<Contour> cutByOutline(const Contour& outline, const QRectF& rect)
{
    if (!(rect.width() > 0 && rect.height() > 0))
        return {};
    const Contour inside = tidied(clipPolygonToRect(outline, rect));
    if (inside.size() < 3)
        return Contour();
    return holdsCorners(outline, rect) ? std::nullopt : std::optional(inside);
}

QList<double> edgeInsetDistances(const Contour& polygon, const QRectF& rect, const EdgeDistances& distances)
{
    // An edge belongs to a side only when it lies on it. The short pieces of an arch come close to upright ones.
    const auto distanceOf = [&](QPointF from, QPointF to) {
        const auto areOn = [](double a, double b, double side) {
            constexpr double same = 1e-6;
            return std::abs(a - side) <= same && std::abs(b - side) <= same;
        };
        return areOn(from.x(), to.x(), rect.left())  ? distances.left
            : areOn(from.x(), to.x(), rect.right())  ? distances.right
            : areOn(from.y(), to.y(), rect.bottom()) ? distances.bottom
                                                     : distances.top;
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

    if (!dropVanishedEdges(edges, outside))
        return {};
    Contour moved;
    moved.reserve(edges.size());
    for (qsizetype i = 0; i < edges.size(); ++i)
        moved.append(meetingOf(edges[(i + edges.size() - 1) % edges.size()], edges[i]));
    return moved;
}

Contour offsetPolygon(const Contour& polygon, double distance)
{
    return insetPolygon(polygon, QList<double>(polygon.size(), distance));
}

QSizeF glassUnitBehind(const QRectF& visible, const std::optional<Contour>& contour, const EdgeDistances& hidden,
    const EdgeFlags& onOutline)
{
    if (!contour)
        return visible.size() + QSizeF(hidden.left + hidden.right, hidden.top + hidden.bottom);
    const auto room = [&](double distance, bool isFree) {
        return isFree ? visible.width() + visible.height() : distance;
    };
    const QRectF between = visible.adjusted(-room(hidden.left, onOutline.left), -room(hidden.top, onOutline.top),
        room(hidden.right, onOutline.right), room(hidden.bottom, onOutline.bottom));
    const Contour unit = insetPolygon(*contour, edgeInsetDistances(*contour, visible, hidden));
    return boundsOf(clipPolygonToRect(unit, between)).size();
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
