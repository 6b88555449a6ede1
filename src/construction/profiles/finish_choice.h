#pragma once

#include "construction/construction.h"
#include "construction/production_data.h"

bool isColored(const Construction& construction); // in any way
bool hasFinishAsOpened(const Construction& construction, const Construction* opened); // in the same profile system

// The finish as it can be had. A colour that is sold no longer turns white, but for the one with which the position was
// opened: that stays under the same profile system until the member chooses another one.
Construction reconcileProfileFinish(
    Construction construction, const ProductionData& production, const Construction* opened);
