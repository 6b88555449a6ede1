#pragma once

#include "glazing_bars/layout_plan.h"

#include <QSize>

// How the targets of an order lie beside each other in the overall sketch: all at one scale, each row on one height.

struct SketchGridFit {
    double cellWidth = 1, cellHeight = 1; // px
    double scale = 0.001; // px per mm
    int columns = 1;
};
constexpr int sketchGap = 8; // between the cells and around them
SketchGridFit fitSketchGrid(QSizeF box, qsizetype count, double heightMm, double widestMm);

double sketchScaleFactor(const QString& choice); // "auto", "100", "80", "60", "50" or "40"

// What all targets together take above and below the green guide.
struct SketchExtent {
    double aboveMm = 1, belowMm = 0;
    double totalMm() const { return aboveMm + belowMm; }
};
SketchExtent sketchVerticalExtent(const OrderBars& order, const LayoutPlan& plan);
