/*
 * The definition is empty, so a call leaves the canvas as it was.
 */
#include "drawing/door_hardware_drawing.h"

void drawDoorHardware(const DrawingContext&, const LeafArea&) { }
