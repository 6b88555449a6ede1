/*
 * Builds the painted outline of a frame: the outer path by shape, the opening inside of it and the
 * joint lines between the two. Curved paths are first flattened into a polygon, since moving edges
 * inwards and finding corners work on polygons. Sizes from the construction are in mm and are
 * multiplied by the frame's scale before they meet the frame's rectangles. The anchors for
 * dimensions are worked out separately, from the shape and its outer rectangle.
 */
#include "construction/geometry/frame_outline.h"

#include <QtMath>

#include <algorithm>

namespace {

// Where the bounds cross, `least` wins.
double clamped(double value, double least, double most)
{
    return std::max(std::min(value, most), least);
}

QPainterPath polygonPath(const Contour& corners)
{
    QPainterPath path;
    path.addPolygon(QPolygonF(corners));
    path.closeSubpath();
    return path;
}

// Each side is at least as high as the frame's band, or as the whole frame if that is lower. With
// a height of 1000 and a band of 65, a left side of 30 is drawn as 65, so its top lies at 935.
QPainterPath trapezoidPath(const Construction& construction, const FrameGeometry& frame)
{
    const QRectF& outer = frame.outer;
    const auto topOf = [&](double heightMm) {
        return outer.bottom()
            - clamped(heightMm * frame.scale, std::min(frame.frameBand(), outer.height()), outer.height());
    };
    return polygonPath(
        {outer.bottomLeft(), {outer.left(), topOf(trapezoidLeftHeight(construction.outerShape, construction.height))},
            {outer.right(), topOf(trapezoidRightHeight(construction.outerShape, construction.height))},
            outer.bottomRight()});
}

// Part of a circle on two legs.
QPainterPath archPath(const Construction& construction, const FrameGeometry& frame)
{
    const QRectF& outer = frame.outer;
    const double half = outer.width() / 2;
    // No more than half the width, so the arc is at most a half circle and its ends stay at the
    // sides.
    const double rise =
        clamped(archRiseMm(construction.outerShape, construction.width, construction.height) * frame.scale, 0,
            std::min(half, outer.height()));
    if (!(rise > 0))
        return polygonPath({outer.bottomLeft(), outer.topLeft(), outer.topRight(), outer.bottomRight()});

    // From the chord and its rise: half a width of 500 and a rise of 200 give a radius of 725 and
    // an angle of about 43.6 degrees to each side of the top. The arc then starts at 133.6 and
    // sweeps -87.2 degrees, from left to right. The bound of 1 keeps rounding from pushing asin
    // out of its range.
    const double radius = (half * half + rise * rise) / (2 * rise);
    const double angle = qRadiansToDegrees(std::asin(std::min(half / radius, 1.0)));
    QPainterPath path(outer.bottomLeft());
    path.arcTo(outer.center().x() - radius, outer.top(), 2 * radius, 2 * radius, 90 + angle, -2 * angle);
    // Qt misses the ends of an arc by some hundredths, and the legs would not stand upright.
    path.setElementPositionAt(1, outer.left(), outer.top() + rise);
    // This has to happen before the next line is added, while the end of the arc is still the last
    // element.
    path.setElementPositionAt(path.elementCount() - 1, outer.right(), outer.top() + rise);
    path.lineTo(outer.bottomRight());
    path.closeSubpath();
    return path;
}

QPainterPath outerPath(const Construction& construction, const FrameGeometry& frame)
{
    const OuterShape& shape = construction.outerShape;
    const QRectF& outer = frame.outer;
    QPainterPath path;
    switch (shape.kind) {
    case OuterShapeKind::rect:
        path.addRect(outer);
        break;
    case OuterShapeKind::circle:
        path.addEllipse(outer);
        break;
    case OuterShapeKind::trapezoid:
        return trapezoidPath(construction, frame);
    case OuterShapeKind::triangle:
        return polygonPath({outer.bottomLeft(), {outer.left() + outer.width() * triangleApexRatio(shape), outer.top()},
            outer.bottomRight()});
    case OuterShapeKind::arch:
        return archPath(construction, frame);
    }
    return path;
}

// Fine enough for a round edge to stay round, also on dense screens and in small drawings.
Contour contourOf(const QPainterPath& path)
{
    const QRectF bounds = path.boundingRect();
    // The path is flattened enlarged and then shrunk again, which gives shorter pieces. A side of
    // 60 is enlarged 7 times, one of 105 or more 4 times; the 1.0 prevents a division by zero.
    const double fineness = std::max(4.0, 420 / std::max({bounds.width(), bounds.height(), 1.0}));
    Contour contour = path.toFillPolygon(QTransform::fromScale(fineness, fineness));
    for (QPointF& point : contour)
        point /= fineness;
    // The fill polygon repeats its first point at the end. That point has to go, or it would form
    // an edge without length.
    return tidied(contour);
}

} // namespace

FrameOutline buildFrameOutline(
    const Construction& construction, const FrameGeometry& frame, const NonstandardProductionRules& rules)
{
    FrameOutline outline{.kind = construction.outerShape.kind, .outer = outerPath(construction, frame)};
    if (outline.isRectangular()) {
        // Taken from the frame, since a threshold can make the bottom differ from the other sides.
        // No joints are set for a rectangle.
        outline.opening = frame.contour;
        return outline;
    }
    const Contour outer = contourOf(outline.outer);
    outline.opening = offsetPolygon(outer, -frame.frameBand());
    outline.joints = cornerJoints(outer, outline.opening);
    if (isArchWithLegs(construction.outerShape)
        && rules.archFabricationMode == NonstandardArchFabricationMode::separateSegment) {
        // The height at which a half circle over the full width ends: 500 below the top for a
        // width of 1000.
        const double springing = frame.outer.top() + frame.outer.width() / 2;
        outline.joints.append({frame.outer.left(), springing, frame.opening.left(), springing});
        outline.joints.append({frame.outer.right(), springing, frame.opening.right(), springing});
    }
    return outline;
}

// The first point lies on the top edge and the second on the bottom edge, so they span the full
// height. For a trapezoid the first is the corner of the outer rectangle, even where the left side
// is lower.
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
        return {{outer.left() + outer.width() * triangleApexRatio(shape), outer.top()}, outer.bottomLeft()};
    case OuterShapeKind::circle:
        return {{center, outer.top()}, {center, outer.bottom()}};
    }
    return {};
}
