#pragma once

#include "construction/geometry/frame_geometry.h"
#include "construction/geometry/split_layout.h"

#include <QLineF>

#include <optional>

// Operations on the convex polygons of slanted, arched and round outlines.

Contour tidied(const Contour& polygon); // clockwise, without points that lie on each other
Contour clipPolygonToRect(const Contour& polygon, const QRectF& rect); // the part inside; empty for none
QRectF boundsOf(const Contour& polygon);
Contour asShown(const Contour& polygon); // in drawing units: without those points of round edges that nobody sees

// What a convex outline leaves of a rectangle, clockwise; empty when that is nothing. No polygon at all for a rectangle
// that stays whole. In mm.
std::optional<Contour> cutByOutline(const Contour& outline, const QRectF& rect);

// Distances by which the edges of a leaf's polygon move, by the side of the leaf's rectangle on which they lie.
struct EdgeDistances {
    double left = 0;
    double top = 0; // also of every slanted edge
    double right = 0;
    double bottom = 0;
};

// One distance per edge; the edge `i` runs from point i to the next one.
QList<double> edgeInsetDistances(const Contour& polygon, const QRectF& rect, const EdgeDistances& distances);

// Moves every edge by its distance, outwards when positive. Edges that find no room vanish, in the end all of them.
Contour insetPolygon(const Contour& polygon, const QList<double>& distances);
Contour offsetPolygon(const Contour& polygon, double distance);

// The size of the glass unit behind visible glass. It reaches under the profiles by these distances, at right angles to
// each edge: under a slanted one that is more of its height. `contour` is the glass where it isn't the whole rectangle;
// `onOutline` names the sides on which no mullion ends the unit.
QSizeF glassUnitBehind(const QRectF& visible, const std::optional<Contour>& contour, const EdgeDistances& hidden,
    const EdgeFlags& onOutline);

// Lines between the corners of two polygons that lie inside of each other. Points of a round edge are no corners.
QList<QLineF> cornerJoints(const Contour& outer, const Contour& inner);
