#pragma once

#include "core/task.h"

class QWidget;

// Asks for what production adds to the length of a mullion, in mm. Nothing when it was closed without an answer.
Task<std::optional<int>> editMullionCutAdjustment(QWidget& canvas, int currentMm);

std::optional<int> cutAdjustmentFrom(const QString& text); // nothing for what is no whole number from -50 to 50
