#pragma once

#include "positions/merged_position.h"

// In which of its parts the colleague's version differs from the member's, where only one of them can hold, as the
// screen names them: "Ширина: 1350 мм, у вас 1400 мм". Empty: both come to the same, and there is nothing to ask.
QStringList replacedParts(const PositionVersions& versions, const MergedPosition& merged);
