#include "construction/profiles/nonstandard_rules.h"

#include "core/json.h"

#include <QHash>

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

namespace {

constexpr QLatin1StringView prefix = "nonstandard_"_L1;

using Values = QHash<QString, QString>;

bool isGiven(const QJsonValue& value)
{
    return !value.isUndefined() && !value.isNull();
}

// By key; later settings replace earlier ones.
Values valuesOf(const QJsonObject& settings)
{
    Values values;
    for (const QJsonValue& section : settings)
        for (const QJsonValue& setting : section.toArray())
            if (isGiven(setting["key"_L1]) && isGiven(setting["value"_L1]))
                values.insert(textOf(setting["key"_L1]), textOf(setting["value"_L1]));
    return values;
}

constexpr QLatin1StringView names[] = {"system_min_acute_angle_deg"_L1, "mullion_min_acute_angle_deg"_L1,
    "sash_min_acute_angle_deg"_L1, "validation_mode"_L1, "warn_when_no_hardware_match"_L1, "arch_fabrication_mode"_L1,
    "arch_reinforce_continuous_with_legs"_L1, "min_frame_bending_radius_mm"_L1};

bool isNonstandardKey(const QString& key)
{
    return std::ranges::any_of(names, [&](QLatin1StringView name) { return key == prefix + name; });
}

// Answers false when no section has the setting.
bool overrideSetting(QJsonObject& sections, const QString& key, const QJsonValue& value)
{
    bool isFound = false;
    for (auto section = sections.begin(); section != sections.end(); ++section) {
        QJsonArray settings = section->toArray();
        for (QJsonValueRef entry : settings) {
            QJsonObject setting = entry.toObject();
            if (textOf(setting, u"key") != key)
                continue;
            if (isGiven(value))
                setting.insert("value"_L1, textOf(value));
            setting.insert("effective_source"_L1, "profile_override"_L1);
            entry = setting;
            isFound = true;
        }
        *section = settings;
    }
    return isFound;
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

} // namespace

bool parseSettingBoolean(const QString& text, bool fallback)
{
    const QString word = text.trimmed().toLower();
    if (word == "true"_L1 || word == "1"_L1 || word == "yes"_L1 || word == "on"_L1)
        return true;
    if (word == "false"_L1 || word == "0"_L1 || word == "no"_L1 || word == "off"_L1)
        return false;
    return fallback;
}

QJsonObject parseProductionSettingsGroups(const QJsonObject& settings, const QJsonArray& profileOverrides)
{
    QJsonObject sections = settings;
    for (const QJsonValue& entry : profileOverrides) {
        const QString key = textOf(entry["setting_key"_L1]);
        if (!isNonstandardKey(key) || overrideSetting(sections, key, entry["value"_L1]))
            continue;
        QJsonArray own = listOf(sections, u"nonstandard");
        own.append(QJsonObject{
            {u"key"_s, key}, {u"value"_s, textOf(entry["value"_L1])}, {u"effective_source"_s, u"profile_override"_s}});
        sections.insert("nonstandard"_L1, own);
    }
    return sections;
}

NonstandardProductionRules parseNonstandardProductionRules(
    const QJsonObject& settings, const QJsonArray& profileOverrides)
{
    const Values values = valuesOf(parseProductionSettingsGroups(settings, profileOverrides));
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
    };
}
