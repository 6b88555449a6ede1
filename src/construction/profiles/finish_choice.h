#pragma once

#include "construction/construction.h"
#include "construction/production_data.h"

// The finish as it can be had. A colour that is sold no longer turns white, but for the one with which the position was
// opened: that stays under the same profile system until the member chooses another one.
Construction reconcileProfileFinish(
    Construction construction, const ProductionData& production, const Construction* opened);
