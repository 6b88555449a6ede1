#pragma once

#include "drawing/construction_painter.h"

#include <QHash>

// The height of each sash's handle in mm, by pane id: the one that the hardware preview gave, else in a slanted or
// arched frame one height for the sashes that stand side by side. Nothing for every other sash: its own size decides.
QHash<QString, double> handleHeightByLeaf(const ConstructionDrawing& drawing, const DrawingLayout& layout);

double defaultHandleHeightMm(double sashHeightMm);
