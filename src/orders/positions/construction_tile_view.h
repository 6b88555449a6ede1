#pragma once

#include "construction/construction.h"

#include <QMarginsF>
#include <QSizeF>

class QPainter;

// Draws one construction into a box of its own, where several stand side by side. With extenders it gets smaller where
// they would not fit; without them it keeps its scale, and what overflows is cut off.
struct ConstructionTileView {
    struct Layout {
        QSizeF box;
        QSizeF drawn;
        double scale = 1; // drawing units per mm
    };

    Construction construction;
    ProfileDrawingMetrics drawingMetrics;
    Layout layout;
    QMarginsF padding; // around the box
    int tag = 0; // another one: the drawing is not the same any more

    void paint(QPainter& painter) const;
};
