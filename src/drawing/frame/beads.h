#pragma once

#include "drawing/drawing_context.h"

// The joints of a frame or bead whose outer edge is `rect`: from each corner inwards, `length` along both axes.
void drawCornerMitres(const Canvas& canvas, const QRectF& rect, const QColor& color, double length, double width);

// The edge of a piece of glass and the bead that holds it.
void drawBeadRing(const DrawingContext& context, const QRectF& glass, bool hasCornerLines = true);
void drawBeadRing(const DrawingContext& context, const Contour& glass); // in a slanted or round outline

inline constexpr QRgb beadColor = 0xFF888888;
inline constexpr double beadStroke = 0.7;
inline constexpr double jointStroke = 0.8; // where one band ends at another
inline constexpr double edgeStroke = 1.2; // of profiles and glass, in black
