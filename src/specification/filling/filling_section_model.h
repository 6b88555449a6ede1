#pragma once

#include "construction/filling/filling_rules.h"
#include "specification/filling/offered_fillings.h"

struct FillingSectionModel {
    GlassSelectionMode mode = GlassSelectionMode::deferSelection;
    QString chosenId; // the filling that all areas share
    QString formerLabel; // what it still is, when the catalog has another one under that id by now
    bool isMixed = false; // some area has another one
    OfferedFillings offered;
    QString beadMessage; // why no glazing bead was found

    QString currentId() const { return isMixed || !formerLabel.isEmpty() ? QString() : chosenId; } // among the offered
    bool hasBeadWarning() const // before a choice the picker itself says what is missing
    {
        return mode != GlassSelectionMode::withoutGlass && !chosenId.isEmpty() && !beadMessage.isEmpty();
    }
};

FillingSectionModel fillingSectionModel(const PositionFacts& facts, const OfferedFillings& offered);
QString fillingBeadMessage(const PositionFacts& facts);
