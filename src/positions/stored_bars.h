#pragma once

#include "construction/position_draft.h"

// The draft without the layouts that no longer fit; the same draft when all do. `before`: what counts as unchanged, the
// draft as it was stored and as its first edit settles it.
PositionDraft withoutLostBars(PositionDraft draft, const QList<PositionDraft>& before);
// Whether a window has none any more that was opened with some: another kind of outline has taken them away.
bool hasLostBars(const PositionDraft& draft, const PositionDraft& opened);
