#pragma once

#include "drawing/construction_painter.h"

// Where the dimensions of one construction stand. All of them lie outside of the drawing, row by row: the finer a
// division, the nearer it is. A row that would meet the one before it moves outwards, a value that finds no room
// between its lines moves over its neighbours, so no text lies on another one or on the drawing.
DimensionLayout layoutDimensions(const ConstructionDrawing& drawing, const DrawingLayout& drawn);

// The construction with its extenders.
QRectF boundsWithExtenders(const Construction& construction, const QRectF& frame, double scale);
