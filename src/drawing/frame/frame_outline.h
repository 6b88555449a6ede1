#pragma once

#include "construction/geometry/contour.h"
#include "construction/profiles/nonstandard_rules.h"

#include <QPainterPath>

// The frame of a construction as it is painted, for every shape. Drawing units, from the construction's outer top-left
// corner.
struct FrameOutline {
    OuterShapeKind kind = OuterShapeKind::rect;
    QPainterPath outer;
    Contour opening; // the inner edge of the frame
    QList<QLineF> joints; // of the frame's pieces, from the outer edge to the inner one

    bool isRectangular() const { return kind == OuterShapeKind::rect; }
};

FrameOutline buildFrameOutline(
    const Construction& construction, const FrameGeometry& frame, const NonstandardProductionRules& rules = {});

// Where the dimension of the height starts: at the top of the outline and at its bottom.
struct DimensionAnchors {
    QPointF top;
    QPointF bottom;
};

DimensionAnchors dimensionAnchors(const OuterShape& shape, const QRectF& outer);
