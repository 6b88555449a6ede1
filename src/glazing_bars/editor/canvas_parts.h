#pragma once

#include "drawing/glazing_bars/glazing_bar_measure.h"
#include "glazing_bars/editor/canvas_layout.h"

// Something on the editor's canvas that the keyboard stops at.
struct GlazingBarCanvasPart {
    enum class Kind { pane, bar, referenceMark, dimension, cell, chain };
    Kind kind;
    qsizetype index; // in its list
    QString key; // its fixed name
    QRectF place;
};

// From below to above.
QList<GlazingBarCanvasPart> canvasPartsOf(
    const GlazingBarCanvasLayout& layout, const QList<GlazingBarMeasurementDrawing>& dimensions);

QString spokenName(const GlazingBarCanvasPart& part, const GlazingBarCanvasLayout& layout,
    const QList<GlazingBarMeasurementDrawing>& dimensions);
