#pragma once

#include "drawing/drawing_context.h"

DrawingContext drawingContext(const Canvas& canvas, const ConstructionDrawing& drawing, const DrawingLayout& layout);

// Everything but the dimensions around the construction, in the order in which it lies over each other.
void drawConstructionBody(const DrawingContext& context);
