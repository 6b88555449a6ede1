#pragma once

#include "drawing/drawing_context.h"

// All sashes, the halves of shtulp leaves included: band, beads, glass, opening symbol, handle, hinges, captions. The
// painter is clipped to the outline of a frame that is not rectangular. Every dimension, the heights of handles and the
// widths of shtulp halves included, stands outside of the construction and is placed by dimension_layout.h.
void drawOpeningLeaves(const DrawingContext& context);
