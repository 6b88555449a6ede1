#pragma once

#include "drawing/dimensions/dimension_rows.h"

// The dimensions that belong to sashes: their inner divisions, the widths of shtulp halves, the heights of handles.
// `rows` tells which sides are free for them.
QList<DimensionChain> innerDimensionChains(const DrawingLayout& drawn, const DimensionRows& rows);
QList<DimensionChain> handleHeightChains(
    const ConstructionDrawing& drawing, const DrawingLayout& drawn, const DimensionRows& rows);
