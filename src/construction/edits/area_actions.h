#pragma once

#include "construction/geometry/area_keys.h"
#include "construction/position_draft.h"
#include "construction/profiles/nonstandard_rules.h"

// What the menus of an area offer.
enum class AreaCommand {
    chooseFilling, // opens a dialog; by itself it changes nothing
    splitIntoRows,
    splitIntoColumns,
    unsplit,
    divideSashIntoRows,
    divideSashIntoColumns,
    handleLeft,
    handleRight,
    leadLeft,
    leadRight,
    pairToFixed,
    openFixed,
    openTurn,
    openTilt,
    openTurnTilt,
    openShtulp,
    openOfficeDoor,
};
AreaCommand commandFor(OpeningType type); // opens the leaf like this

// Answers the construction as it was when it refuses: an entry whose command would change nothing is not offered.
Construction applyAreaMenuAction(const PositionDraft& draft, const AreaTarget& area, AreaCommand command,
    const NonstandardProductionRules& rules = {});
QString historyLabelOf(AreaCommand command, const SectionNode& leaf); // "Добавление импоста"

// Where the first mullion of an area would stand, 0..1 of it; nothing where the outline leaves no room for one.
std::optional<double> firstSplitRatio(const Construction& construction, const AreaTarget& area,
    SplitDirection direction, const NonstandardProductionRules& rules = {});
