#pragma once

#include "construction/edits/area_actions.h"
#include "construction/geometry/division_key.h"
#include "editing/position_facts.h"
#include "ui/controls/menu.h"

// What the menus of the canvas list, and what they enable, as values. The keys are those of the actions behind them.

using AreaMenu = QList<MenuEntry<AreaCommand>>;
using KeyedMenu = QList<MenuEntry<QString>>;

AreaMenu areaMenuEntries(const PositionFacts& facts, const AreaTarget& area); // empty: there is nothing to offer
AreaMenu shtulpHalfMenuEntries(const PositionFacts& facts, const AreaTarget& area);
KeyedMenu sectionMullionMenuEntries(const Construction& construction, const DivisionKey& mullion, qsizetype selected);
KeyedMenu sashMullionMenuEntries(qsizetype selected, bool isInShtulpHalf);
KeyedMenu sideFrameMenuEntries(const PositionFacts& facts, AdditionalProfileSide side, bool canStartAssembly);

// One of the ways in which a leaf can open, marked when it is the present one.
MenuEntry<AreaCommand> openingTypeMenuEntry(const SectionNode& leaf, OpeningType type, const QString& label,
    SectionProfileUsage usage = SectionProfileUsage::window);

bool officeDoorAvailable(const ProductionData& production); // a door needs a sash profile of its own
