#pragma once

#include "drawing/drawing_context.h"
#include "drawing/frame/caption_space.h"

// The texts on glass. Each takes the first place that is free in `space`, which draws it later, and stays away where
// there is none. Compact drawings have none.

// The size of the glass unit, and the name of its filling where there is room.
void drawGlassSizeLabel(
    const DrawingContext& context, CaptionSpace& space, const CaptionRoom& cell, const QString& caption, QSizeF unitMm);

// The number of a pane in a corner of its glass, or where there is room for it.
void drawPaneLabel(const DrawingContext& context, CaptionSpace& space, const CaptionRoom& cell, const QString& number);

// With a remark in red, beside it if possible. Without one where there is no room.
void drawPaneLabel(const DrawingContext& context, CaptionSpace& space, const CaptionRoom& cell, const QString& number,
    const QString& remark);

// Red that can be read on this background.
QColor remarkColor(const QColor& background);
