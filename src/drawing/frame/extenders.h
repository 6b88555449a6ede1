#pragma once

#include "drawing/drawing_context.h"

struct AdditionalProfileRect {
    AdditionalProfileItem item;
    QRectF rect;
};

// The extender profiles around a construction, side by side from the frame outwards.
QList<AdditionalProfileRect> additionalProfileRects(const Construction& construction, double scale);
void drawAdditionalProfiles(const DrawingContext& context);
