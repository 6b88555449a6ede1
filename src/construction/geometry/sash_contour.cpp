/*
 * Finds the polygon that the frame's outline leaves of an opening and moves its edges, each by its
 * own distance, to get the three outlines of a sash.
 */
#include "construction/geometry/sash_contour.h"

#include <algorithm>

std::optional<SashContour> sashContour(const FrameGeometry& frame, const QRectF& rect, const EdgeDistances& overlap)
{
    const std::optional<Contour> opening = frame.isRectangular ? std::nullopt : cutByOutline(frame.contour, rect);
    if (!opening)
        return {};
    const QList<double> outer = edgeInsetDistances(*opening, rect, overlap);
    // The band is measured from the sash's outer edge, so an overlap of 8 and a band of 60 move an
    // edge 52 inwards; an edge never ends up outside the opening.
    const auto inside = [&](double band) {
        QList<double> distances = outer;
        for (double& distance : distances)
            distance = -std::max(0.0, band - distance);
        return insetPolygon(*opening, distances);
    };
    return SashContour{insetPolygon(*opening, outer), inside(frame.sashBandWithoutBead()), inside(frame.sashBand())};
}
