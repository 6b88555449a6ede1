#pragma once

#include "construction/construction.h"
#include "construction/geometry/division_key.h"
#include "construction/geometry/pane_layout.h"

// The lines that divide a construction: where they stand, and what moves them. Edits answer the construction as they
// got it when they refuse.

// Where a line stands: `area` is what it divides, in mm from the frame's top-left corner.
struct DivisionPlace {
    SplitDirection direction = SplitDirection::vertical; // `vertical` is an upright line, which moves sideways
    QRectF area;
    QList<double> cuts; // all of the node's, 0..1 of the area
    int index = 0;

    double start() const { return direction == SplitDirection::vertical ? area.left() : area.top(); }
    double extent() const { return direction == SplitDirection::vertical ? area.width() : area.height(); }
    double positionMm() const { return start() + cuts[index] * extent(); }
};

std::optional<DivisionPlace> placeOf(const Construction& construction, const DivisionKey& division); // none: it is gone

// To the place that is nearest to `atMm` (from the frame's left or top edge) among those that its neighbours, the
// outline and the profiles allow.
Construction moveDivision(Construction construction, const DivisionKey& division, double atMm);

Construction deleteDivisions(Construction construction, const QList<DivisionKey>& divisions);
