#pragma once

#include "construction/edits/area_actions.h"

// New lines in a pane. A first one stands where it is told to, or in the middle; one that joins others leaves the same
// glass on both of its sides.

// Beside the pane's neighbours where they are cut the same way, else within itself.
Construction withSplitLeaf(Construction construction, const QString& leafId, SplitDirection direction,
    double firstRatio, const NonstandardProductionRules& rules);

Construction withSplitGlass(Construction construction, const AreaTarget& area, SplitDirection direction,
    const NonstandardProductionRules& rules);
