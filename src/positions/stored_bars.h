#pragma once

#include "construction/position_draft.h"

// A glazing-bar layout holds for the panes over which it was laid.

// What it depends on: sizes, divisions, outline, and which profiles and fillings. Prices and names don't count.
QJsonObject geometrySignature(const Construction& construction);

// The draft without the layouts that no longer fit; the same draft when all do.
PositionDraft withoutLostBars(PositionDraft draft, const PositionDraft& opened);
