#pragma once

#include "constructor/canvas/canvas_state.h"
#include "drawing/canvas/palette.h"

#include <QRegion>

// What lies over the picture of the construction.

// What is selected, pointed at, asked about, and focused by the keyboard.
void paintHighlights(QPainter& painter, const CanvasView& view, const CanvasState& state,
    const ConstructorPalette& palette, bool showsFocus);

QRegion highlightRegion(const CanvasView& view, const CanvasState& state); // what they cover

// Areas with a filling of their own; the drawing names it. They change with the construction only, so they belong to
// the picture.
void paintFillingOverrides(QPainter& painter, const CanvasView& view, const ConstructorPalette& palette);
