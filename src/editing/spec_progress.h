#pragma once

#include "editing/position_facts.h"

// In a new position the steps are reached one after the other, in a saved one all are.
SpecProgress markSpecTabsReached(SpecProgress progress, bool isExisting);

// Where the specification opens: a saved position whose filling is chosen shows its hardware.
SpecProgress progressOfOpened(const Construction& construction, bool isExisting);
