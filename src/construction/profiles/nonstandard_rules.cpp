#include "construction/profiles/nonstandard_rules.h"

#include "core/json.h"

#include <QHash>

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

constexpr QLatin1StringView prefix = "nonstandard_"_L1;

using Values = QHash<QString, QString>;

bool isGiven(const QJsonValue& value)
{
    return !value.isUndefined() && !value.isNull();
}

// Later entries replace earlier ones.
Values valuesOf(const QJsonObject& settings, const QJsonArray& profileOverrides)
{
    Values values;
    for (const QJsonValue& section : settings)
        for (const QJsonValue& setting : section.toArray())
            if (isGiven(setting["key"_L1]) && isGiven(setting["value"_L1]))
                values.insert(textOf(setting["key"_L1]), textOf(setting["value"_L1]));
    for (const QJsonValue& entry : profileOverrides)
        if (isGiven(entry["value"_L1]))
            values.insert(textOf(entry["setting_key"_L1]), textOf(entry["value"_L1]));
    return values;
}

// With a decimal point only.
double parseSettingAngle(const QString& text, double fallback)
{
    bool isNumber = false;
    const double angle = text.trimmed().toDouble(&isNumber);
    return isNumber && angle > 0 && std::isfinite(angle) ? angle : fallback;
}

std::optional<double> parseSettingPositiveDecimal(const QString& text)
{
    const auto number = parseNumericText(QStringView(text));
    return number && *number > 0 && std::isfinite(*number) ? number : std::nullopt;
}

bool parseSettingBoolean(const QString& text, bool fallback)
{
    const QString word = text.trimmed().toLower();
    if (word == "true"_L1 || word == "1"_L1 || word == "yes"_L1 || word == "on"_L1)
        return true;
    if (word == "false"_L1 || word == "0"_L1 || word == "no"_L1 || word == "off"_L1)
        return false;
    return fallback;
}

} // namespace

NonstandardProductionRules parseNonstandardProductionRules(
    const QJsonObject& settings, const QJsonArray& profileOverrides)
{
    const Values values = valuesOf(settings, profileOverrides);
    const auto valueOf = [&](QLatin1StringView name) { return values.value(prefix + name); };
    const double system = std::max(parseSettingAngle(valueOf("system_min_acute_angle_deg"_L1), 10), 10.0);
    const bool isContinuous = valueOf("arch_fabrication_mode"_L1) == "continuous_with_legs"_L1;
    return {
        .systemMinAcuteAngleDeg = system,
        .mullionMinAcuteAngleDeg = std::max(parseSettingAngle(valueOf("mullion_min_acute_angle_deg"_L1), 30), system),
        .sashMinAcuteAngleDeg = std::max(parseSettingAngle(valueOf("sash_min_acute_angle_deg"_L1), 15), system),
        .validationMode = valueOf("validation_mode"_L1) == "warn"_L1 ? NonstandardValidationMode::warn
                                                                     : NonstandardValidationMode::block,
        .warnWhenNoHardwareMatch = parseSettingBoolean(valueOf("warn_when_no_hardware_match"_L1), true),
        .archFabricationMode = isContinuous ? NonstandardArchFabricationMode::continuousWithLegs
                                            : NonstandardArchFabricationMode::separateSegment,
        .archReinforceContinuousWithLegs =
            isContinuous && parseSettingBoolean(valueOf("arch_reinforce_continuous_with_legs"_L1), false),
        .minFrameBendingRadiusMm = parseSettingPositiveDecimal(valueOf("min_frame_bending_radius_mm"_L1)),
        .loaded = true,
    };
}
