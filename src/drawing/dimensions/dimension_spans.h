#pragma once

#include "construction/geometry/pane_layout.h"
#include "drawing/dimensions/dimension_rows.h"

// What a chain of dimensions measures: the parts between cuts.

struct DimensionCutLine {
    double positionMm = 0;
    QList<DivisionKey> divisions;
};

// The mullions of one direction, in order, as the plan has them. Those in line with each other are one cut. `leafId`
// and `sash` name the sash whose imposts they are.
QList<DimensionCutLine> cutsOf(
    const QList<MullionBand>& mullions, SplitDirection direction, const QString& leafId = {}, int sash = 0);

// From start to end, for a drawing to this scale. The values are differences of whole positions, so that they add up to
// the whole. A new value moves the cut at the end of its part, that of the last part the one at its start.
QList<DimensionSpan> spansOf(
    const QList<DimensionCutLine>& cuts, double startMm, double endMm, int totalMm, double scale);

// Sizes that no window has are bounded, as in the geometry.
int wholeMm(double mm); // without the fraction
int roundedMm(double mm);
