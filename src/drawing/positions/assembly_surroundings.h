#pragma once

#include "drawing/positions/assembly_layout.h"

// Places captions and dimensions around the modules of an assembled position, so that none lies on another one or on a
// module. Gives the room that they take on each side of the modules.
// `active` is how the active module is drawn.
QMarginsF arrangeSurroundings(AssemblyCanvasLayout& layout, const ConstructionDrawing& active);
