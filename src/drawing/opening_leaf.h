#pragma once

#include "drawing/drawing_context.h"

// A sash, or both sashes of a shtulp leaf: band, beads, glass, opening symbol, handle, hinges, captions. The painter
// is clipped to the outline of a frame that is not rectangular.
void drawOpeningLeaf(const DrawingContext& context, const LeafArea& leaf);
