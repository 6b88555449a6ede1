#pragma once

#include "glazing_bars/bar_scene.h"

// Every change of the bars of one target. `at` and `to` are places in the target: from its left, or up from its bottom.
// A refusal leaves the document as it was.
struct BarEdit {
    BarDocument document;
    QString refusal = {}; // why nothing was changed, in words
};

// The whole line through all panes, or one bar of it.
using Scope = SprossMeasurementEditScope;

BarEdit addBarAt(const BarScene& scene, BarDocument document, const PaneRef& pane, SplitDirection orientation,
    double at, Scope scope);
BarEdit moveBarAxis(const BarScene& scene, BarDocument document, const QString& barId, double to, Scope scope);
BarEdit deleteBar(const BarScene& scene, BarDocument document, const QString& barId, Scope scope);
BarEdit equalizeCells(
    const BarScene& scene, BarDocument document, const PaneRef& pane, SplitDirection orientation, Scope scope);
// The level bars of one pane take the heights of those in another one.
BarEdit alignPaneHorizontals(const BarScene& scene, BarDocument document, const PaneRef& pane, const PaneRef& model);

// A bar and where it stands.
struct PlacedBar {
    PaneRef pane;
    GlazingBarAxisRecord axis;
    double place = 0; // in the target
};
std::optional<PlacedBar> barWithId(const BarScene& scene, const BarDocument& document, const QString& id);
// The bars of all panes that people see as one line; the bar itself is one of them.
QList<PlacedBar> linkedLineAxes(const BarScene& scene, const BarDocument& document, const PlacedBar& bar);

// Limits.
struct LightSpan {
    double start = 0, end = 0; // of the visible glass, from the pane's reference edge
};
LightSpan lightSpanOf(const GlazingBarPane& pane, SplitDirection orientation, BarEdge edge);
double edgeMarginMm(const BarProfile& bar);
double axisSpacingMm(const BarProfile& bar);
QString placementLimitsText(const BarProfile& bar);
QList<double> equalCellOffsets(int count, double barWidthMm, double spanMm); // empty when the bars do not fit
