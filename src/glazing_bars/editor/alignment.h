#pragma once

#include "glazing_bars/editor/bar_editor_state.h"
#include "glazing_bars/editor/canvas_layout.h"

// The second step of lining bars up: what was pressed is the line or the pane to follow. A refused press leaves the
// tool on. Does nothing without such a tool.
void alignBars(GlazingBarPositionEditorState& state, const GlazingBarCanvasLayout& layout, QPointF point);
