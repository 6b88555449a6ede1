#pragma once

#include "drawing/drawing_context.h"

// Between the two sashes of a shtulp leaf.
void drawShtulpGap(const DrawingContext& context, const LeafArea& leaf);

// The bolts that hold the half which opens second, where the preview says how they are driven.
void drawPassiveLeafBolts(const DrawingContext& context, const SashArea& sash);
QList<QRectF> boltBoxes(const DrawingContext& context, const SashArea& sash);
