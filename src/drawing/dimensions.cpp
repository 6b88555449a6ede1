#include "drawing/dimensions.h"

void drawDimensions(const DrawingContext&) { }

void drawInnerDimensions(const DrawingContext&) { }
