#pragma once

#include <QJsonObject>
#include <QList>
#include <QString>

// Which strike plates go with a profile system, for each hardware system that the production uses on windows. Most
// follow from the catalogs; where several fit, the production chooses one.

struct ProfileStrikeChoice {
    QString code, label;

    bool operator==(const ProfileStrikeChoice&) const = default;
};

struct ProfileStrikeSetting {
    QString key, label;
    QString selectedChoiceCode; // as the server has it; empty: none yet
    QString notes;
    QList<ProfileStrikeChoice> choices;

    bool operator==(const ProfileStrikeSetting&) const = default;
};

enum class ProductionProfileStrikeHardwareStatus { configurable, automatic, geometryMissing, catalogMissing, unknown };

struct ProfileStrikeHardwareSystem {
    QString hardwareSystemId, brand, series;
    ProductionProfileStrikeHardwareStatus status = ProductionProfileStrikeHardwareStatus::unknown;
    QString message; // the server's own words about the status, or empty
    QList<ProfileStrikeSetting> settings;

    bool operator==(const ProfileStrikeHardwareSystem&) const = default;
    QString name() const;
};

struct ProfileStrikePlateSettings {
    QList<ProfileStrikeHardwareSystem> hardwareSystems;

    bool operator==(const ProfileStrikePlateSettings&) const = default;
};

ProfileStrikePlateSettings readProfileStrikePlateSettings(const QJsonObject& json); // throws FormatError

QString strikeSelectionKey(const ProfileStrikeHardwareSystem& system, const ProfileStrikeSetting& setting);
bool requiresStrikeChoice(const ProfileStrikeSetting& setting);
bool strikeHardwareNeedsData(const ProfileStrikeHardwareSystem& system); // the catalogs have to be completed first
