#include "construction/profiles/threshold_rules.h"

#include "construction/profiles/chosen_profiles.h"
#include "core/json.h"

using namespace Qt::StringLiterals;

QString selectedFrameElementId(const Construction& construction)
{
    const auto& profiles = construction.profileSnapshot;
    return profiles && profiles->frameElement ? profiles->frameElement->id : QString();
}

QJsonObject thresholdRulesForFrame(const ConstructorCatalogItem& system, const QString& frameElementId)
{
    return objectOf(objectOf(system.aluminumThresholdNode, u"rules_by_frame_element_id"), frameElementId.trimmed());
}

std::optional<double> selectedThresholdRule(const Construction& construction, const ProductionData& production)
{
    const auto system = effectiveProfileSystem(construction, production);
    if (!system)
        return std::nullopt;
    const QJsonObject rule = thresholdRulesForFrame(*system, selectedFrameElementId(construction));
    const auto heightMm = parseNumeric(objectOf(rule, u"selected_variant").value(u"physical_height_mm"));
    return heightMm && *heightMm > 0 ? heightMm : std::nullopt;
}

DoorThreshold aluminumThresholdGeometry(
    const Construction& construction, const ProductionData& production, const DoorThreshold& base)
{
    const DoorThreshold usual = DoorThreshold::aluminum();
    const double heightMm = selectedThresholdRule(construction, production).value_or(usual.thresholdHeightMm);
    const double overlapMm = base.sashOverlapMm > 0 ? base.sashOverlapMm : usual.sashOverlapMm;
    return {DoorThresholdMode::aluminum, heightMm, std::min(overlapMm, heightMm)};
}

Construction withThresholdOfProduction(Construction construction, const ProductionData& production)
{
    if (construction.doorThreshold.mode == DoorThresholdMode::aluminum) // not from the sizes of the last profile
        construction.doorThreshold = aluminumThresholdGeometry(construction, production, DoorThreshold::aluminum());
    return construction;
}
