#pragma once

#include "core/json.h"

// How the office doors of one profile system stand on an aluminium threshold: a rule for each frame profile. The
// server's records of variants, prices and readiness stay as they came; these hold what the member edits.

struct ThresholdRule {
    QString frameElementId;
    QString selectedVariantId; // of the supplier's catalog: a threshold with its connectors
    // As typed. An empty one leaves the value to the catalog.
    QString sideReductionInput; // mm off each side post
    QString thresholdLengthInput; // mm, in a door 1000 mm wide; the server keeps how much shorter than the door it is
    QString notes;
};

struct ThresholdSettings {
    bool isEnabled = false;
    QList<ThresholdRule> rules;
    QString notes;
    bool changed = false; // by any edit, until they are loaded or saved
};

ThresholdRule parseThresholdRule(const QJsonObject& saved);
ThresholdSettings parseThresholdSettings(const QJsonObject& entry);
QJsonObject thresholdSettingsBody(const ThresholdSettings& settings); // as the server takes them

// Between the length of a threshold in a door 1000 mm wide and what it is shorter than the door, both ways.
std::optional<double> thresholdLengthForMetreDoor(const QJsonValue& deduction);

bool isThresholdInputFlagged(const QString& typed); // neither empty nor a whole number from 1 to 1000
QString validateThresholdRule(const ThresholdRule& rule); // what is wrong with its lengths; empty: nothing
bool isThresholdRuleSetValid(
    const ThresholdSettings& settings, const QList<QJsonObject>& variants, bool requireRules, bool forEnable = false);
inline bool maySaveThreshold(const ThresholdSettings& settings, const QList<QJsonObject>& variants)
{
    return isThresholdRuleSetValid(settings, variants, settings.isEnabled);
}
inline bool maySwitchThresholdOn(const ThresholdSettings& settings, const QList<QJsonObject>& variants)
{
    return isThresholdRuleSetValid(settings, variants, true, true);
}

struct ThresholdFrame {
    QString elementId;
    QList<QJsonObject> variants;
};
QList<ThresholdFrame> groupThresholdVariantsByFrame(const QList<QJsonObject>& variants);
// The frames that have no rule yet.
QList<ThresholdFrame> availableThresholdFrames(const ThresholdSettings& settings, const QList<QJsonObject>& variants);

// With the catalog's usual variant. A frame that has a rule, or that the catalog doesn't know, gets none.
void addThresholdRuleForFrame(
    ThresholdSettings& settings, const QList<QJsonObject>& variants, const QString& frameElementId);
void chooseThresholdVariant(ThresholdRule& rule, const QString& variantId); // the typed lengths were another one's
