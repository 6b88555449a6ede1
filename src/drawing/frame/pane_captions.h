#pragma once

#include "drawing/drawing_context.h"
#include "drawing/frame/caption_space.h"

// The texts on glass. Each takes the first place that is free in `space`, which draws it later, and stays away where
// there is none. Compact drawings have none.

// How far the glass unit reaches under the profiles on each side of the visible glass, mm.
struct GlassAllowance {
    double left = 15;
    double top = 15;
    double right = 15;
    double bottom = 15;
};

// The size of the glass unit in mm, and the name of its filling where there is room.
void drawGlassSizeLabel(const DrawingContext& context, CaptionSpace& space, const CaptionRoom& cell,
    const QString& caption, const GlassAllowance& allowance);

// The number of a pane in a corner of its glass, or where there is room for it.
void drawPaneLabel(const DrawingContext& context, CaptionSpace& space, const CaptionRoom& cell, const QString& number);

// With a remark in red, beside it if possible.
void drawPaneLabel(const DrawingContext& context, CaptionSpace& space, const CaptionRoom& cell, const QString& number,
    const QString& remark);

// Red that can be read on this background.
QColor remarkColor(const QColor& background);
QColor glassBackground(const DrawingContext& context);
