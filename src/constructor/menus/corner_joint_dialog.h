#pragma once

#include "construction/edits/extenders.h"
#include "core/task.h"

class QWidget;

// Asks how the extenders of two sides meet at a corner of the frame.
Task<std::optional<AdditionalProfileCornerJointPolicy>> showCornerJointDialog(
    QWidget& canvas, AdditionalProfileCorner corner, AdditionalProfileCornerJointPolicy current);
