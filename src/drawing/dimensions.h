#pragma once

#include "drawing/drawing_context.h"

// The chains around the construction: divisions, width and height, and the overall size over extenders.
void drawDimensions(const DrawingContext& context);

// The chains of sashes whose glass is divided, those of both halves of a shtulp leaf included.
void drawInnerDimensions(const DrawingContext& context);
