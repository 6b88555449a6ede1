#pragma once

#include "construction/contour.h"
#include "construction/nonstandard_rules.h"

#include <QLineF>
#include <QPainterPath>

// The frame of a construction as it is filled, clipped and stroked, for every outline shape. Drawing units, from the
// construction's outer top-left corner.
struct FrameOutline {
    OuterShapeKind kind = OuterShapeKind::rect;
    QPainterPath outer;
    QPainterPath opening; // the inner edge of the frame
    QPainterPath beadLine; // between the frame's profile and its glazing bead
    QList<QLineF> joints; // of the frame's pieces, from the outer edge to the inner one
    QList<QLineF> beadJoints; // of the glazing beads, from the bead line to the opening

    // Corners of a trapezoid or triangle, in one order; empty for every other shape.
    Contour outerCorners;
    Contour openingCorners;
    Contour beadLineCorners;

    bool isRectangular() const { return kind == OuterShapeKind::rect; }
};

FrameOutline buildFrameOutline(
    const Construction& construction, const FrameGeometry& frame, const NonstandardProductionRules& rules = {});

// Where the dimensions of the height start: at the top of the outline and at its bottom.
struct DimensionAnchors {
    QPointF top;
    QPointF bottom;
};

DimensionAnchors dimensionAnchors(const OuterShape& shape, const QRectF& outer);

double archRisePx(const OuterShape& shape, const QRectF& outer);
double archApexY(const OuterShape& shape, const QRectF& outer); // the highest point of a version-1 arch
