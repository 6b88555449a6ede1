#pragma once

#include "drawing/drawing_context.h"

// Handle, lock, hinges and closer of the leaf of an office door, in place of a window's handle and hinges.
void drawDoorHardware(const DrawingContext& context, const LeafArea& leaf);
