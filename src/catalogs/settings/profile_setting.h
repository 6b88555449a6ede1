#pragma once

#include <QList>
#include <QString>

// The fields and choices of a profile system's production settings. Each holds a text: as typed, or the code of what is
// chosen.
enum class ProfileSetting {
    glazingGap, // on each side of the glass unit, whole mm
    stockLength, // of the profiles, whole mm
    reinforcementStockLength,
    weldAllowance, // at each end, mm; empty: inherited
    mullionAllowance,
    systemMinAngle, // degrees
    mullionMinAngle,
    sashMinAngle,
    bendingRadius, // the least one of a frame, mm; empty: no limit
    validationMode, // "block" or "warn"
    hardwareWarning, // "true" or "false": when no hardware fits
    archFabrication, // "separate_segment" or "continuous_with_legs"
    archReinforcement, // "true" or "false"; true only for arches with legs
    horizontalMullions // "with_plug" or "silicone"; of the whole production
};

// Where the server keeps it: in a member of the production's entry, or in a row of settings.
struct SettingKey {
    QString word;
    QString usual; // what applies when nobody has set it
    QString name; // of its field on the screen
    QList<std::pair<QString, QString>> choices = {}; // codes with their words, where one of a few is chosen
};
const SettingKey& keyOf(ProfileSetting setting);
