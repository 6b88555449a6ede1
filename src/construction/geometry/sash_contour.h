#pragma once

#include "construction/geometry/contour.h"

// A sash in a frame with a slanted or round outline. The polygons are convex; empty ones mean that the profiles leave
// no room.
struct SashContour {
    Contour outer;
    Contour profile; // the inner edge of its profile, without the glazing bead
    Contour glass;

    bool operator==(const SashContour&) const = default;
};

// `rect` is the opening of the sash, `overlap` how far the sash reaches over each side of it. Nothing for a sash that
// the outline does not touch: it is a plain rectangle.
std::optional<SashContour> sashContour(const FrameGeometry& frame, const QRectF& rect, const EdgeDistances& overlap);
