#pragma once

#include "drawing/drawing_context.h"

// The band of one sash, its glass, beads and imposts.
void drawSashBody(const DrawingContext& context, const LeafArea& leaf, int sash);
