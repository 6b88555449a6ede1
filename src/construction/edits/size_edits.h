#pragma once

#include "construction/construction.h"
#include "construction/geometry/division_key.h"

// Sizes that people type on a drawing. They answer the construction as they got it when they refuse.

enum class OverallSizeKind { width, height, leftHeight, rightHeight }; // the last two are the sides of a trapezoid

struct SizeLimits {
    int least;
    int most;
};
SizeLimits limitsOf(OverallSizeKind kind);

// "Изменение ширины"
QString historyLabelOf(const Construction& construction, OverallSizeKind kind);

double sizeOf(const Construction& construction, OverallSizeKind kind); // mm
Construction applyOverallSizeValue(Construction construction, OverallSizeKind kind, double sizeMm);

// The distance between a division and its neighbour: everything in its line moves along.
Construction applySegmentSizeValue(Construction construction, const SizedDivisions& divisions, double sizeMm);
