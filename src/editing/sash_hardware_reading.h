#pragma once

#include "construction/hardware/hardware_rules.h"
#include "drawing/sashes/sash_hardware.h"

// What the server's hardware preview of a construction means for its drawing: which sashes carry what, how high their
// handles sit, what their hinges bear. Ask with the construction that the answer is about: sashes are told apart by
// their places in it. `offer` is what the production allows; sizes of sashes are read from the answer.
SashHardware deriveHardwarePreviewState(
    const Construction& construction, const QJsonObject& preview, HardwareOffer offer = {});
