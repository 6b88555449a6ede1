/*
 * Checks how parseNonstandardProductionRules turns a production's settings and a list of overrides
 * into limits and modes. A small helper wraps name and value pairs into the JSON the parser takes,
 * and the tests then read single fields of the result. Angles that cannot be used fall back to 10
 * degrees, and an override that carries a value wins over the production's own setting.
 */
#include "construction/profiles/nonstandard_rules.h"

#include <gtest/gtest.h>

#include <QJsonArray>

namespace nonstandard_rules_test {

using namespace Qt::StringLiterals;

namespace {

// Names are given without their "nonstandard_" prefix, which is added here; overrides are passed
// on untouched and must spell the full key.
NonstandardProductionRules rulesOf(const QList<std::pair<QString, QString>>& values, const QJsonArray& overrides = {})
{
    QJsonArray settings;
    for (const auto& [name, value] : values)
        settings.append(QJsonObject{{u"key"_s, u"nonstandard_"_s + name}, {u"value"_s, value}});
    return parseNonstandardProductionRules({{u"nonstandard"_s, settings}}, overrides);
}

} // namespace

TEST(NonstandardRules, anglesHaveLimits)
{
    const auto system = [](const QString& value) {
        return rulesOf({{u"system_min_acute_angle_deg"_s, value}}).systemMinAcuteAngleDeg;
    };
    EXPECT_EQ(system(u"5"_s), 10);
    EXPECT_EQ(system(u"12.5"_s), 12.5);
    // A decimal comma is not accepted for an angle, although the bending radius below does accept
    // one.
    for (const QString& broken : {u"12,5"_s, u"wide"_s, u"0"_s, u"-3"_s, u""_s})
        EXPECT_EQ(system(broken), 10) << qPrintable(broken);
    // No part of a window is allowed what the system is not.
    EXPECT_EQ(rulesOf({{u"system_min_acute_angle_deg"_s, u"12"_s}, {u"mullion_min_acute_angle_deg"_s, u"8"_s}})
                  .mullionMinAcuteAngleDeg,
        12);
}

TEST(NonstandardRules, readsWhatTheProductionCanBend)
{
    EXPECT_EQ(rulesOf({{u"min_frame_bending_radius_mm"_s, u"12,5"_s}}).minFrameBendingRadiusMm, 12.5);
    // A radius of zero counts as no radius at all.
    EXPECT_FALSE(rulesOf({{u"min_frame_bending_radius_mm"_s, u"0"_s}}).minFrameBendingRadiusMm);
    // The reinforcement flag, read regardless of case, takes effect only together with the
    // matching fabrication mode.
    const std::pair reinforced(u"arch_reinforce_continuous_with_legs"_s, u"Yes"_s);
    EXPECT_FALSE(rulesOf({reinforced}).archReinforceContinuousWithLegs);
    EXPECT_TRUE(
        rulesOf({reinforced, {u"arch_fabrication_mode"_s, u"continuous_with_legs"_s}}).archReinforceContinuousWithLegs);
}

TEST(NonstandardRules, theProfileSystemComesBeforeTheProduction)
{
    const QJsonObject warn{{u"setting_key"_s, u"nonstandard_validation_mode"_s}, {u"value"_s, u"warn"_s}};
    EXPECT_EQ(rulesOf({}, {warn}).validationMode, NonstandardValidationMode::warn);
    EXPECT_EQ(rulesOf({{u"validation_mode"_s, u"block"_s}}, {warn}).validationMode, NonstandardValidationMode::warn);
    // An override without a value leaves the production's setting in force.
    const QJsonObject without{{u"setting_key"_s, u"nonstandard_validation_mode"_s}};
    EXPECT_EQ(rulesOf({{u"validation_mode"_s, u"warn"_s}}, {without}).validationMode, NonstandardValidationMode::warn);
}

} // namespace nonstandard_rules_test
