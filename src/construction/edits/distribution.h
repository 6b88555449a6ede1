#pragma once

#include "construction/construction.h"
#include "construction/geometry/division_key.h"
#include "construction/profiles/nonstandard_rules.h"

// Spaces lines evenly between the neighbours that keep their places. Neighbouring lines of one node are spaced
// together; what finds no room, or what the outline refuses, stays where it is.

QList<DivisionKey> rootDivisions(const Construction& construction); // the mullions of the whole frame

Construction distributeEqualAxis(Construction construction, const QList<DivisionKey>& divisions,
    const NonstandardProductionRules& rules = {}); // the same distance from axis to axis
Construction distributeEqualGlass(Construction construction, const QList<DivisionKey>& divisions,
    const NonstandardProductionRules& rules = {}); // the same visible glass between them

// The same inside of sashes, for the imposts among them: two or more of one sash.
Construction distributeEqualGlassInSashes(Construction construction, const QList<DivisionKey>& divisions);
