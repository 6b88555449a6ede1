#pragma once

#include "construction/construction.h"
#include "construction/production_data.h"

// Changes of the frame: its outline, system, colour and threshold. What follows from them comes with settling.

// Another kind of outline starts with one undivided pane: what stood in the old one has no place in it.
bool isReshaped(const OuterShape& before, const OuterShape& after);
Construction changeOuterShape(Construction construction, const OuterShape& outline);
// A circle that was only tried leaves the window as wide and high as it was.
Construction withSizeBeforeCircle(Construction construction);

// Extenders belong to one system: with another one they go.
Construction applyProfileSystemChange(Construction construction, const ConstructorCatalogItem& system);

// An acrylic coating or paint; nothing takes a coating away. One that cannot be had changes nothing.
Construction setProfileFinish(Construction construction, const std::optional<ProfileFinishOption>& finish);

// A film. Two films may have one colour and side: `code` says which of the options it is.
struct FinishChoice {
    LaminationColor color = LaminationColor::none;
    LaminationType side = LaminationType::none;
    QString code = {};
};
Construction setLaminationColor(
    Construction construction, const FinishChoice& film, const QList<ProfileFinishOption>& options);

Construction setDoorThreshold(Construction construction, DoorThresholdMode mode, const ProductionData& production);
