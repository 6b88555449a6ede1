#pragma once

#include "construction/geometry/glazing_bar_geometry.h"
#include "drawing/drawing_context.h"

#include <QSet>

// The bars in front of the glass or inside of it, as `decorativeBars` describes them.
void drawDecorativeBars(const DrawingContext& context);
QList<QRectF> decorativeBarBoxes(const Construction& construction, const PaneLayout& panes);

QColor parseBarColor(const QString& text); // a colour's name or its hex digits

// The drawing on which the glazing-bar editors lay out their panes and bars: to scale, from the canvas's upper left
// corner. It is painted anew when the item's revision or the scale changes.
ConstructionPainter constructionGeometry(const Construction& construction, double scale, int revision);

// The bars where the painter draws them in a box of this size, for pointing at them.
QList<DecorativeBarSegment> decorativeBarSegmentsOnCanvas(const ConstructionPainter& painter, QSizeF box);

// Marks chosen level bars of a drawing. `selection` holds indexes of bars by area key.
using BarSelection = QMap<QString, QSet<int>>;
void drawBarSelection(
    const Canvas& canvas, const ConstructionPainter& painter, QSizeF box, const BarSelection& selection);
