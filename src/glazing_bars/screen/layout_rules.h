#pragma once

#include "glazing_bars/layout_state.h"
#include "ui/controls/choice.h"

// What the controls of the screen say and whether they work, as it follows from the state.

QString currentBarKind(const GlazingBarLayoutState& state); // of the chosen bar, else of the catalog's first
QList<Choice> barChoices(const GlazingBarLayoutState& state); // of that kind
QString barColorText(const GlazingBarLayoutState& state);

QString applyButtonText(const GlazingBarLayoutState& state);
QString applyHint(const GlazingBarLayoutState& state); // why it does not work, or what it does
// The same to be read without hovering, with the positions that stand in the way; empty while the button works.
QString applyObstacle(const GlazingBarLayoutState& state);
bool mayApply(const GlazingBarLayoutState& state);
bool mayDelete(const GlazingBarLayoutState& state);

QString selectionSummary(const GlazingBarLayoutState& state);
QString appliedSummary(const GlazingBarLayoutState& state); // how many panes get bars
int countSelectedItemsWithStoredBars(
    const GlazingBarLayoutState& state); // an assembled one counts once, as it is ticked
// Nobody has confirmed where the glass of a ticked position begins: common lines could miss each other.
bool hasUnconfirmedPaneGeometry(const GlazingBarLayoutState& state);
QString mismatchText(const GlazingBarLayoutState& state, const HorizontalMismatch& mismatch);
