#pragma once

#include "constructor/canvas/canvas_state.h"

class QWidget;

// From where the heights of handles are measured.
Task<> showHandleDimensionMenu(QWidget& canvas, CanvasState& state, QPoint at);

// From where the sizes inside of a sash count.
Task<> showChainStartMenu(QWidget& canvas, EditedPosition& position, DivisionKey division, QPoint at);
