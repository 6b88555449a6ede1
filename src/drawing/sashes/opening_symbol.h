#pragma once

#include "drawing/drawing_context.h"
#include "drawing/frame/caption_space.h"

// How a sash opens: lines over its glass that meet at the handle for turning, at the top for tilting. Texts interrupt
// them.
void drawOpeningSymbol(const DrawingContext& context, const SashArea& sash, const CaptionSpace& texts);

// The way of a sliding sash, in place of the lines.
void drawSlideArrow(const DrawingContext& context, const QRectF& glass, bool isToRight);
QRectF slideArrowBox(const DrawingContext& context, const QRectF& glass); // clear of level glazing bars

QList<QLineF> openingLines(const SashArea& sash, double scale);
