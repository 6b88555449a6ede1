#pragma once

#include "construction/position_draft.h"

// The draft without the layouts that no longer fit; the same draft when all do. `before`: what counts as unchanged, the
// draft as it was stored and as its first edit settles it.
PositionDraft withoutLostBars(PositionDraft draft, const QList<PositionDraft>& before);
