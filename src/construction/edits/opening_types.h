#pragma once

#include "construction/position_draft.h"

// How a leaf opens. `handleSide` is the edge with the handle: "left" reads "Петли справа".

// Where the handle goes by default: towards the middle of the window, or away from the module that it is joined to.
QString defaultHandleSide(const PositionDraft& draft, const QString& leafId);

// The other fields of the leaf stay, and what fills its cells comes back with them: a turn leaf that becomes fixed and
// turn again is what it was. `hinge` is for a leaf that has had no handle at its side until now.
Construction withOpeningType(Construction construction, const QString& leafId, OpeningType type,
    SectionProfileUsage usage, const QString& hinge);
Construction convertShtulpToFixed(Construction construction, const QString& leafId);

// What comes and goes with the leaves of a construction, after a change that may have given or taken some.
void followLeaves(Construction& construction, const Construction& before);
