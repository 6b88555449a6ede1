#include "construction/edits/hardware_edits.h"

#include "construction/hardware/patio.h"
#include "core/json.h"

#include <algorithm>
#include <functional>

using namespace Qt::StringLiterals;
using enum OpeningType;

namespace {

constexpr auto accadoCode = "accado-v1"_L1;
constexpr auto macoCode = "maco-multi-matic-v1"_L1;
constexpr auto futurussCode = "futuruss-v1"_L1;
constexpr auto rotoCode = "roto-nx-pvc-v1"_L1;
constexpr auto winkhausCode = "winkhaus-activpilot-concept-v1"_L1;

bool isOneOf(const QString& code, std::initializer_list<QLatin1StringView> codes)
{
    return std::ranges::find(codes, code) != codes.end();
}

// The selection that a change starts from, and what decides whether it is possible.
struct HardwareNow {
    const Construction& construction;
    const HardwareOffer& offer;
    HardwareSelection selection = shownHardwareSelection(construction, offer);
    OpeningLeaves leaves{construction.rootSection};

    bool isSystem(QLatin1StringView code) const { return selection.systemCode == code; }
};

// Hidden hinges that only a combination of Futuruss is built with are no choice: they come with what needs them, when
// the window is settled, and go with it. Of stored ones nobody can tell: whoever wants them reads that they have gone.
HardwareSelection withChosenHinges(const HardwareNow& now, const HardwareSelection& changed)
{
    const HardwareSetAside& setAside = now.construction.hardwareSetAside;
    const bool areChosen =
        setAside.chosen && setAside.chosen->hiddenHinges && setAside.settled == now.construction.hardwareSelection;
    const bool areOnlyNeeded = !areChosen && needsHiddenHinges(now.selection, now.construction, now.offer.sashes);
    return areOnlyNeeded ? copyHardwareSelection(changed, {.hiddenHinges = false}) : changed;
}

// Nothing: the change is not possible.
using HardwareChange = std::function<std::optional<HardwareSelection>(const HardwareNow&)>;

Construction withHardwareChange(Construction construction, const HardwareOffer& offer, const HardwareChange& change)
{
    if (!hasOpeningLeaf(construction))
        return construction;
    const HardwareNow now{construction, offer};
    const std::optional<HardwareSelection> changed = change(now);
    if (!changed)
        return construction;
    const HardwareSelection chosen = withChosenHinges(now, *changed);
    construction.hardwareApplicability = ConfigApplicability::applicable;
    construction.hardwareSelection = chosen;
    return construction;
}

// Locks against burglars need a handle of one kind. Else a maker that comes back has the handle that he left with. The
// production's settings are about ACCADO and MACO only: either starts with the handle that the other one had.
HardwareHandleMode firstHandleOf(const QString& systemCode, const HardwareNow& now)
{
    using enum HardwareHandleMode;
    const HandleModeSettings& sold = now.offer.handleModes;
    if (now.selection.antiBurglary && sold.allowedModes.contains(kyo)
        && antiBurglaryAvailable({.systemCode = systemCode, .handleMode = kyo}, now.leaves))
        return kyo;
    const QMap<QString, HardwareHandleMode>& left = now.construction.hardwareSetAside.handles;
    HardwareHandleMode usual = systemCode == rotoCode ? kys : kyo;
    if (isOneOf(systemCode, {accadoCode, macoCode})) // what isn't sold gives way when the window is settled
        usual = left.value(systemCode == macoCode ? accadoCode : macoCode, sold.defaultMode);
    return left.value(systemCode, usual);
}

void keepHandle(Construction& construction)
{
    const auto& left = construction.hardwareSelection;
    if (left && OpeningLeaves(construction.rootSection).opensByTurning()) // else it is in the middle unasked
        construction.hardwareSetAside.handles.insert(left->systemCode, left->handleMode);
}

} // namespace

bool antiBurglaryAvailable(const HardwareSelection& selection, const OpeningLeaves& leaves)
{
    const HardwareHandleMode mode = leaves.opensByTurning() ? selection.handleMode : HardwareHandleMode::kyo;
    return isOneOf(selection.systemCode, {accadoCode, futurussCode, winkhausCode})
        && antiBurglaryLeafRule(selection.systemCode, mode, leaves);
}

bool hiddenHingesAvailable(const HardwareSelection& selection, const OpeningLeaves& leaves)
{
    return selection.systemCode == futurussCode && leaves.hasAny();
}

Construction setAutomaticHardware(Construction construction, const HardwareOffer& offer)
{
    return withHardwareChange(std::move(construction), offer, [](const HardwareNow& now) { return now.selection; });
}

Construction setWithoutHardware(Construction construction)
{
    if (!hasOpeningLeaf(construction))
        return construction;
    keepHandle(construction);
    construction.hardwareApplicability = ConfigApplicability::notApplicable;
    construction.hardwareSelection.reset();
    construction.hardwareSetAside = {.handles = construction.hardwareSetAside.handles};
    return construction;
}

Construction setHardwareSystem(Construction construction, const HardwareOffer& offer, const QString& systemCode)
{
    keepHandle(construction);
    return withHardwareChange(std::move(construction), offer, [&](const HardwareNow& now) {
        HardwareChanges changes{.systemCode = systemCode, .handleMode = firstHandleOf(systemCode, now)};
        if (systemCode != accadoCode)
            changes.microvent = changes.mishandlingDevice = false;
        if (!isOneOf(systemCode, {accadoCode, futurussCode, winkhausCode}))
            changes.antiBurglary = changes.tiltFirst = false;
        if (systemCode != macoCode) {
            changes.macoOptions = QStringList();
            changes.adjustableTiltHinge = false;
            changes.macoFanlightDriveFourCams = true;
        }
        if (!isOneOf(systemCode, {futurussCode, macoCode}))
            changes.hiddenHinges = false;
        return copyHardwareSelection(now.selection, changes);
    });
}

Construction setHandleMode(Construction construction, const HardwareOffer& offer, HardwareHandleMode mode)
{
    construction.hardwareSetAside.handles = {{accadoCode, mode}}; // chosen for MACO, too, whoever's it is now
    return withHardwareChange(
        std::move(construction), offer, [&](const HardwareNow& now) -> std::optional<HardwareSelection> {
            const bool isAllowed = now.isSystem(rotoCode) || offer.handleModes.allowedModes.contains(mode);
            if (!now.leaves.opensByTurning() || !isAllowed)
                return std::nullopt;
            HardwareChanges changes{.handleMode = mode};
            if (mode == HardwareHandleMode::kys)
                changes.tiltFirst = false;
            if (now.selection.antiBurglary && !antiBurglaryLeafRule(accadoCode, mode, now.leaves))
                changes.antiBurglary = false;
            return copyHardwareSelection(now.selection, changes);
        });
}

Construction setShtulpPassiveStrategy(
    Construction construction, const HardwareOffer& offer, HardwareShtulpPassiveStrategy strategy)
{
    return withHardwareChange(std::move(construction), offer, [&](const HardwareNow& now) {
        return copyHardwareSelection(now.selection, {.shtulpPassiveStrategy = strategy});
    });
}

Construction setHingeCoverFinish(Construction construction, const HardwareOffer& offer, const QString& code)
{
    return withHardwareChange(std::move(construction), offer,
        [&](const HardwareNow& now) { return copyHardwareSelection(now.selection, {.hingeCoverFinish = code}); });
}

Construction setAntiBurglary(Construction construction, const HardwareOffer& offer, bool isOn)
{
    return withHardwareChange(
        std::move(construction), offer, [&](const HardwareNow& now) -> std::optional<HardwareSelection> {
            const bool takesShtulp = isOneOf(now.selection.systemCode, {winkhausCode, futurussCode});
            if (isOn && ((now.leaves.has(shtulp) && !takesShtulp) || !antiBurglaryAvailable(now.selection, now.leaves)))
                return std::nullopt;
            return copyHardwareSelection(now.selection, {.antiBurglary = isOn});
        });
}

Construction setMicrovent(Construction construction, const HardwareOffer& offer, bool isOn)
{
    return withHardwareChange(
        std::move(construction), offer, [&](const HardwareNow& now) -> std::optional<HardwareSelection> {
            if (isOn && !takesMicrovent(now.selection.systemCode, now.leaves))
                return std::nullopt;
            HardwareChanges changes{.microvent = isOn};
            if (isOn)
                changes.tiltFirst = false;
            if (now.isSystem(macoCode)) {
                QStringList options = macoOptionsOf(now.selection);
                if (!isOn)
                    options.removeAll(u"multi_power_microvent"_s);
                else if (options.contains("multi_power"_L1)
                    && macoMultiPowerMicroventAllowed(now.construction, offer.sashes))
                    options.append(u"multi_power_microvent"_s);
                changes.macoOptions = options;
            }
            return copyHardwareSelection(now.selection, changes);
        });
}

Construction setTiltFirst(Construction construction, const HardwareOffer& offer, bool isOn)
{
    return withHardwareChange(
        std::move(construction), offer, [&](const HardwareNow& now) -> std::optional<HardwareSelection> {
            const bool isPossible = offer.handleModes.allowedModes.contains(HardwareHandleMode::kyo)
                && now.leaves.areAll({turnTilt}) && now.selection.handleMode == HardwareHandleMode::kyo
                && !now.selection.mishandlingDevice;
            if (isOn && !isPossible)
                return std::nullopt;
            return copyHardwareSelection(now.selection, {.tiltFirst = isOn});
        });
}

Construction setHiddenHinges(Construction construction, const HardwareOffer& offer, bool isOn)
{
    if (normalizeHardwareSelection(construction, offer).systemCode == macoCode)
        return setMacoOption(std::move(construction), offer, u"multi_power"_s, isOn);
    return withHardwareChange(
        std::move(construction), offer, [&](const HardwareNow& now) -> std::optional<HardwareSelection> {
            const bool isPossible = isOn
                ? hiddenHingesAvailable(now.selection, now.leaves)
                : now.isSystem(futurussCode) && !needsHiddenHinges(now.selection, now.construction, offer.sashes);
            if (!isPossible)
                return std::nullopt;
            return copyHardwareSelection(now.selection, {.hiddenHinges = isOn});
        });
}

Construction setMishandlingDevice(Construction construction, const HardwareOffer& offer, bool isOn)
{
    return withHardwareChange(
        std::move(construction), offer, [&](const HardwareNow& now) -> std::optional<HardwareSelection> {
            if (isOn && !now.leaves.hasTurnTiltOrShtulp())
                return std::nullopt;
            return copyHardwareSelection(now.selection, {.mishandlingDevice = isOn});
        });
}

Construction setAdjustableTiltHinge(Construction construction, const HardwareOffer& offer, bool isOn)
{
    return withHardwareChange(
        std::move(construction), offer, [&](const HardwareNow& now) -> std::optional<HardwareSelection> {
            if (isOn && !(now.isSystem(macoCode) && now.leaves.has(tilt)))
                return std::nullopt;
            return copyHardwareSelection(now.selection, {.adjustableTiltHinge = isOn});
        });
}

Construction setMacoFanlightFourCams(Construction construction, const HardwareOffer& offer, bool isOn)
{
    return withHardwareChange(
        std::move(construction), offer, [&](const HardwareNow& now) -> std::optional<HardwareSelection> {
            if (!now.isSystem(macoCode))
                return std::nullopt;
            return copyHardwareSelection(now.selection, {.macoFanlightDriveFourCams = isOn});
        });
}

Construction setMacoOption(Construction construction, const HardwareOffer& offer, const QString& code, bool isOn)
{
    const QString multiPower = u"multi_power"_s;
    const QString withMicrovent = u"multi_power_microvent"_s;
    return withHardwareChange(
        std::move(construction), offer, [&](const HardwareNow& now) -> std::optional<HardwareSelection> {
            const bool isPossible = !isOn
                || (code == multiPower
                        ? macoMultiPowerAllowed(now.construction, offer.sashes)
                        : code != withMicrovent || macoMultiPowerMicroventAllowed(now.construction, offer.sashes));
            if (!now.isSystem(macoCode) || !isPossible)
                return std::nullopt;

            QStringList options = macoOptionsOf(now.selection);
            if (isOn) {
                options.append(code);
                if (code == withMicrovent || (code == multiPower && now.selection.microvent))
                    options += {multiPower, withMicrovent};
                options.removeDuplicates();
            } else {
                options.removeAll(code);
                if (code == multiPower)
                    options.removeAll(withMicrovent);
            }
            HardwareChanges changes{.macoOptions = options};
            if (code == multiPower)
                changes.hiddenHinges = isOn;
            if (code == withMicrovent && !isOn)
                changes.microvent = false;
            else if (options.contains(withMicrovent))
                changes.microvent = true;
            return copyHardwareSelection(now.selection, changes);
        });
}

bool isPatioAvailable(const Construction& construction, const QJsonObject& patioPreview)
{
    const std::optional<PatioCandidate> candidate = detectPatioCandidate(construction);
    return candidate && isTrue(patioPreview, u"available")
        && textOf(patioPreview, u"target_pane_id") == candidate->targetPaneId
        && textOf(patioPreview, u"geometry_key") == candidate->geometryKey;
}

Construction setPatioEnabled(
    Construction construction, const HardwareOffer& offer, const QJsonObject& patioPreview, bool isOn)
{
    if (isOn && !isPatioAvailable(construction, patioPreview))
        return construction;
    QList<OverlaySelection> overlays;
    if (isOn) {
        const PatioCandidate candidate = *detectPatioCandidate(construction);
        overlays.append({.systemCode = u"patio-generic-v1"_s,
            .targetPaneId = candidate.targetPaneId,
            .geometryKey = candidate.geometryKey});
    }
    const HardwareNow now{construction, offer};
    construction.hardwareSelection =
        withChosenHinges(now, copyHardwareSelection(now.selection, {.overlaySelections = overlays}));
    construction.hardwareApplicability = ConfigApplicability::applicable;
    return construction;
}
