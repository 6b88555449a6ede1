#pragma once

#include "construction/construction.h"
#include "construction/geometry/division_key.h"
#include "construction/profiles/nonstandard_rules.h"

#include <QRectF>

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
    double cutBefore() const { return index > 0 ? cuts[index - 1] : 0; }
    double cutAfter() const { return index + 1 < cuts.size() ? cuts[index + 1] : 1; }
    QList<double> cutsWith(double ratio) const; // with this line at another place
};

std::optional<DivisionPlace> placeOf(const Construction& construction, const DivisionKey& division); // none: it is gone

double leastDistanceMm(DivisionKind kind); // from one line to the next, or to the edge of what they divide

// All cuts of the node that a key names, in place of those that its place has; refused where the outline has no room.
Construction withCuts(Construction construction, const DivisionKey& division, const DivisionPlace& place,
    const QList<double>& cuts, const NonstandardProductionRules& rules = {});

// To the place that is nearest to `atMm` (from the frame's left or top edge) among those that its neighbours, the
// outline and the profiles allow.
Construction moveDivision(
    Construction construction, const DivisionKey& division, double atMm, const NonstandardProductionRules& rules = {});

Construction centerMullion( // between its neighbours
    Construction construction, const DivisionKey& division, const NonstandardProductionRules& rules = {});

// A mullion can be brought into line with one of another section that runs the same way.
bool canAlignMullions(const Construction& construction, const DivisionKey& mullion, const DivisionKey& with);
bool hasMullionToAlignWith(const Construction& construction, const DivisionKey& mullion);
Construction alignMullionTo(Construction construction, const DivisionKey& mullion, const DivisionKey& with,
    const NonstandardProductionRules& rules = {});

Construction deleteDivisions(Construction construction, const QList<DivisionKey>& divisions);
QString deletionLabel(qsizetype divisions); // "Удаление деления"

// What production adds to the calculated length of a mullion, -50..50 mm. It does not move on the drawing.
int mullionCutAdjustment(const Construction& construction, const DivisionKey& mullion);
Construction withMullionCutAdjustment(Construction construction, const DivisionKey& mullion, int mm);
