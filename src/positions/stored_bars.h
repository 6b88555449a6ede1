#pragma once

#include "construction/position_draft.h"

// The draft without the layouts that no longer fit; the same draft when all do. `before`: what counts as unchanged, the
// draft as it was stored and as its first edit settles it.
PositionDraft withoutLostBars(PositionDraft draft, const QList<PositionDraft>& before);
// The windows that have none any more and were opened with some: another kind of outline has taken them away.
QSet<QString> windowsWithoutTheirBars(const PositionDraft& draft, const PositionDraft& opened);
