#pragma once

#include "construction/construction.h"
#include "construction/production_data.h"

// How high the aluminium threshold of a door stands: the production has a rule for each frame profile.

QString selectedFrameElementId(const Construction& construction);
// The rule of this frame; empty when there is none.
QJsonObject thresholdRulesForFrame(const ConstructorCatalogItem& system, const QString& frameElementId);
std::optional<double> selectedThresholdRule(const Construction& construction, const ProductionData& production); // mm
// 20 mm high without a rule; the sash stands 8 mm over it unless `base` says otherwise, never more than it is high.
DoorThreshold aluminumThresholdGeometry(
    const Construction& construction, const ProductionData& production, const DoorThreshold& base);
// Only its kind is stored: its sizes follow from the production wherever the door is shown, and change nothing in it.
Construction withThresholdOfProduction(Construction construction, const ProductionData& production);
