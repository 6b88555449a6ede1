#pragma once

#include "drawing/drawing_context.h"

// Glass that sits in the frame or between mullions, held by glazing beads.
void drawFixedPane(const DrawingContext& context, const LeafArea& leaf);
