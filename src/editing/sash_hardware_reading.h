#pragma once

#include "construction/construction.h"
#include "drawing/sashes/sash_hardware.h"

// What the server's hardware preview of a construction means for its drawing: which sashes carry what, how high their
// handles sit, what their hinges bear. Ask with the construction that the answer is about: sashes are told apart by
// their places in it.
SashHardware deriveHardwarePreviewState(const Construction& construction, const QJsonObject& preview);
