#include "construction/settled_construction.h"

#include "construction/edits/cut_geometry.h"
#include "construction/edits/filling_edits.h"
#include "construction/filling/filling_rules.h"
#include "construction/geometry/frame_geometry.h"
#include "construction/hardware/hardware_rules.h"
#include "construction/hardware/patio.h"
#include "construction/position_body.h"
#include "construction/profiles/chosen_profiles.h"
#include "construction/profiles/finish_choice.h"
#include "construction/profiles/threshold_rules.h"

#include <tuple>

namespace {

// Beside a window that has none stored the production's usual hardware would be another maker's than the one it gets.
bool takesDefaults(const SettlingFacts& facts)
{
    return takesHardwareDefaults(facts.opened) || (facts.isCopy && facts.opened->hardwareSelection);
}

HardwareOffer offerFor(const Construction& construction, const SettlingFacts& facts, const ProductionRules& rules)
{
    HardwareOffer offer{.handleModes = rules.handleModes,
        .hingeCoverFinishes = rules.hingeCoverFinishes,
        .systems = facts.production.hardwareSystems.shown(),
        .areDefaultsWanted = takesDefaults(facts),
        .sashes = facts.sashes};
    if (offer.sashes.isEmpty()) // without their sizes, which rule nothing out
        for (const QJsonValue& sash : buildSashList(construction.rootSection))
            offer.sashes.append(sash.toObject());
    if (facts.opened && facts.opened->hardwareSelection) {
        offer.storedHandleMode = facts.opened->hardwareSelection->handleMode;
        offer.storedSystemCode = facts.opened->hardwareSelection->systemCode;
        if (facts.opened->lamination == construction.lamination) // the covers go with the colour of the frame
            offer.storedHingeCoverFinish = facts.opened->hardwareSelection->hingeCoverFinish;
    }
    return offer;
}

bool takesWindowHardware(const Construction& construction)
{
    return !isDoorConstruction(construction) && construction.hardwareApplicability == ConfigApplicability::applicable;
}

bool hasSashToEquip(const Construction& construction)
{
    return OpeningLeaves(construction.rootSection).hasKnown();
}

// Nothing: nobody has chosen yet, so the defaults hold.
std::optional<HardwareSelection> chosenHardware(const Construction& construction, const SettlingFacts& facts)
{
    const HardwareSetAside& setAside = construction.hardwareSetAside;
    const bool isRemembered =
        construction.hardwareSelection == setAside.settled && (setAside.chosen || takesDefaults(facts));
    return isRemembered ? setAside.chosen : construction.hardwareSelection;
}

// A member's choice stays behind what became of it: a window that has lost its sashes, or was a door for a while, has
// it again when they come back. In a new one that nobody has chosen for, the defaults follow the sashes.
Construction withSettledHardware(Construction construction, const SettlingFacts& facts)
{
    std::optional<HardwareSelection>& hardware = construction.hardwareSelection;
    const std::optional<HardwareSelection> chosen = chosenHardware(construction, facts);
    const ProductionRules* rules = facts.production.rules.get();
    const bool isDue = chosen || !facts.isHardwareDeferred;
    const bool isKnown = rules && (chosen || facts.production.hardwareSystems.get());
    if (!takesWindowHardware(construction)) {
        hardware.reset();
    } else if (!hasSashToEquip(construction)) {
        hardware = chosen;
    } else if (isDue && isKnown) {
        hardware = chosen;
        hardware = normalizeHardwareSelection(construction, offerFor(construction, facts, *rules));
    }
    if (hardware && !hardware->overlaySelections.isEmpty() && !activePatioOverlay(construction))
        hardware->overlaySelections.clear();
    construction.hardwareSetAside.chosen = chosen;
    construction.hardwareSetAside.settled = hardware;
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

// A window has no threshold, and the door that it was has its own again.
Construction withSettledThreshold(Construction construction, const ProductionData& production)
{
    const bool isAluminum = construction.doorThreshold.mode == DoorThresholdMode::aluminum;
    if (isAluminum ? !isDoorConstruction(construction) : takesAluminumThreshold(construction))
        std::swap(construction.doorThreshold, construction.setAside.doorThreshold);
    return withThresholdOfProduction(std::move(construction), production);
}

// Nobody has touched it.
bool isAsOpened(const Construction& construction, const SettlingFacts& facts)
{
    if (!facts.opened || !hasProfiles(construction))
        return false;
    if (construction.doorThreshold == facts.opened->doorThreshold)
        return construction == *facts.opened;
    return withThresholdOfProduction(construction, facts.production)
        == withThresholdOfProduction(*facts.opened, facts.production);
}

// What the production's settings say of the hardware was right for it when it was opened.
bool hasHardwareAsOpened(const Construction& construction, const Construction* opened)
{
    return opened && construction.hardwareSelection == opened->hardwareSelection
        && construction.lamination == opened->lamination
        && buildSashList(construction.rootSection) == buildSashList(opened->rootSection);
}

// Collects what isn't there.
struct Wait {
    AwaitedData awaited;

    template <typename T> void need(const Loaded<T>& data, bool isThere, bool hasOlderChoice)
    {
        if (isThere)
            return;
        if (!data.hasFailed()) {
            awaited.isOnItsWay = true;
            return;
        }
        awaited.failures.append(data.error());
        awaited.isLacking |= !hasOlderChoice;
    }
};

} // namespace

bool takesHardwareDefaults(const Construction* opened)
{
    return !opened || !takesWindowHardware(*opened) || !hasSashToEquip(*opened);
}

AwaitedData awaitedBy(const Construction& construction, const SettlingFacts& facts)
{
    const ProductionData& production = facts.production;
    const Construction* opened = facts.opened;
    const QString systemId = profileSystemIdOf(construction);
    const bool isUntouched = isAsOpened(construction, facts);
    Wait wait;
    wait.awaited.isOnItsWay = systemId.isEmpty() && !production.catalogs.profileSystems.isEmpty(); // it gets one
    if (!systemId.isEmpty() && !(isUntouched && production.elements.hasFailed()))
        wait.need(production.elements, production.elementsOf(systemId), hasNeededProfiles(construction, opened));
    if (isUntouched)
        return wait.awaited;
    if (isColored(construction))
        wait.need(production.finishes, production.finishes.getFor(productionKey(production.productionId, systemId)),
            hasFinishAsOpened(construction, opened));
    const bool isHardwareDue = takesWindowHardware(construction) && hasSashToEquip(construction)
        && (construction.hardwareSelection || !facts.isHardwareDeferred);
    if (isHardwareDue) {
        wait.need(production.rules, production.rules.get(), hasHardwareAsOpened(construction, opened));
        if (!chosenHardware(construction, facts))
            wait.need(production.hardwareSystems, production.hardwareSystems.get(), false);
    }
    return wait.awaited;
}

Construction settledConstruction(Construction construction, const SettlingFacts& facts)
{
    if (isAsOpened(construction, facts))
        return withThresholdOfProduction(std::move(construction), facts.production);
    return renewedConstruction(std::move(construction), facts);
}

Construction renewedConstruction(Construction construction, const SettlingFacts& facts)
{
    const ProductionData& production = facts.production;
    construction = withSettledSystem(std::move(construction), production, facts.opened);
    construction = withCommonFilling(withSettledFillings(std::move(construction), production, facts.opened));
    construction = withSettledProfiles(std::move(construction), production, facts.opened);
    construction = withSettledArch(std::move(construction), facts.opened);
    construction = withSettledThreshold(std::move(construction), production);
    const Construction* colored = facts.opened;
    for (const Construction& other : facts.openedBeside)
        if (hasFinishAsOpened(construction, &other))
            colored = &other;
    construction = reconcileProfileFinish(std::move(construction), production, colored);
    return withSettledHardware(std::move(construction), facts);
}
