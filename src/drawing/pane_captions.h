#pragma once

#include "drawing/drawing_context.h"

// How far the glass unit reaches under the profiles on each side of the visible glass, mm.
struct GlassAllowance {
    double left = 15;
    double top = 15;
    double right = 15;
    double bottom = 15;
};

// The size of the glass unit in mm and the name of its filling, inside of the visible glass `cell`; nothing where
// there is no room, and nothing in compact drawings.
void drawGlassSizeLabel(
    const DrawingContext& context, const QRectF& cell, const QString& caption, const GlassAllowance& allowance);

// The number of a pane in a corner of its glass, with a remark in red beside it.
void drawPaneLabel(
    const DrawingContext& context, const QRectF& cell, const QString& number, const QString& remark = {});
