/*
 * Derives the frame's geometry in mm from a construction and its profile sizes: the band, the
 * opening inside of it, and the outer and inner contour. Input is brought into bounds first and
 * everything else is calculated from the bounded values. The small width methods multiply by the
 * scale, which is still 1 while the geometry is built here. A separate test tells whether a
 * rectangle and a convex contour share area.
 */
#include "construction/geometry/frame_geometry.h"

#include "construction/geometry/contour.h"
#include "construction/geometry/frame_outline_contour.h"

#include <algorithm>
#include <cmath>

namespace {

// The comparison is false for NaN, which therefore ends as 0, while infinity ends as the longest
// size.
double boundedMm(double mm)
{
    constexpr double longest = 1e6;
    return mm > 0 ? std::min(mm, longest) : 0; // also 0 for what is no number
}

ProfileDrawingMetrics bounded(ProfileDrawingMetrics metrics)
{
    for (double* size :
        {&metrics.frameVisibleMm, &metrics.frameGlazingBeadMm, &metrics.mullionHalfMm, &metrics.mullionGlazingBeadMm,
            &metrics.glazingGapMm, &metrics.sashTotalMm, &metrics.sashOverlapMullionMm, &metrics.sashOverlapFrameMm})
        *size = boundedMm(*size);
    return metrics;
}

Contour cornersOf(const QRectF& rect)
{
    return {rect.topLeft(), rect.topRight(), rect.bottomRight(), rect.bottomLeft()};
}

} // namespace

double FrameGeometry::bead() const
{
    return metrics.frameGlazingBeadMm * scale;
}

double FrameGeometry::impostHalf() const
{
    return metrics.mullionHalfMm * scale + bead();
}

double FrameGeometry::frameBand() const
{
    return std::max(metrics.frameVisibleMm, leastBandMm) * scale;
}

// With a visible frame of 65 and a bead of 20, a sash of 70 stays 70, but one of 60 counts as 80.
// The least band applies after the bead is added, and the scale comes last.
double FrameGeometry::sashBand() const
{
    // A sash no wider than the frame was measured without its glazing bead.
    const bool isBeadMissing = metrics.sashTotalMm <= metrics.frameVisibleMm;
    return std::max(metrics.sashTotalMm + (isBeadMissing ? metrics.frameGlazingBeadMm : 0), leastBandMm) * scale;
}

double FrameGeometry::sashBandWithoutBead() const
{
    return std::max(sashBand() - bead(), 0.0);
}

// The order matters: frameBand() reads the metrics and the least band, so both are set before the
// band is taken, and the opening needs the outer rectangle.
FrameGeometry frameGeometry(const Construction& construction, const ProfileDrawingMetrics& metrics, double leastBandMm)
{
    FrameGeometry frame;
    frame.metrics = bounded(metrics);
    frame.leastBandMm = boundedMm(leastBandMm);
    frame.outer = {0, 0, boundedMm(construction.width), boundedMm(construction.height)};
    frame.isRectangular = construction.outerShape.kind == OuterShapeKind::rect;
    frame.bottomSashOverlapMm = usesAluminumThreshold(construction)
        ? boundedMm(construction.doorThreshold.sashOverlapMm)
        : frame.metrics.sashOverlapFrameMm;

    const auto* profiles = construction.profileSnapshot ? &*construction.profileSnapshot : nullptr;
    if (profiles && profiles->sashElement && containsOfficeDoorLeaf(construction.rootSection)
        && isOutwardDoorSashElement(*profiles->sashElement)) {
        frame.hasOutwardDoor = true;
        // A missing width becomes 0, which stands for the width of the other sashes.
        frame.outwardDoorSashMm = boundedMm(profiles->sashElement->widthMm.value_or(0));
    }

    const double band = frame.frameBand();
    // The depth comes from the metrics as they were passed in, or from the threshold, so it is
    // bounded here once more.
    const double bottom = std::max(boundedMm(bottomFrameDepthMm(construction, metrics)), frame.leastBandMm);
    // For 1000 x 1200 with a band of 65 all round, the opening is 870 x 1070; a threshold of 20
    // makes it 1115 high. A frame smaller than its bands gets an opening of size 0, not a negative
    // one.
    frame.opening = {
        band, band, std::max(frame.outer.width() - 2 * band, 0.0), std::max(frame.outer.height() - band - bottom, 0.0)};
    const double tolerance = std::max(0.005, frame.leastBandMm / 40); // so that no rounded size feels it
    frame.outline = outlineContour(construction.outerShape, frame.outer, band, tolerance);
    // A rectangle takes its corners from the opening, because its bottom may be a threshold of
    // another depth than the band. Other shapes can't have one, so one distance does for their
    // whole outline.
    frame.contour = frame.isRectangular ? cornersOf(frame.opening) : offsetPolygon(frame.outline, -band);
    return frame;
}

ProfileDrawingMetrics drawingMetricsOf(const Construction& construction)
{
    return construction.profileSnapshot ? construction.profileSnapshot->drawing : ProfileDrawingMetrics();
}

bool takesAluminumThreshold(const Construction& construction)
{
    return construction.outerShape.kind == OuterShapeKind::rect && isDoorConstruction(construction);
}

bool usesAluminumThreshold(const Construction& construction)
{
    return construction.doorThreshold.mode == DoorThresholdMode::aluminum && takesAluminumThreshold(construction);
}

// Neither bounded nor raised to the least band; frameGeometry() does both for itself.
double bottomFrameDepthMm(const Construction& construction, const ProfileDrawingMetrics& metrics)
{
    return usesAluminumThreshold(construction) ? construction.doorThreshold.thresholdHeightMm : metrics.frameVisibleMm;
}

// Touching counts as apart, and so does a rectangle without area or a contour of fewer than three
// points.
bool rectIntersectsPath(const QRectF& rect, const Contour& contour)
{
    if (!(rect.width() > 0 && rect.height() > 0) || contour.size() < 3)
        return false;

    double doubleArea = 0;
    QPointF previous = contour.last();
    for (QPointF point : contour) {
        doubleArea += cross(previous, point);
        previous = point;
    }
    // The contour may run either way round; the sign of its area makes a positive cross product
    // mean inside.
    const double inwards = doubleArea > 0 ? 1 : -1;

    // Two convex shapes keep apart along an edge of one of them. The contour's own bounds stand for the rectangle's.
    const auto [minX, maxX] =
        std::minmax_element(contour.begin(), contour.end(), [](QPointF a, QPointF b) { return a.x() < b.x(); });
    const auto [minY, maxY] =
        std::minmax_element(contour.begin(), contour.end(), [](QPointF a, QPointF b) { return a.y() < b.y(); });
    if (rect.left() >= maxX->x() || rect.right() <= minX->x() || rect.top() >= maxY->y() || rect.bottom() <= minY->y())
        return false;

    const Contour corners = cornersOf(rect);
    previous = contour.last();
    for (QPointF point : contour) {
        const QPointF edge = point - previous;
        // The cross product is distance times edge length, so the tolerance grows with the edge.
        // An edge of length 0 must be skipped: its products are 0 for all four corners and would
        // pass for a separation.
        const double touching = 1e-6 * edge.manhattanLength();
        const bool isApart = touching > 0 && std::all_of(corners.begin(), corners.end(), [&](QPointF corner) {
            return inwards * cross(edge, corner - previous) <= touching;
        });
        if (isApart)
            return false;
        previous = point;
    }
    return true;
}
