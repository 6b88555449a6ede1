#pragma once

#include "core/task.h"
#include "glazing_bars/editor/bar_editor_state.h"
#include "glazing_bars/editor/canvas_layout.h"

// What opens over the editor's canvas: the menus of a pane, a bar and a size, and the dialogs in which sizes are typed.
// `at` is where the menu goes, on the canvas.

// A new bar stands at `placeMm` of the target.
Task<> showPaneMenu(QWidget& canvas, GlazingBarPositionEditorState& state, PaneRef pane, QPointF placeMm, QPoint at);
Task<> showBarMenu(QWidget& canvas, GlazingBarPositionEditorState& state, QString barId, QPoint at);

Task<> editChainSegmentSize(
    QWidget& canvas, GlazingBarPositionEditorState& state, GlazingBarChainSegment segment, Scope scope);
Task<> showChainSegmentScopeMenu(
    QWidget& canvas, GlazingBarPositionEditorState& state, GlazingBarChainSegment segment, QPoint at);

Task<> editCellSize(QWidget& canvas, GlazingBarPositionEditorState& state, GlazingBarCellDimension cell, Scope scope);
Task<> showCellScopeMenu(
    QWidget& canvas, GlazingBarPositionEditorState& state, GlazingBarCellDimension cell, QPoint at);
