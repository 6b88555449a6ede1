#include "construction/hardware/hardware_rules.h"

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

// What the leaves of a construction have in common.
class Leaves {
public:
    explicit Leaves(const SectionNode& root) { collect(root); }

    bool hasOpening() const { return !opening_.isEmpty(); }
    bool has(OpeningType type) const { return opening_.contains(type); }
    bool areAll(std::initializer_list<OpeningType> types) const
    {
        return hasOpening() && std::ranges::all_of(opening_, [&](OpeningType type) {
            return std::ranges::find(types, type) != types.end();
        });
    }

private:
    void collect(const SectionNode& node)
    {
        if (isOpeningLeaf(node))
            opening_.append(node.openingType);
        for (const SectionNode& child : node.children)
            collect(child);
    }

    QList<OpeningType> opening_;
};

QString openingOf(const QJsonObject& sash)
{
    return textOf(sash, u"opening_type");
}

bool hasTiltSash(const QList<QJsonObject>& sashes)
{
    return std::ranges::any_of(sashes, [](const QJsonObject& sash) { return openingOf(sash) == "tilt"_L1; });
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

bool isAntiBurglaryPossible(System system, HardwareHandleMode mode, const Leaves& leaves)
{
    if (mode != HardwareHandleMode::kyo)
        return false;
    if (system == System::futuruss)
        return leaves.areAll({turn, turnTilt, tilt, shtulp});
    return leaves.areAll(system == System::winkhaus ? std::initializer_list<OpeningType>{turn, turnTilt, shtulp}
                                                    : std::initializer_list<OpeningType>{turn, tilt, turnTilt});
}

HardwareSelection defaultSelection(const Construction& construction, const HardwareOffer& offer)
{
    const QJsonObject entry = productionHardwareSystem(construction, offer);
    HardwareSelection selection;
    if (const auto code = trimmedOrNull(unwrapHardwareSystem(entry), u"system_code"))
        selection.systemCode = *code;
    selection.microvent = offer.areDefaultsWanted && isTrue(entry, u"default_microvent")
        && Leaves(construction.rootSection).has(turnTilt);
    return selection;
}

// The steps of the normalisation: each switches off what the ones before have left.
struct Normalizer {
    const Construction& construction;
    const HardwareOffer& offer;
    HardwareSelection selection;
    const Leaves leaves{construction.rootSection};

    void change(const HardwareChanges& changes) { selection = copyHardwareSelection(selection, changes); }
    System system() const { return systemOf(selection); }
    bool isSystem(std::initializer_list<System> systems) const
    {
        return std::ranges::find(systems, system()) != systems.end();
    }

    void applyProductionSettings()
    {
        const HandleModeSettings& modes = offer.handleModes;
        if (system() != System::roto) {
            if (selection.tiltFirst)
                change({.handleMode = HardwareHandleMode::kyo});
            else if (!modes.allowedModes.contains(selection.handleMode))
                change({.handleMode = modes.defaultMode});
        }
        const auto finishes = allowedHingeCoverFinishes(offer.hingeCoverFinishes, construction.lamination);
        if (std::ranges::find(finishes, selection.hingeCoverFinish, &HingeCoverFinish::code) == finishes.end())
            change({.hingeCoverFinish = finishes.first().code});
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
        if (options.contains(multiPower) && !isMacoMultiPowerAllowed(construction, offer.sashes)) {
            options.removeAll(multiPower);
            options.removeAll(microvent);
            change({.hiddenHinges = false, .macoOptions = options});
        }
        if (options.contains(microvent) && !isMacoMultiPowerMicroventAllowed(construction, offer.sashes)) {
            options.removeAll(microvent);
            change({.macoOptions = options});
        }
        if (selection.adjustableTiltHinge && !(system() == System::maco && leaves.has(tilt)))
            change({.adjustableTiltHinge = false});
    }

    void dropWhatTheLeavesRuleOut()
    {
        if (selection.tiltFirst && !leaves.areAll({turnTilt}))
            change({.tiltFirst = false});
        const bool takesMicrovent = system() == System::futuruss ? leaves.has(turnTilt) && !leaves.has(shtulp)
                                                                 : leaves.has(turnTilt) || leaves.has(shtulp);
        if (selection.microvent && !takesMicrovent)
            change({.microvent = false});
        if (system() == System::futuruss)
            settleFuturussHinges();
        if (selection.mishandlingDevice && !leaves.has(turnTilt) && !leaves.has(shtulp))
            change({.mishandlingDevice = false});
        const bool opensByTurning = leaves.has(turn) || leaves.has(turnTilt) || leaves.has(shtulp);
        if (selection.handleMode != HardwareHandleMode::kyo && !opensByTurning)
            change({.handleMode = HardwareHandleMode::kyo});
        if (selection.antiBurglary && !isAntiBurglaryPossible(system(), selection.handleMode, leaves))
            change({.antiBurglary = false});
    }

    // Futuruss builds its anti-burglary hardware for such leaves with hidden hinges only.
    void settleFuturussHinges()
    {
        if (selection.antiBurglary && (selection.tiltFirst || hasTiltSash(offer.sashes) || leaves.has(shtulp))) {
            if (leaves.hasOpening())
                change({.hiddenHinges = true});
            else
                change({.antiBurglary = false});
        }
        if (selection.hiddenHinges && !leaves.hasOpening())
            change({.hiddenHinges = false});
    }
};

} // namespace

HardwareSelection normalizeHardwareSelection(const Construction& construction, const HardwareOffer& offer)
{
    Normalizer normalizer{.construction = construction,
        .offer = offer,
        .selection =
            construction.hardwareSelection ? *construction.hardwareSelection : defaultSelection(construction, offer)};
    normalizer.applyProductionSettings();
    normalizer.dropWhatTheSystemLacks();
    normalizer.dropMacoOptionsThatDoNotFit();
    normalizer.dropWhatTheLeavesRuleOut();
    return normalizer.selection;
}

bool isMacoMultiPowerAllowed(const Construction& construction, const QList<QJsonObject>& sashes)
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
    return isAnyTurning && !Leaves(construction.rootSection).has(shtulp);
}

bool isMacoMultiPowerMicroventAllowed(const Construction& construction, const QList<QJsonObject>& sashes)
{
    const bool isAnyTurnOnly =
        std::ranges::any_of(sashes, [](const QJsonObject& sash) { return openingOf(sash) == "turn"_L1; });
    const bool isAnyTurnTilt = std::ranges::any_of(sashes, isTurnTilt);
    return !isAnyTurnOnly && isAnyTurnTilt && isMacoMultiPowerAllowed(construction, sashes);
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
