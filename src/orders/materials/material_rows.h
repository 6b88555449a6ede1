#pragma once

#include "orders/materials/additional_materials.h"

class QWidget;

// What a category of additional materials holds, ready to be placed.
QWidget* materialsContents(const AdditionalMaterialsSummary& summary, const AdditionalMaterialsCategory& category);
