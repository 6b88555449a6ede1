#pragma once

#include "construction/filling/filling_rules.h"
#include "construction/geometry/area_keys.h"

// Chooses what fills the areas of a construction. What a common choice does to single areas is told to people first.

// For all areas; nothing: it is chosen later. Fillings of single areas go.
Construction applyFillingChoice(Construction construction, const std::optional<ConstructorCatalogItem>& filling);
Construction applyFillingMode(Construction construction, GlassSelectionMode mode);

// For one area, by its stored name; nothing: it takes the common one again.
Construction applyAreaFilling(
    Construction construction, const QString& areaKey, const std::optional<ConstructorCatalogItem>& filling);

// The fillings of single areas are stored by the ids of panes and the places of cells, and a mullion or an impost that
// comes or goes gives them others. Afterwards each area has what was in the corner where it begins.
Construction withFillingsOfPlaces(Construction construction, const Construction& before);

// What fills every area is the common filling, also when it was chosen for one after the other, or for the only one.
Construction withCommonFilling(Construction construction);

int constructionPaneCount(const Construction& construction); // areas that can be filled differently
bool hasDifferingAreaFillings(const Construction& construction);
