#pragma once

#include "editing/position_facts.h"

// The way through the specification: frame, filling, hardware.

bool canOpenSpecTab(const Construction& construction, SpecStep step); // hardware comes after the filling
bool canGoToNextStep(const PositionFacts& facts);

SpecProgress progressAt(SpecProgress progress, SpecStep step); // the member has opened it
// After a change that leaves the filling open again nobody stays on the hardware.
SpecProgress advanceStepAfterFilling(SpecProgress progress, const Construction& construction);

// Where the specification opens. Of a saved position every step can be looked at; its hardware is shown when its
// filling is chosen.
SpecProgress progressOfOpened(const Construction& construction, bool isExisting);
