#include "construction/hardware/hardware_selection.h"

#include "core/codes.h"
#include "core/strict_json.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

constexpr auto macoSystem = "maco-multi-matic-v1"_L1;
constexpr auto rotoSystem = "roto-nx-pvc-v1"_L1;
constexpr auto multiPower = "multi_power"_L1; // its hinges are hidden ones
constexpr auto multiPowerMicrovent = "multi_power_microvent"_L1;

// The server derives these from the construction or no longer knows them.
constexpr QLatin1StringView ignoredMacoOptionCodes[] = {
    "additional_scissors"_L1, "anti_slam_device"_L1, "scissor_restrictor"_L1, "shtulp"_L1, "tricoat_plus"_L1};

constexpr Code<HardwareHandleMode> handleModes[] = {
    {HardwareHandleMode::kyo, "KYO"_L1},
    {HardwareHandleMode::kys, "KYS"_L1},
};
static_assert(isComplete(handleModes));

constexpr Code<HardwarePackageMode> packageModes[] = {
    {HardwarePackageMode::standard, "standard"_L1},
    {HardwarePackageMode::antiBurglary, "anti_burglary"_L1},
    {HardwarePackageMode::microvent, "microvent"_L1},
    {HardwarePackageMode::tiltFirst, "tilt_first"_L1},
};
static_assert(isComplete(packageModes));

constexpr Code<HardwareShtulpPassiveStrategy> strategies[] = {
    {HardwareShtulpPassiveStrategy::drive, "drive"_L1},
    {HardwareShtulpPassiveStrategy::twoEspagnolette, "two_espagnolette"_L1},
};
static_assert(isComplete(strategies));

constexpr auto patioSlide = "patio_slide"_L1;

void addOnce(QStringList& options, QLatin1StringView option)
{
    if (!options.contains(option))
        options.append(option);
}

QStringList readMacoOptions(const QJsonArray& list)
{
    QStringList options;
    for (const QJsonValue& entry : list)
        options.append(textOf(entry));
    return normalizeMacoOptions(options);
}

// As the server wants them: with the option that brings the hidden hinges.
QStringList storedMacoOptions(const HardwareSelection& selection)
{
    QStringList options = macoOptionsOf(selection);
    if (isMacoSelection(selection) && effectiveHiddenHinges(selection))
        addOnce(options, multiPower);
    return sortedMacoOptions(options);
}

bool storedMicrovent(const HardwareSelection& selection)
{
    return selection.microvent || macoOptionsOf(selection).contains(multiPowerMicrovent);
}

} // namespace

QJsonObject OverlaySelection::toJson() const
{
    return {
        {u"geometryKey"_s, geometryKey},
        {u"systemCode"_s, systemCode},
        {u"targetPaneId"_s, targetPaneId},
        {u"type"_s, patioSlide},
    };
}

HardwareSelection HardwareSelection::fromJson(const QJsonObject& json)
{
    const auto isOn = [&json](QStringView key, bool fallback = false) { return strictBool(json.value(key), fallback); };
    const QString package = textOf(json, u"packageMode");
    QStringList options = readMacoOptions(listOf(json, u"macoOptions"));

    HardwareSelection selection{
        .systemCode = textOr(json.value(u"systemCode"), u"accado-v1"_s),
        .handleMode = memberOf(handleModes, textOf(json, u"handleMode")).value_or(HardwareHandleMode::kyo),
        .antiBurglary = isOn(u"antiBurglary", package == "anti_burglary"_L1),
        .microvent = isOn(u"microvent", package == "microvent"_L1) || options.contains(multiPowerMicrovent),
        .tiltFirst = isOn(u"tiltFirst", package == "tilt_first"_L1),
        .hiddenHinges = isOn(u"hiddenHinges"),
        .mishandlingDevice = isOn(u"mishandlingDevice"),
        .adjustableTiltHinge = isOn(u"adjustableTiltHinge"),
        .macoFanlightDriveFourCams = isOn(u"macoFanlightDriveFourCams", true),
        .hingeCoverFinish = textOf(json, u"hingeCoverFinish"),
        .shtulpPassiveStrategy =
            memberOf(strategies, textOf(json, u"shtulpPassiveStrategy")).value_or(HardwareShtulpPassiveStrategy::drive),
        .overlaySelections = parseOverlaySelections(json.value(u"overlaySelections")),
    };
    if (isMacoSelection(selection)) {
        if (selection.hiddenHinges)
            addOnce(options, multiPower);
        selection.macoOptions = options;
    }
    // A sash that tilts first has neither of the two, and only one maker offers another handle for it.
    if (selection.tiltFirst) {
        selection.microvent = false;
        selection.mishandlingDevice = false;
        if (selection.systemCode != rotoSystem)
            selection.handleMode = HardwareHandleMode::kyo;
    }
    return selection;
}

QJsonObject HardwareSelection::toJson() const
{
    const bool isMaco = isMacoSelection(*this);
    QJsonObject json{
        {u"adjustableTiltHinge"_s, adjustableTiltHinge},
        {u"antiBurglary"_s, antiBurglary},
        {u"handleMode"_s, codeOf(handleModes, handleMode)},
        {u"microvent"_s, storedMicrovent(*this)},
        {u"mishandlingDevice"_s, mishandlingDevice},
        {u"packageMode"_s, codeOf(packageModes, packageModeOf(*this))},
        {u"shtulpPassiveStrategy"_s, codeOf(strategies, shtulpPassiveStrategy)},
        {u"systemCode"_s, systemCode},
        {u"tiltFirst"_s, tiltFirst},
    };
    insertIfSet(json, u"hingeCoverFinish", hingeCoverFinish);
    if (isMaco)
        json.insert(u"macoFanlightDriveFourCams", macoFanlightDriveFourCams);
    if (effectiveHiddenHinges(*this))
        json.insert(u"hiddenHinges", true);
    if (const QStringList options = storedMacoOptions(*this); !options.isEmpty())
        json.insert(u"macoOptions", listToJson(options));
    if (!overlaySelections.isEmpty())
        json.insert(u"overlaySelections", listToJson(overlaySelections));
    return json;
}

bool isMacoSelection(const HardwareSelection& selection)
{
    return selection.systemCode == macoSystem;
}

QStringList normalizeMacoOptions(const QStringList& options)
{
    QStringList normalized;
    for (const QString& option : options) {
        const QString code = option.trimmed();
        const bool isIgnored =
            code.isEmpty() || std::ranges::find(ignoredMacoOptionCodes, code) != std::end(ignoredMacoOptionCodes);
        if (!isIgnored)
            normalized.append(code);
    }
    normalized.removeDuplicates();
    if (normalized.contains(multiPowerMicrovent))
        addOnce(normalized, multiPower);
    return normalized;
}

QStringList macoOptionsOf(const HardwareSelection& selection)
{
    return isMacoSelection(selection) ? normalizeMacoOptions(selection.macoOptions) : QStringList();
}

QStringList sortedMacoOptions(const QStringList& options)
{
    QStringList sorted = normalizeMacoOptions(options);
    sorted.sort();
    return sorted;
}

bool effectiveHiddenHinges(const HardwareSelection& selection)
{
    return selection.hiddenHinges || macoOptionsOf(selection).contains(multiPower);
}

HardwarePackageMode packageModeOf(const HardwareSelection& selection)
{
    return selection.tiltFirst       ? HardwarePackageMode::tiltFirst
        : storedMicrovent(selection) ? HardwarePackageMode::microvent
        : selection.antiBurglary     ? HardwarePackageMode::antiBurglary
                                     : HardwarePackageMode::standard;
}

QList<OverlaySelection> parseOverlaySelections(const QJsonValue& value)
{
    QList<OverlaySelection> overlays;
    for (const QJsonValue& entry : value.toArray()) {
        const QJsonObject json = entry.toObject();
        const OverlaySelection overlay{
            .systemCode = trimmedTextOf(json, u"systemCode"),
            .targetPaneId = trimmedTextOf(json, u"targetPaneId"),
            .geometryKey = trimmedTextOf(json, u"geometryKey"),
        };
        if (textOf(json, u"type") == patioSlide && !overlay.systemCode.isEmpty() && !overlay.targetPaneId.isEmpty()
            && !overlay.geometryKey.isEmpty())
            overlays.append(overlay);
    }
    return overlays;
}
