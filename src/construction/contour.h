#pragma once

#include "construction/frame_geometry.h"

// Operations on the closed polygons of slanted outlines.

Contour clipPolygonToRect(const Contour& polygon, const QRectF& rect); // the part inside; empty for none
bool hasSlantedEdge(const Contour& polygon);
QRectF boundsOf(const Contour& polygon);

// Distances by which the edges of a leaf's polygon move, by the side of the leaf's rectangle on which they lie.
struct EdgeDistances {
    double left = 0;
    double top = 0; // also of every slanted edge
    double right = 0;
    double bottom = 0;
};

// One distance per edge; the edge `i` runs from point i to the next one.
QList<double> edgeInsetDistances(const Contour& polygon, const QRectF& rect, const EdgeDistances& distances);

// Moves every edge by its distance, outwards when positive. A polygon that cannot be moved comes back unchanged.
Contour insetPolygon(const Contour& polygon, const QList<double>& distances);
Contour offsetPolygon(const Contour& polygon, double distance);
