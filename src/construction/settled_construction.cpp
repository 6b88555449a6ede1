#include "construction/settled_construction.h"

#include "construction/edits/cut_geometry.h"
#include "construction/filling/filling_rules.h"
#include "construction/hardware/hardware_rules.h"
#include "construction/hardware/patio.h"
#include "construction/position_body.h"
#include "construction/profiles/chosen_profiles.h"
#include "construction/profiles/finish_choice.h"
#include "construction/profiles/threshold_rules.h"

#include <tuple>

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
    if (facts.opened && facts.opened->hardwareSelection) {
        offer.storedHandleMode = facts.opened->hardwareSelection->handleMode;
        if (facts.opened->lamination == construction.lamination) // the covers go with the colour of the frame
            offer.storedHingeCoverFinish = facts.opened->hardwareSelection->hingeCoverFinish;
    }
    return offer;
}

// A member's choice stays behind what became of it: a window that has lost its sashes, or was a door for a while, has
// it again when they come back. In a new one that nobody has chosen for, the defaults follow the sashes.
Construction withSettledHardware(Construction construction, const SettlingFacts& facts)
{
    std::optional<HardwareSelection>& hardware = construction.hardwareSelection;
    HardwareSetAside& setAside = construction.hardwareSetAside;
    const bool isRemembered = hardware == setAside.settled && (setAside.chosen || !facts.opened);
    const std::optional<HardwareSelection> chosen = isRemembered ? setAside.chosen : hardware;
    const bool isDue = chosen || (!facts.isHardwareDeferred && hasCome(facts.production.hardwareSystems));
    if (isDoorConstruction(construction) || construction.hardwareApplicability == ConfigApplicability::notApplicable) {
        hardware.reset();
    } else if (!hasOpeningLeaf(construction)) {
        hardware = chosen;
    } else if (isDue && !facts.production.rules.isLoading) {
        hardware = chosen;
        hardware = normalizeHardwareSelection(construction, offerFor(construction, facts));
    }
    if (hardware && !hardware->overlaySelections.isEmpty() && !activePatioOverlay(construction))
        hardware->overlaySelections.clear();
    setAside = {chosen, hardware};
    return construction;
}

// Another frame profile leaves the mullion of an arch another range. One that was stored outside of it stays there
// until the frame changes.
Construction withSettledArch(Construction construction, const Construction* opened)
{
    const auto frameMm = [](const Construction& arch) {
        return std::tuple(arch.width, arch.height, drawingMetricsOf(arch).frameVisibleMm);
    };
    if (archLowerSash(construction) && !(opened && frameMm(*opened) == frameMm(construction)))
        keepArchLegsDivision(construction);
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
    construction = withSettledArch(std::move(construction), facts.opened);
    if (!isDoorConstruction(construction))
        construction.doorThreshold = {};
    else if (construction.doorThreshold.mode == DoorThresholdMode::aluminum)
        construction.doorThreshold = aluminumThresholdGeometry(construction, production, construction.doorThreshold);
    construction = reconcileProfileFinish(std::move(construction), production, facts.opened);
    return withSettledHardware(std::move(construction), facts);
}
