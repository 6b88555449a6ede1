#pragma once

#include "construction/construction.h"
#include "construction/geometry/division_key.h"
#include "construction/profiles/nonstandard_rules.h"

// Sizes that people type on a drawing. They answer the construction as they got it when they refuse.

enum class OverallSizeKind { width, height, leftHeight, rightHeight }; // the last two are the sides of a trapezoid

struct SizeLimits {
    int least;
    int most;
};
SizeLimits limitsOf(OverallSizeKind kind);
// The height of a trapezoid stays above its shorter side: else nobody knows which way it is meant to slope.
SizeLimits limitsFor(const Construction& construction, OverallSizeKind kind);
QString sizeLimitsText(const SizeLimits& limits); // "От 300 до 3000 мм"

// "Изменение ширины"
QString historyLabelOf(const Construction& construction, OverallSizeKind kind);

double sizeOf(const Construction& construction, OverallSizeKind kind); // mm
// Refused, too, when an arch would have no room left for the sash on its legs.
Construction applyOverallSizeValue(Construction construction, OverallSizeKind kind, double sizeMm);

// The distance between a division and its neighbour. Nothing: the division is gone.
std::optional<double> segmentSizeOf(const Construction& construction, const SizedDivisions& divisions);
// Everything in the division's line moves along.
Construction applySegmentSizeValue(Construction construction, const SizedDivisions& divisions, double sizeMm,
    const NonstandardProductionRules& rules = {});

// A side that is not given keeps its height.
OuterShape trapezoidWithSideHeights(const OuterShape& shape, double heightMm, std::optional<double> leftMm,
    std::optional<double> rightMm = std::nullopt);
