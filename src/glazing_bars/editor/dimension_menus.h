#pragma once

#include "core/task.h"
#include "glazing_bars/editor/bar_editor_state.h"
#include "glazing_bars/editor/measure_tool.h"

// The measure tool's clicks, and what opens over a dimension that a member took. `at` is where a menu goes, on the
// canvas.

// Takes the place as the first point, or as the second one of a new dimension.
Task<> placeMeasurePoint(
    QWidget& canvas, GlazingBarPositionEditorState& state, std::optional<GlazingBarSnapHit> hit, QPoint at);

Task<> editMeasurementValue(QWidget& canvas, GlazingBarPositionEditorState& state, QString measurementId);
Task<> showMeasurementMenu(QWidget& canvas, GlazingBarPositionEditorState& state, QString measurementId, QPoint at);
