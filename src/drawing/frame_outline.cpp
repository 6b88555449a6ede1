/*
 * Turns a construction's outer shape into three nested outlines (outer edge, bead line, opening)
 * and the joint lines between them. Trapezoids and triangles go through corner lists, which
 * setCorners turns into paths and joints. The other shapes put one path function over three
 * rectangles, and arches then get their joints separately. The arch rise is worked out from the
 * outer rectangle alone, and the height dimensions use the same figure, so they meet the drawn
 * curve. Coordinates grow downwards, so a height is subtracted from the bottom.
 */
#include "drawing/frame_outline.h"

#include <QtMath>

#include <algorithm>

namespace {

QPainterPath pathOf(const Contour& corners)
{
    QPainterPath path;
    path.addPolygon(QPolygonF(corners));
    path.closeSubpath();
    return path;
}

// Pairs corners by index, so both contours must start at the same corner and run the same way
// round. Corners beyond the shorter list get no line.
QList<QLineF> joined(const Contour& from, const Contour& to)
{
    QList<QLineF> lines;
    for (qsizetype i = 0; i < std::min(from.size(), to.size()); ++i)
        lines.append({from[i], to[i]});
    return lines;
}

// The lower limit wins if the limits cross: clamped(5, 3, 1) gives 3. std::clamp has no defined
// result there.
double clamped(double value, double least, double most)
{
    return std::max(std::min(value, most), least);
}

// Left, top and right move in by the same amount, the bottom by its own. A rectangle too small for
// this ends with zero width or height, not a negative one.
QRectF inset(const QRectF& rect, double by, double byBottom)
{
    return {rect.left() + by, rect.top() + by, std::max(rect.width() - 2 * by, 0.0),
        std::max(rect.height() - by - byBottom, 0.0)};
}

// Bottom left, top left, top right, bottom right.
Contour trapezoidCorners(const Construction& construction, const FrameGeometry& frame)
{
    const QRectF& outer = frame.outer;
    // A side is never drawn lower than the frame band, unless the whole frame is lower still.
    const double least = std::min(frame.frameBand(), outer.height());
    const double left =
        clamped(trapezoidLeftHeight(construction.outerShape, construction.height) * frame.scale, least, outer.height());
    const double right = clamped(
        trapezoidRightHeight(construction.outerShape, construction.height) * frame.scale, least, outer.height());
    return {outer.bottomLeft(), {outer.left(), outer.bottom() - left}, {outer.right(), outer.bottom() - right},
        outer.bottomRight()};
}

// Needs the corner order of trapezoidCorners and keeps it. The sides and the bottom move straight
// in, while the slanted top moves at right angles to itself and so stays parallel.
Contour insetTrapezoid(const Contour& corners, double by)
{
    const QPointF topLeft = corners[1];
    const QPointF topRight = corners[2];
    const double left = corners[0].x() + by;
    const double right = corners[3].x() - by;
    const double bottom = corners[0].y() - by;
    const double width = topRight.x() - topLeft.x();
    const double slope = (topRight.y() - topLeft.y()) / std::max(width, 1.0);
    // With a slope of 0.75 and an inset of 8, the edge drops hypot(0.75, 1) * 8 = 10 when measured
    // upright.
    const double drop = std::hypot(slope, 1) * by; // of the slanted edge, measured upright
    // The inner top edge stays at least one unit below the higher outer corner. Where that
    // collides with the inner bottom, the bottom wins, and the contour collapses there without
    // turning over.
    const double highest = std::min(topLeft.y(), topRight.y()) + 1;
    const auto edge = [&](double x) {
        const double y = width < 1e-4 ? topLeft.y() : topLeft.y() + slope * (x - topLeft.x());
        return std::min(std::max(y + drop, highest), bottom);
    };
    // The edge is evaluated at the inset sides, not at the old corners, so both new corners lie on
    // the shifted slant.
    return {{left, bottom}, {left, edge(left)}, {right, edge(right)}, {right, bottom}};
}

Contour trianglePoints(const OuterShape& shape, const QRectF& outer)
{
    const double apex = outer.left() + outer.width() * triangleApexRatio(shape);
    return {outer.bottomLeft(), {apex, outer.top()}, outer.bottomRight()};
}

// All three contours must list their corners in the same order, since the joints connect equal
// indexes. Both kinds of joint end at the opening.
void setCorners(FrameOutline& outline, const Contour& outer, const Contour& opening, const Contour& beadLine)
{
    outline.outerCorners = outer;
    outline.openingCorners = opening;
    outline.beadLineCorners = beadLine;
    outline.outer = pathOf(outer);
    outline.opening = pathOf(opening);
    outline.beadLine = pathOf(beadLine);
    outline.joints = joined(outer, opening);
    outline.beadJoints = joined(beadLine, opening);
}

QPainterPath leggedArchPath(const QRectF& rect)
{
    QPainterPath path;
    // Written as a negation so that a NaN width also gives an empty path.
    const double radius = rect.width() / 2;
    if (!(radius > 0))
        return path;
    path.moveTo(rect.bottomLeft());
    path.lineTo(rect.left(), rect.top() + radius);
    // The box is a full square of the arch's width, and the sweep runs clockwise from its left
    // point over the top to its right. A width of 100 makes the arc begin 50 below the top.
    path.arcTo(rect.left(), rect.top(), rect.width(), rect.width(), 180, -180);
    path.lineTo(rect.bottomRight());
    path.closeSubpath();
    return path;
}

// The control point of the curve lies on the top edge, so the curve itself climbs only half of the
// rise. With a rise of 40 its highest point is 20 below the top, which is what archApexY returns.
QPainterPath segmentArchPath(const QRectF& rect, double rise)
{
    QPainterPath path;
    const double risen = clamped(rise, 0, std::max(rect.height() - 1, 0.0));
    path.moveTo(rect.bottomLeft());
    path.lineTo(rect.left(), rect.top() + risen);
    path.quadTo(rect.center().x(), rect.top(), rect.right(), rect.top() + risen);
    path.lineTo(rect.bottomRight());
    path.closeSubpath();
    return path;
}

// Cut out of the circle around `center`, so that the arches of one frame run side by side.
QPainterPath circularArchPath(const QRectF& rect, QPointF center)
{
    QPainterPath path;
    const double radius = center.y() - rect.top();
    const double half = rect.width() / 2;
    if (!(half > 0 && radius > 0))
        return path;
    // Half the angle that the arch spans. With half = 50 and radius = 100 it is 30 degrees, so the
    // arc runs from 120 to 60 degrees. The limit of 1 keeps asin defined when the rectangle is
    // wider than the circle.
    const double angle = qRadiansToDegrees(std::asin(std::min(half / radius, 1.0)));
    path.moveTo(rect.bottomLeft());
    path.arcTo(QRectF(center - QPointF(radius, radius), QSizeF(2 * radius, 2 * radius)), 90 + angle, -2 * angle);
    path.lineTo(rect.bottomRight());
    path.closeSubpath();
    return path;
}

QPointF archCenter(const Construction& construction, const QRectF& outer, double scale)
{
    const double half = outer.width() / 2;
    // The rise stops at a half circle and leaves at least one unit of height below it. The tiny
    // lower limit keeps the division below from meeting zero.
    const double most = std::max(std::min(half, outer.height() - 1), 1e-3);
    const double rise =
        clamped(archRiseMm(construction.outerShape, construction.width, construction.height) * scale, 1e-3, most);
    // Radius from half the chord and the rise: 100 and 50 give (10000 + 2500) / 100 = 125, so the
    // centre lies 125 below the top.
    return {outer.center().x(), outer.top() + (half * half + rise * rise) / (2 * rise)};
}

void setArchJoints(FrameOutline& outline, const FrameGeometry& frame, const QRectF& beadRect, bool hasSpringingJoints)
{
    const QRectF& outer = frame.outer;
    const QRectF& opening = frame.opening;
    outline.joints.append({outer.bottomLeft(), opening.bottomLeft()});
    if (hasSpringingJoints) {
        // Here leggedArchPath changes from leg to arc on the outer edge. An opening inset equally
        // at left, top and right changes at the same height: width 100 inset by 10 gives 10 + 80 /
        // 2 = 50.
        const double springing = outer.top() + outer.width() / 2;
        outline.joints.append({outer.left(), springing, opening.left(), springing});
        outline.joints.append({outer.right(), springing, opening.right(), springing});
    }
    outline.joints.append({outer.bottomRight(), opening.bottomRight()});
    outline.beadJoints = {
        {beadRect.bottomLeft(), opening.bottomLeft()}, {beadRect.bottomRight(), opening.bottomRight()}};
}

} // namespace

FrameOutline buildFrameOutline(
    const Construction& construction, const FrameGeometry& frame, const NonstandardProductionRules& rules)
{
    const OuterShape& shape = construction.outerShape;
    const ProfileDrawingMetrics& metrics = frame.metrics;
    // The first limit is in millimetres, the second in drawing units, so the bead line stays apart
    // from the outer edge at small scales too. For 60 mm visible and a 20 mm bead, scale 0.1 gives
    // 4, and scale 0.02 gives 2 instead of 0.8.
    const double beadInset =
        std::max(std::max(metrics.frameVisibleMm - metrics.frameGlazingBeadMm, 2.0) * frame.scale, 2.0);

    FrameOutline outline{.kind = shape.kind};
    if (shape.kind == OuterShapeKind::trapezoid) {
        const Contour corners = trapezoidCorners(construction, frame);
        setCorners(outline, corners, insetTrapezoid(corners, frame.frameBand()), insetTrapezoid(corners, beadInset));
        return outline;
    }
    if (shape.kind == OuterShapeKind::triangle) {
        const Contour corners = trianglePoints(shape, frame.outer);
        setCorners(outline, corners, offsetPolygon(corners, -frame.frameBand()), offsetPolygon(corners, -beadInset));
        return outline;
    }

    const bool isExactArch = isCircularSegmentArch(shape);
    // Rise and centre are taken once from the outer rectangle and shared by all three paths.
    // Taking them anew for each rectangle would give curves that don't run parallel.
    const double rise = archRisePx(shape, frame.outer);
    const QPointF center = isExactArch ? archCenter(construction, frame.outer, frame.scale) : QPointF();
    const auto shapePath = [&](const QRectF& rect) {
        QPainterPath path;
        if (shape.kind == OuterShapeKind::rect)
            path.addRect(rect);
        else if (shape.kind == OuterShapeKind::circle)
            path.addEllipse(rect);
        else if (isArchWithLegs(shape))
            return leggedArchPath(rect);
        else
            return isExactArch ? circularArchPath(rect, center) : segmentArchPath(rect, rise);
        return path;
    };
    const QRectF beadRect = inset(frame.outer, beadInset, beadInset);
    outline.outer = shapePath(frame.outer);
    outline.opening = shapePath(frame.opening);
    outline.beadLine = shapePath(beadRect);
    if (shape.kind == OuterShapeKind::arch)
        setArchJoints(outline, frame, beadRect,
            isArchWithLegs(shape) && rules.archFabricationMode == NonstandardArchFabricationMode::separateSegment);
    return outline;
}

double archRisePx(const OuterShape& shape, const QRectF& outer)
{
    // Leaves at least one unit of straight side, and gives 0 for a frame less than one unit high.
    return clamped(archRiseRatio(shape) * outer.height(), 0, std::max(outer.height() - 1, 0.0));
}

double archApexY(const OuterShape& shape, const QRectF& outer)
{
    return outer.top() + archRisePx(shape, outer) / 2;
}

DimensionAnchors dimensionAnchors(const OuterShape& shape, const QRectF& outer)
{
    const double center = outer.center().x();
    switch (shape.kind) {
    case OuterShapeKind::rect:
    case OuterShapeKind::trapezoid:
        return {outer.topLeft(), outer.bottomLeft()};
    case OuterShapeKind::arch:
        // Only version 1 has its highest point below the top of the rectangle; later arches touch
        // the top.
        return {{center, shape.schemaVersion == 1 ? archApexY(shape, outer) : outer.top()}, outer.bottomLeft()};
    case OuterShapeKind::triangle:
        return {{outer.left() + outer.width() * triangleApexRatio(shape), outer.top()}, outer.bottomLeft()};
    case OuterShapeKind::circle:
        return {{center, outer.top()}, {center, outer.bottom()}};
    }
    return {};
}
