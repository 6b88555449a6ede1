#pragma once

#include "drawing/drawing_context.h"

// A mullion between sections or an impost inside of a sash. The glass and the sashes beside it are drawn over it, with
// their edges and beads; the band itself has only the joints where it ends at another profile.
void drawDividerFill(const DrawingContext& context, const MullionBand& band);
void drawDividerJoints(const DrawingContext& context, const MullionBand& band);
