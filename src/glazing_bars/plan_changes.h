#pragma once

#include "glazing_bars/bar_scene.h"
#include "glazing_bars/layout_result.h"

// What a member's larger decisions do to the plan. Pinned dimensions outlive all of them, and so does whatever was done
// by hand to positions that aren't ticked.

// The bars of the ticked positions begin anew with that template.
LayoutPlan withLayoutTemplate(const OrderBars& order, LayoutPlan plan, const GlazingBarLayoutTemplate& layout);
LayoutPlan withLocalGrid(const OrderBars& order, LayoutPlan plan); // each pane by itself
LayoutPlan withFreshLayout(const OrderBars& order, LayoutPlan plan); // "Обновить": without the member's own bars
bool hasManualAxes(const LayoutPlan& plan); // in any position
bool hasTickedManualAxes(const LayoutPlan& plan); // that these would take away
// The ticked positions are written. What was done to others by hand waits for its own tick.
LayoutPlan afterWriting(const OrderBars& order, LayoutPlan plan);
// Who was the reference may be ticked no more.
LayoutPlan withValidReference(const OrderBars& order, LayoutPlan plan);

// Ticks or unticks a target. Back comes how it was laid out when it was edited last.
LayoutPlan withTick(
    const OrderBars& order, LayoutPlan plan, const QList<BarProfile>& catalog, const QString& targetKey, bool isTicked);

// By which rules a target is laid out: those of its last edit, else what its stored layouts share, else the plan's.
QString targetReferenceMode(const OrderBars& order, const LayoutPlan& plan, const GlazingBarLayoutTarget& target);
QString targetLayoutMode(const OrderBars& order, const LayoutPlan& plan, const GlazingBarLayoutTarget& target);

// How the editor of one target opens. `drawn` are the `decorativeBars` that the screen shows now, `known` the panes
// that had bars since it was opened: one that was emptied can get bars again.
struct EditorOpening {
    BarScene scene;
    BarDocument document;
    QString referenceMode, layoutMode;
    QString barId;
};
std::optional<EditorOpening> editorOpeningFor(const OrderBars& order, const LayoutPlan& plan,
    const QList<BarProfile>& catalog, const QHash<QString, QJsonObject>& drawn, const QList<ItemResult>& known,
    const QList<GlazingBarMeasurement>& storedDimensions, const GlazingBarLayoutTarget& target);
// Takes the editor's bars over. The panes of `known` may have other frames than those that the editor counted in.
LayoutPlan withEditorResult(const OrderBars& order, LayoutPlan plan, const QList<ItemResult>& known,
    const GlazingBarLayoutTarget& target, const EditorOpening& opened, const GlazingBarEditorResult& result);
