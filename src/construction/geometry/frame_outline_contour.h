#pragma once

#include "construction/geometry/frame_geometry.h"
#include "construction/geometry/outer_shape.h"

// The outer edge of a frame of any shape, clockwise, in mm. Round edges become straight pieces that leave the curve by
// `tolerance` at most. `band` is the frame's visible width: the sides of a trapezoid are at least as high.
Contour outlineContour(const OuterShape& shape, const QRectF& outer, double band, double tolerance);
