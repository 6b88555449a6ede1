#pragma once

#include "construction/geometry/pane_layout.h"

// The sashes of a leaf whose opening is `rect`: one, two for a shtulp leaf, none for a fixed pane.
QList<SashArea> sashAreas(const SectionNode& leaf, const QString& number, const QRectF& rect, const EdgeFlags& onFrame,
    const FrameGeometry& frame);
