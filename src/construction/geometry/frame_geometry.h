#pragma once

#include "construction/construction.h"

#include <QPointF>
#include <QRectF>

// Where the frame of a construction lies: in mm from the construction's outer top-left corner, y downwards. Sizes are
// calculated and edited in mm only. What is painted is the same geometry, multiplied by `scaled` (pane_layout.h) into
// drawing units; a size that is measured there changes with the zoom.

// A closed polygon. QPolygonF is one.
using Contour = QList<QPointF>;

inline double cross(QPointF a, QPointF b)
{
    return a.x() * b.y() - a.y() * b.x();
}

struct FrameGeometry {
    double scale = 1; // drawing units per mm; 1 until it is painted
    ProfileDrawingMetrics metrics; // always mm
    QRectF outer; // the construction without its extenders
    QRectF opening; // inside of the visible frame
    Contour outline; // the frame's outer edge, clockwise
    Contour contour; // its inner edge
    bool isRectangular = true;
    double leastBandMm = 0; // of the visible profiles
    double bottomSashOverlapMm = 28; // of a sash over the bottom of the frame, or over a door's threshold
    bool hasOutwardDoor = false; // its door leaves open outwards
    double outwardDoorSashMm = 0; // the visible width of their band; 0 when it is that of every other sash

    double frameBand() const; // the frame's visible width
    double sashBand() const; // a sash's visible width
    double sashBandWithoutBead() const;
    double bead() const; // the glazing bead of frame and sash
    double impostHalf() const; // what an impost and its bead take from the glass on each side of its centre line
};

// Sizes that no window has (not finite, negative, above a kilometre) are brought into bounds, so that all geometry
// made from the result is finite. `leastBandMm` is for small pictures, which nobody measures: thinner profiles would
// vanish there.
FrameGeometry frameGeometry(
    const Construction& construction, const ProfileDrawingMetrics& metrics, double leastBandMm = 0);

// The sizes of the construction's own profile system.
ProfileDrawingMetrics drawingMetricsOf(const Construction& construction);

bool takesAluminumThreshold(const Construction& construction); // a rectangular door
bool usesAluminumThreshold(const Construction& construction); // one that stands on it
double bottomFrameDepthMm(const Construction& construction, const ProfileDrawingMetrics& metrics);

// Whether a rectangle of positive size has an area in common with a convex contour.
bool rectIntersectsPath(const QRectF& rect, const Contour& contour);
