#include "construction/hardware/hardware_rules.h"

#include "construction/hardware/maco_options.h"
#include "core/json.h"

#include <algorithm>

using namespace Qt::StringLiterals;
using enum OpeningType;

namespace {

enum class System { accado, maco, futuruss, roto, winkhaus, other };

System systemOf(const HardwareSelection& selection)
{
    const QString& code = selection.systemCode;
    if (code == "accado-v1"_L1)
        return System::accado;
    if (isMacoSelection(selection))
        return System::maco;
    if (code == "futuruss-v1"_L1)
        return System::futuruss;
    if (code == "roto-nx-pvc-v1"_L1)
        return System::roto;
    return code == "winkhaus-activpilot-concept-v1"_L1 ? System::winkhaus : System::other;
}

QString openingOf(const QJsonObject& sash)
{
    return textOf(sash, u"opening_type");
}

bool isTurnTilt(const QJsonObject& sash)
{
    return openingOf(sash) == "turn_tilt"_L1 || openingOf(sash) == "turnTilt"_L1;
}

// A sash whose width is not known yet passes.
bool isWidthWithin(const QJsonObject& sash, int most)
{
    const std::optional<qint64> width = parseInteger(sash.value("klg_mm"_L1));
    return !width || (*width >= 465 && *width <= most);
}

// The steps of the normalisation: each switches off what the ones before have left.
struct Normalizer {
    const Construction& construction;
    const HardwareOffer& offer;
    HardwareSelection selection;
    const OpeningLeaves leaves{construction.rootSection};

    void change(const HardwareChanges& changes) { selection = copyHardwareSelection(selection, changes); }
    System system() const { return systemOf(selection); }
    bool isSystem(std::initializer_list<System> systems) const
    {
        return std::ranges::find(systems, system()) != systems.end();
    }

    void dropWhatTheSystemLacks()
    {
        if (system() == System::roto)
            change({.mishandlingDevice = false});
        else if (!isSystem({System::accado, System::maco}))
            change({.handleMode = HardwareHandleMode::kyo, .mishandlingDevice = false});
        if (!isSystem({System::accado, System::futuruss, System::winkhaus})
            && (selection.antiBurglary || selection.tiltFirst))
            change({.antiBurglary = false, .tiltFirst = false});
        if (!isSystem({System::accado, System::maco, System::futuruss}) && selection.microvent)
            change({.microvent = false});
        if (system() != System::maco && !selection.macoFanlightDriveFourCams)
            change({.macoFanlightDriveFourCams = true});
    }

    void dropMacoOptionsThatDoNotFit()
    {
        const QString multiPower = u"multi_power"_s;
        const QString microvent = u"multi_power_microvent"_s;
        QStringList options = macoOptionsOf(selection); // none for another system
        if (options.contains(multiPower) && !macoMultiPowerAllowed(construction, offer.sashes)) {
            options.removeAll(multiPower);
            options.removeAll(microvent);
            change({.hiddenHinges = false, .macoOptions = options});
        }
        if (options.contains(microvent) && !macoMultiPowerMicroventAllowed(construction, offer.sashes)) {
            options.removeAll(microvent);
            change({.macoOptions = options});
        }
        const MacoOptionRules rules(construction, offer.sashes);
        for (const MacoOptionSpec& option : macoOptionCatalog())
            if (!rules.macoOptionApplicable(option) && options.removeAll(option.code))
                change({.macoOptions = options});
        if (selection.adjustableTiltHinge && !(system() == System::maco && leaves.has(tilt)))
            change({.adjustableTiltHinge = false});
    }

    void dropWhatTheLeavesRuleOut()
    {
        if (selection.tiltFirst && !leaves.areAll({turnTilt}))
            change({.tiltFirst = false});
        if (selection.microvent && !takesMicrovent(selection.systemCode, leaves))
            change({.microvent = false});
        if (system() == System::futuruss)
            settleFuturussHinges();
        if (selection.mishandlingDevice && !leaves.hasTurnTiltOrShtulp())
            change({.mishandlingDevice = false});
        if (selection.handleMode != HardwareHandleMode::kyo && !leaves.opensByTurning())
            change({.handleMode = HardwareHandleMode::kyo});
        if (selection.antiBurglary && !antiBurglaryLeafRule(selection.systemCode, selection.handleMode, leaves))
            change({.antiBurglary = false});
    }

    // Futuruss builds its anti-burglary hardware for such leaves with hidden hinges only.
    void settleFuturussHinges()
    {
        if (needsHiddenHinges(selection, construction, offer.sashes)) {
            if (leaves.hasAny())
                change({.hiddenHinges = true});
            else
                change({.antiBurglary = false});
        }
        if (selection.hiddenHinges && !leaves.hasAny())
            change({.hiddenHinges = false});
    }
};

} // namespace

HardwareSelection normalizeHardwareSelection(const Construction& construction, const HardwareOffer& offer)
{
    HardwareSelection selection = construction.hardwareSelection ? *construction.hardwareSelection
                                                                 : defaultHardwareSelection(construction, offer);
    const bool isOfStoredSystem = selection.systemCode == offer.storedSystemCode;
    HandleModeSettings handleModes = offer.handleModes;
    if (offer.storedHandleMode && isOfStoredSystem)
        handleModes.allowedModes.append(*offer.storedHandleMode);
    selection = applyHandleModeSettings(handleModes, selection);
    const bool hasStoredCovers = isOfStoredSystem && selection.hingeCoverFinish == offer.storedHingeCoverFinish;
    if (selection.hingeCoverFinish.isEmpty() || !hasStoredCovers)
        selection = ensureHingeCoverFinish(offer.hingeCoverFinishes, construction.lamination, selection);
    // Stored under a system that this client doesn't know, or for such a sash: nobody here can tell what goes together.
    const bool isJudgedHere =
        systemOf(selection) != System::other && !OpeningLeaves(construction.rootSection).has(unknown);
    if (isOfStoredSystem && !isJudgedHere)
        return selection;
    Normalizer normalizer{.construction = construction, .offer = offer, .selection = selection};
    normalizer.dropWhatTheSystemLacks();
    normalizer.dropMacoOptionsThatDoNotFit();
    normalizer.dropWhatTheLeavesRuleOut();
    return normalizer.selection;
}

HardwareSelection shownHardwareSelection(const Construction& construction, HardwareOffer offer)
{
    if (const std::optional<HardwareSelection>& stored = construction.hardwareSelection) {
        offer.storedHandleMode = stored->handleMode;
        offer.storedHingeCoverFinish = stored->hingeCoverFinish;
        offer.storedSystemCode = stored->systemCode;
    }
    return normalizeHardwareSelection(construction, offer);
}

QString defaultHardwareSystemCode(const Construction& construction, const HardwareOffer& offer)
{
    const QJsonObject entry = productionHardwareSystem(construction, offer);
    return trimmedOrNull(unwrapHardwareSystem(entry), u"system_code").value_or(u"accado-v1"_s);
}

bool productionDefaultMicrovent(const Construction& construction, const HardwareOffer& offer)
{
    return offer.areDefaultsWanted && OpeningLeaves(construction.rootSection).has(turnTilt)
        && isTrue(productionHardwareSystem(construction, offer), u"default_microvent");
}

HardwareSelection defaultHardwareSelection(const Construction& construction, const HardwareOffer& offer)
{
    HardwareSelection selection;
    selection.systemCode = defaultHardwareSystemCode(construction, offer);
    selection.microvent = productionDefaultMicrovent(construction, offer);
    if (offer.areDefaultsWanted && systemOf(selection) != System::roto) // which the settings are not about
        selection.handleMode = offer.handleModes.defaultMode;
    return selection;
}

HardwareSelection applyHandleModeSettings(const HandleModeSettings& settings, const HardwareSelection& selection)
{
    if (systemOf(selection) == System::roto)
        return selection;
    if (selection.tiltFirst)
        return copyHardwareSelection(selection, {.handleMode = HardwareHandleMode::kyo});
    return settings.allowedModes.contains(selection.handleMode)
        ? selection
        : copyHardwareSelection(selection, {.handleMode = settings.defaultMode});
}

HardwareSelection ensureHingeCoverFinish(
    const HingeCoverFinishSettings& settings, LaminationColor color, const HardwareSelection& selection)
{
    return isHingeCoverFinishAllowed(settings, color, selection.hingeCoverFinish)
        ? selection
        : copyHardwareSelection(selection, {.hingeCoverFinish = defaultHingeCoverFinish(settings, color).code});
}

bool antiBurglaryLeafRule(const QString& systemCode, HardwareHandleMode mode, const OpeningLeaves& leaves)
{
    if (mode != HardwareHandleMode::kyo)
        return false;
    if (systemCode == "futuruss-v1"_L1)
        return leaves.areAll({turn, turnTilt, tilt, shtulp});
    return leaves.areAll(systemCode == "winkhaus-activpilot-concept-v1"_L1
            ? std::initializer_list<OpeningType>{turn, turnTilt, shtulp}
            : std::initializer_list<OpeningType>{turn, tilt, turnTilt});
}

bool takesMicrovent(const QString& systemCode, const OpeningLeaves& leaves)
{
    return systemCode == "futuruss-v1"_L1 ? leaves.has(turnTilt) && !leaves.has(shtulp) : leaves.hasTurnTiltOrShtulp();
}

bool hasTiltSashDescriptor(const QList<QJsonObject>& sashes)
{
    return std::ranges::any_of(sashes, [](const QJsonObject& sash) { return openingOf(sash) == "tilt"_L1; });
}

bool needsHiddenHinges(
    const HardwareSelection& selection, const Construction& construction, const QList<QJsonObject>& sashes)
{
    return selection.systemCode == "futuruss-v1"_L1 && selection.antiBurglary
        && (selection.tiltFirst || hasTiltSashDescriptor(sashes)
            || OpeningLeaves(construction.rootSection).has(shtulp));
}

bool macoMultiPowerAllowed(const Construction& construction, const QList<QJsonObject>& sashes)
{
    bool isAnyTurning = false;
    for (const QJsonObject& sash : sashes) {
        const bool isTurn = openingOf(sash) == "turn"_L1;
        if (!isTurn && !isTurnTilt(sash))
            continue;
        if (!isWidthWithin(sash, isTurn ? 1300 : 1650))
            return false;
        isAnyTurning = true;
    }
    return isAnyTurning && !OpeningLeaves(construction.rootSection).has(shtulp);
}

bool macoMultiPowerMicroventAllowed(const Construction& construction, const QList<QJsonObject>& sashes)
{
    const bool isAnyTurnOnly =
        std::ranges::any_of(sashes, [](const QJsonObject& sash) { return openingOf(sash) == "turn"_L1; });
    const bool isAnyTurnTilt = std::ranges::any_of(sashes, isTurnTilt);
    return !isAnyTurnOnly && isAnyTurnTilt && macoMultiPowerAllowed(construction, sashes);
}

QJsonObject unwrapHardwareSystem(const QJsonObject& entry)
{
    const QJsonValue system = entry.value("hardware_system"_L1);
    return system.isObject() ? system.toObject() : entry;
}

QList<QJsonObject> applicableHardwareSystems(const QList<QJsonObject>& systems)
{
    QList<QJsonObject> applicable;
    for (const QJsonObject& entry : systems) {
        const QJsonObject system = unwrapHardwareSystem(entry);
        const QString scope = textOf(system, u"application_scope");
        const QString role = textOf(system, u"catalog_role");
        if (boolOf(entry, u"is_enabled", true) && boolOf(system, u"is_active", true)
            && (scope.isEmpty() || scope == "window"_L1) && (role.isEmpty() || role == "base"_L1))
            applicable.append(entry);
    }
    return applicable;
}

QJsonObject productionHardwareSystem(const Construction& construction, const HardwareOffer& offer)
{
    const QList<QJsonObject> systems = applicableHardwareSystems(offer.systems);
    if (construction.hardwareSelection)
        for (const QJsonObject& entry : systems) {
            const QString code = trimmedOrNull(unwrapHardwareSystem(entry), u"system_code").value_or(u"accado-v1"_s);
            if (code == construction.hardwareSelection->systemCode)
                return entry;
        }
    if (offer.areDefaultsWanted)
        for (const QJsonObject& entry : systems)
            if (isTrue(entry, u"is_default"))
                return entry;
    return systems.value(0);
}
