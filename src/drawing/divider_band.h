#pragma once

#include "drawing/drawing_context.h"

// A mullion between sections or an impost inside of a sash. What borders it changes along its length: it shows its
// glazing bead beside fixed glass, and a sash covers it. Fill all bands of one layer before their outlines.
//
// Without `hasBeads` the band is as narrow as the profile: in frames of other shapes whose system has no beads.
void drawDividerFill(const DrawingContext& context, const MullionBand& band, bool hasBeads = true);
void drawDividerOutline(const DrawingContext& context, const MullionBand& band, bool hasBeads = true);
