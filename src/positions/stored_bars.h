#pragma once

#include "construction/position_draft.h"

// A glazing-bar layout holds for the panes over which it was laid.

// What it depends on: where there is glass, and which. Prices and names don't count.
QJsonObject geometrySignature(const Construction& construction);

// The draft without the layouts that no longer fit; the same draft when all do. `before`: what counts as unchanged, the
// draft as it was stored and as its first edit settles it.
PositionDraft withoutLostBars(PositionDraft draft, const QList<PositionDraft>& before);
