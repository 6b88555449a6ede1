#include "construction/sash_contour.h"

#include <QLineF>

#include <algorithm>
#include <cmath>

namespace {

double cross(QPointF a, QPointF b)
{
    return a.x() * b.y() - a.y() * b.x();
}

// Positive when the points run clockwise on the screen.
double areaOf(const Contour& polygon)
{
    double doubleArea = 0;
    for (qsizetype i = 0; i < polygon.size(); ++i)
        doubleArea += cross(polygon[i], polygon[(i + 1) % polygon.size()]);
    return doubleArea / 2;
}

// Clockwise, without points that lie on each other.
Contour tidied(const Contour& polygon)
{
    const auto isSame = [](QPointF a, QPointF b) { return (a - b).manhattanLength() <= 1e-6; };
    Contour tidy;
    for (QPointF point : polygon)
        if (tidy.isEmpty() || !isSame(point, tidy.last()))
            tidy.append(point);
    while (tidy.size() > 1 && isSame(tidy.first(), tidy.last()))
        tidy.removeLast();
    if (areaOf(tidy) < 0)
        std::reverse(tidy.begin(), tidy.end());
    return tidy;
}

// What of a convex polygon lies to the right of the line from `from` in the direction `way`.
Contour cutBy(const Contour& polygon, QPointF from, QPointF way)
{
    Contour kept;
    if (polygon.isEmpty())
        return kept;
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

// Each edge moves on its own and the edges are cut to length anew, so that short ones may vanish.
Contour withMovedEdges(const Contour& polygon, const QList<double>& outwards)
{
    const double reach = 100 * std::max(0.0, *std::max_element(outwards.begin(), outwards.end())) + 1; // for sharp tips
    const QRectF bounds = boundsOf(polygon).adjusted(-reach, -reach, reach, reach);
    Contour moved{bounds.topLeft(), bounds.topRight(), bounds.bottomRight(), bounds.bottomLeft()};
    for (qsizetype i = 0; i < polygon.size(); ++i) {
        const QPointF way = polygon[(i + 1) % polygon.size()] - polygon[i];
        const QPointF outside = QPointF(way.y(), -way.x()) / std::hypot(way.x(), way.y());
        moved = cutBy(moved, polygon[i] + outside * outwards[i], way);
    }
    return tidied(moved);
}

Contour realCorners(const Contour& polygon)
{
    constexpr double sharpest = 0.17; // the sine of ten degrees; a round edge turns less from piece to piece
    Contour corners;
    for (qsizetype i = 0; i < polygon.size(); ++i) {
        const QPointF before = polygon[i] - polygon[(i + polygon.size() - 1) % polygon.size()];
        const QPointF after = polygon[(i + 1) % polygon.size()] - polygon[i];
        const double turn =
            cross(before, after) / (std::hypot(before.x(), before.y()) * std::hypot(after.x(), after.y()));
        if (std::abs(turn) > sharpest)
            corners.append(polygon[i]);
    }
    return corners;
}

} // namespace

std::optional<SashContour> sashContour(const FrameGeometry& frame, const QRectF& rect, const EdgeDistances& overlap)
{
    if (frame.isRectangular)
        return {};
    const Contour opening = tidied(clipPolygonToRect(frame.contour, rect));
    if (opening.size() < 3)
        return SashContour();
    constexpr double straightWithin = 0.75; // drawing units
    if (areaOf(opening) > rect.width() * rect.height() - straightWithin / 2 * std::max(rect.width(), rect.height()))
        return {};

    const QList<double> outer = edgeInsetDistances(opening, rect, overlap);
    const auto inside = [&](double band) {
        QList<double> distances = outer;
        for (double& distance : distances)
            distance = -std::max(0.0, band - distance);
        return withMovedEdges(opening, distances);
    };
    return SashContour{withMovedEdges(opening, outer), inside(frame.sashBandWithoutBead()), inside(frame.sashBand())};
}

QList<QLineF> cornerJoints(const Contour& outer, const Contour& inner)
{
    QList<QLineF> joints;
    const Contour ends = realCorners(inner);
    if (ends.isEmpty())
        return joints;
    for (QPointF corner : realCorners(outer)) {
        const auto distance = [corner](QPointF end) { return std::hypot(end.x() - corner.x(), end.y() - corner.y()); };
        const QPointF nearest = *std::min_element(
            ends.begin(), ends.end(), [&](QPointF a, QPointF b) { return distance(a) < distance(b); });
        joints.append({corner, nearest});
    }
    return joints;
}
