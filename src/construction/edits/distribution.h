#pragma once

#include "construction/construction.h"
#include "construction/geometry/division_key.h"

// Spaces lines evenly. They answer the construction as they got it when they refuse.

QList<DivisionKey> rootDivisions(const Construction& construction); // the mullions of the whole frame

Construction distributeEqualAxis(Construction construction, const QList<DivisionKey>& divisions);
Construction distributeEqualGlass(Construction construction, const QList<DivisionKey>& divisions);
