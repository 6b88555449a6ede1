#pragma once

#include "drawing/sashes/door_hardware_drawing.h"

// The lock's name upwards beside the handle, everything that has no symbol in a box at the bottom.
void drawDoorHardwareCaptions(
    const DrawingContext& context, const SashArea& sash, const DoorHardwareBySlot& hardware, CaptionSpace& space);

QString componentCaption(const DoorHardwareComponent& component); // its name, and its article when not part of it
