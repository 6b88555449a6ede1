#pragma once

#include "construction/geometry/pane_layout.h"

#include <QPointF>

// Places on the profile of a sash, whatever its shape: handles and hinges stand there.

struct SashProfilePlace {
    QPointF outer; // on the sash's outer edge
    QPointF inner; // across the profile from there, without the glazing bead
    double angle = 0; // degrees, clockwise, by which the edge is turned

    QPointF center() const { return (outer + inner) / 2; }
    double breadth() const; // of the profile
};

// The straight part of the left or right edge; the whole height of a sash that has none there.
struct SideExtent {
    double top = 0;
    double bottom = 0;

    double height() const { return bottom - top; }
};

SideExtent sideExtent(const SashArea& sash, bool isLeft);
SashProfilePlace placeOnSide(const SashArea& sash, bool isLeft, double y);
SashProfilePlace placeOnTop(const SashArea& sash, double x);

// Where an upright or level line enters and leaves a convex polygon.
struct Crossing {
    double position = 0; // along the line
    QPointF way; // of the edge that it crosses
};
std::pair<Crossing, Crossing> crossings(const Contour& polygon, double at, Qt::Orientation line);
