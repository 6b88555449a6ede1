#pragma once

#include "drawing/glazing_bars/glazing_bar_measure.h"
#include "glazing_bars/editor/canvas_layout.h"

// The places between which a member takes dimensions, and how dimensions lie on the canvas.

// One place that the measure tool can snap to. In mm of the target, y counts up from its bottom.
struct GlazingBarSnapCandidate {
    GlazingBarMeasurementAnchor anchor; // without a fraction
    QLineF placeMm; // without length for a corner
    bool isAcross = false; // serves dimensions across the target
    bool isUpright = false; // and those from below to above
    QString label;
    int priority = 0; // decides between places at exactly the same distance
};
QList<GlazingBarSnapCandidate> glazingBarSnapCandidates(const BarScene& scene, const BarDocument& document);

struct GlazingBarSnapHit {
    GlazingBarSnapCandidate candidate;
    QPointF pointMm;
    double fraction = 0.5; // along the place

    GlazingBarMeasurementAnchor anchorWithFraction() const;
};
GlazingBarSnapHit projectOnSnapCandidate(QPointF pointMm, const GlazingBarSnapCandidate& candidate);

// Whether the place can be taken now: as the second point it needs a direction in common with the first.
bool isOffered(const GlazingBarSnapCandidate& candidate, const GlazingBarSnapCandidate* first,
    const GlazingBarSnapSettings& settings);
std::optional<GlazingBarSnapHit> bestSnapHit(const GlazingBarSnapCandidate* first, QPointF pointMm, double reachMm,
    const GlazingBarSnapSettings& settings, const QList<GlazingBarSnapCandidate>& candidates);
constexpr double snapReach = 14; // canvas units

bool sameAnchor(const GlazingBarMeasurementAnchor& a, const GlazingBarMeasurementAnchor& b);

// Where an anchor lies now. A bar that has moved since it was stored is found by its former place; nothing: null.
const GlazingBarSnapCandidate* resolveAnchor(
    const GlazingBarMeasurementAnchor& anchor, const QList<GlazingBarSnapCandidate>& candidates);

struct MeasuredPoints {
    QPointF first, second;
};
std::optional<MeasuredPoints> measuredPoints(
    const GlazingBarMeasurement& measurement, const QList<GlazingBarSnapCandidate>& candidates);
double measurementValueMm(const MeasuredPoints& points, SprossMeasurementOrientation orientation);

// Those that are shown and find their places, in the order in which they are painted.
QList<GlazingBarMeasurementDrawing> visibleMeasurementDrawings(const BarDocument& document, const BarView& view,
    const QList<GlazingBarSnapCandidate>& candidates, const GlazingBarCanvasLayout& layout);
// The uppermost one whose label lies there, or null.
const GlazingBarMeasurementDrawing* measurementLabelAt(
    QPointF point, const QList<GlazingBarMeasurementDrawing>& drawings, double margin);

GlazingBarSnapMark snapMarkOf(const GlazingBarSnapHit& hit, const GlazingBarCanvasLayout& layout);
