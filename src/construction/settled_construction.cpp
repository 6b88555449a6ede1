#include "construction/settled_construction.h"

#include "construction/filling/filling_rules.h"
#include "construction/hardware/hardware_rules.h"
#include "construction/hardware/patio.h"
#include "construction/position_body.h"
#include "construction/profiles/chosen_profiles.h"
#include "construction/profiles/finish_choice.h"
#include "construction/profiles/threshold_rules.h"

namespace {

template <typename T> bool hasCome(const Loaded<T>& data)
{
    return !data.isLoading && (data.hasValue() || !data.error.isEmpty());
}

HardwareOffer offerFor(const Construction& construction, const SettlingFacts& facts)
{
    HardwareOffer offer{.handleModes = facts.production.rules.value.handleModes,
        .hingeCoverFinishes = facts.production.rules.value.hingeCoverFinishes,
        .systems = facts.production.hardwareSystems.value,
        .areDefaultsWanted = !facts.opened,
        .sashes = facts.sashes};
    if (offer.sashes.isEmpty()) // without their sizes, which rule nothing out
        for (const QJsonValue& sash : buildSashList(construction.rootSection))
            offer.sashes.append(sash.toObject());
    return offer;
}

Construction withSettledHardware(Construction construction, const SettlingFacts& facts)
{
    std::optional<HardwareSelection>& hardware = construction.hardwareSelection;
    if (isDoorConstruction(construction) || construction.hardwareApplicability == ConfigApplicability::notApplicable) {
        hardware.reset();
        return construction;
    }
    // A window that has lost its sashes keeps what was chosen for them: one may come back.
    const bool isDue = hardware || (!facts.isHardwareDeferred && hasCome(facts.production.hardwareSystems));
    if (isDue && !facts.production.rules.isLoading && hasOpeningLeaf(construction))
        hardware = normalizeHardwareSelection(construction, offerFor(construction, facts));
    if (hardware && !hardware->overlaySelections.isEmpty() && !activePatioOverlay(construction))
        hardware->overlaySelections.clear();
    return construction;
}

} // namespace

Construction settledConstruction(Construction construction, const SettlingFacts& facts)
{
    if (facts.opened && construction == *facts.opened && hasProfiles(construction))
        return construction; // nobody has touched it
    return renewedConstruction(std::move(construction), facts);
}

Construction renewedConstruction(Construction construction, const SettlingFacts& facts)
{
    const ProductionData& production = facts.production;
    construction = withSettledSystem(std::move(construction), production, facts.opened);
    construction = withSettledFillings(std::move(construction), production, facts.opened);
    construction = withSettledProfiles(std::move(construction), production, facts.opened);
    if (!isDoorConstruction(construction))
        construction.doorThreshold = {};
    else if (construction.doorThreshold.mode == DoorThresholdMode::aluminum)
        construction.doorThreshold = aluminumThresholdGeometry(construction, production, construction.doorThreshold);
    construction = reconcileProfileFinish(std::move(construction), production, facts.opened);
    return withSettledHardware(std::move(construction), facts);
}
