#pragma once

#include "drawing/canvas.h"
#include "drawing/dimension.h"
#include "drawing/palette.h"

void drawDimension(const Canvas& canvas, const Dimension& dimension, const DrawingColors& colors, double labelFactor);
