/*
 * Builds the outline of the frame with the joints of its pieces, and finds the points between
 * which the height is measured. A rectangular frame returns early and leaves `joints` empty.
 */
#include "drawing/frame/frame_outline.h"

FrameOutline buildFrameOutline(
    const Construction& construction, const FrameGeometry& frame, const NonstandardProductionRules& rules)
{
    FrameOutline outline{.kind = construction.outerShape.kind, .opening = frame.contour};
    outline.outer.addPolygon(QPolygonF(frame.outline));
    outline.outer.closeSubpath();
    if (outline.isRectangular())
        return outline;
    outline.joints = cornerJoints(frame.outline, frame.contour);
    if (isArchWithLegs(construction.outerShape)
        && rules.archFabricationMode == NonstandardArchFabricationMode::separateSegment) {
        // The arch is a half circle, so its legs start half the width below the top: 500 for a
        // width of 1000. The joints cross the profile there, from the outer to the inner edge.
        const double springing = frame.outer.top() + frame.outer.width() / 2;
        outline.joints.append({frame.outer.left(), springing, frame.opening.left(), springing});
        outline.joints.append({frame.outer.right(), springing, frame.opening.right(), springing});
    }
    return outline;
}

DimensionAnchors dimensionAnchors(const OuterShape& shape, const QRectF& outer)
{
    const double center = outer.center().x();
    switch (shape.kind) {
    case OuterShapeKind::rect:
    case OuterShapeKind::trapezoid:
        return {outer.topLeft(), outer.bottomLeft()};
    case OuterShapeKind::arch:
        return {{center, outer.top()}, outer.bottomLeft()};
    case OuterShapeKind::triangle:
        // The height starts at the apex: with a width of 200 and a ratio of 0.25 it is 50 from the
        // left.
        return {{outer.left() + outer.width() * triangleApexRatio(shape), outer.top()}, outer.bottomLeft()};
    case OuterShapeKind::circle:
        return {{center, outer.top()}, {center, outer.bottom()}};
    }
    return {};
}
