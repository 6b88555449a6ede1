#pragma once

#include <QJsonArray>
#include <QJsonObject>

#include <optional>

enum class NonstandardValidationMode { block, warn };
// An arch is bent as a piece of its own, or in one piece with its legs.
enum class NonstandardArchFabricationMode { separateSegment, continuousWithLegs };

// What the production can make of slanted and arched constructions.
struct NonstandardProductionRules {
    double systemMinAcuteAngleDeg = 10;
    double mullionMinAcuteAngleDeg = 30;
    double sashMinAcuteAngleDeg = 15;
    NonstandardValidationMode validationMode = NonstandardValidationMode::block;
    bool warnWhenNoHardwareMatch = true;
    NonstandardArchFabricationMode archFabricationMode = NonstandardArchFabricationMode::separateSegment;
    bool archReinforceContinuousWithLegs = false;
    std::optional<double> minFrameBendingRadiusMm;

    bool operator==(const NonstandardProductionRules&) const = default;
};

bool parseSettingBoolean(const QString& text, bool fallback); // the fallback for any word but yes and no

// `settings` is the server's answer: lists of {key, value} by the name of their section. The entries of a profile
// system, {setting_key, value}, take the place of the production's own.
QJsonObject parseProductionSettingsGroups(const QJsonObject& settings, const QJsonArray& profileOverrides);
NonstandardProductionRules parseNonstandardProductionRules(
    const QJsonObject& settings, const QJsonArray& profileOverrides = {});
