#pragma once

#include "drawing/frame/pane_captions.h"
#include "drawing/sashes/window_handle.h"

// The texts on one sash. All of them find their places in `space`, so that the opening lines can leave them free.

// Sizes of the glass units and the numbers of the panes.
void drawGlassCaptions(const DrawingContext& context, const LeafArea& leaf, int sash, CaptionSpace& space);

// In place of the lines that tell how a sash opens.
void drawUnknownOpeningCaption(const DrawingContext& context, const SashArea& sash, CaptionSpace& space);

// What the hardware preview says about the sash, in red: hinges, scissors, locks.
void drawHardwareCaptions(
    const DrawingContext& context, const SashArea& sash, const HandlePlace& handle, CaptionSpace& space);

CaptionRoom glassRoom(const SashArea& sash);
