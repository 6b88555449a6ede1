#pragma once

#include "drawing/canvas/canvas.h"
#include "drawing/canvas/palette.h"
#include "drawing/dimensions/dimension.h"

void drawDimension(const Canvas& canvas, const Dimension& dimension, const DrawingColors& colors, double labelFactor);
