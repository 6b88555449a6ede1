#pragma once

#include "construction/construction.h"
#include "construction/production_data.h"

bool isColored(const Construction& construction); // in any way
FrameColor frameColorOf(const Construction& construction);
// Instead of any that was chosen before. Overlay bars and extenders that look like the frame change with it.
void takeFrameColor(Construction& construction, FrameColor color);
bool hasSameFinish(const Construction& one, const Construction& other);
// What looked like the frame and was left behind by its new colour: "Панели остались в прежнем цвете («Белый»)".
QString partsLeftInColor(const Construction& before, const Construction& now);
bool hasFinishAsOpened(const Construction& construction, const Construction* opened); // in the same profile system

// The finish as it can be had. A colour that is sold no longer turns white, but for the one with which the position was
// opened: that stays under the same profile system until the member chooses another one. One that only this profile
// system isn't made in comes back with the next that is.
Construction reconcileProfileFinish(
    Construction construction, const ProductionData& production, const Construction* opened);
