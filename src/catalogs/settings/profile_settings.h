#pragma once

#include "catalogs/settings/production_element.h"
#include "catalogs/settings/production_link.h"
#include "catalogs/settings/profile_setting.h"
#include "catalogs/settings/strike_plates.h"

#include <QJsonArray>
#include <QMap>

// How one production works with one profile system: what the server has, what the member has changed since, and every
// rule about it. A widget reads through the functions below and answers a change with what an edit makes of it:
//
//     state.change(withLinkDefault(state.settings(), linkId, true));

// What the member changed. Whatever he left alone follows the server, also when it is read again.
struct ProfileSettingsChanges {
    struct Element {
        std::optional<bool> isEnabled, isDefault;
    };
    struct Link {
        std::optional<bool> isEnabled, isDefault;
        std::optional<QString> quantity, unit, notes;
    };
    QMap<ProfileSetting, QString> settings;
    QHash<QString, Element> elements; // by their ids
    QHash<QString, Link> links;
    QHash<QString, QString> strikeChoices; // codes by `strikeSelectionKey`
};

struct StrikePlates {
    ProfileStrikePlateSettings value; // the last ones, also while they are read again
    bool hasCome = false;
    bool isLoading = false;
    QString error; // in words, of the last load
};

struct ProfileSettings {
    QJsonObject entry; // the production's, of the profile system, as the dialog was opened with it
    QJsonObject production; // its settings: lists of {key, value} by section
    QJsonArray overrides; // {setting_key, value}, of this profile system
    QList<ProductionElement> elements;
    QList<ProductionLink> links;
    StrikePlates strikePlates; // loads and fails by itself
    ProfileSettingsChanges changes;
    // A save broke off, and the server may have any part of the changes. So all of them are sent again, also what was
    // switched back to how it was.
    bool mayBeStored = false;
    QMultiHash<QString, QString> sent = {}; // by such saves, as `noteSent` keeps it: no colleague's work
};

QString settingText(const ProfileSettings& settings, ProfileSetting setting);
bool isSettingChanged(const ProfileSettings& settings, ProfileSetting setting);
bool isSettingOn(const ProfileSettings& settings, ProfileSetting setting);
bool hasArchesWithLegs(const ProfileSettings& settings); // bent in one piece: only they can be reinforced
// Of an allowance or the bending radius. While nobody has typed, it is exact where the text is rounded.
std::optional<double> settingNumber(const ProfileSettings& settings, ProfileSetting setting);
bool isVekaSoftline(const QJsonObject& profileSystem); // its horizontal mullions can be mounted in two ways

// Elements and links as the member has set them.
ProductionElement asSet(const ProfileSettings& settings, ProductionElement element);
ProductionLink asSet(const ProfileSettings& settings, ProductionLink link);
QList<ProductionElement> elementsOfRole(const ProfileSettings& settings, std::optional<ProfileSystemElementRole> role);
std::optional<ProductionElement> elementWithId(const ProfileSettings& settings, const QString& id);
bool isElementEnabled(const ProfileSettings& settings, const QString& elementId);

// A link takes effect while both its source and its target are switched on.
bool isLinkActive(const ProfileSettings& settings, const ProductionLink& link);

QString strikeChoice(
    const ProfileSettings& settings, const ProfileStrikeHardwareSystem& system, const ProfileStrikeSetting& setting);
int pendingStrikeChoices(const ProfileSettings& settings, const ProfileStrikeHardwareSystem& system);

bool hasUnsavedChanges(const ProfileSettings& settings);

// What a save would take from a colleague: he has changed it between the two readings, otherwise than the member. Each
// as `replacedText` words it.
QStringList changedByColleague(const ProfileSettings& before, const ProfileSettings& now);
void noteSent(ProfileSettings& settings); // before it is

ProfileSettings withSetting(ProfileSettings settings, ProfileSetting setting, const QString& text);
ProfileSettings withSetting(ProfileSettings settings, ProfileSetting setting, bool isOn);
ProfileSettings withElementEnabled(ProfileSettings settings, const QString& elementId, bool isOn);
ProfileSettings withElementDefault(ProfileSettings settings, const QString& elementId, bool isOn);
ProfileSettings withLinkEnabled(ProfileSettings settings, const QString& linkId, bool isOn);
ProfileSettings withLinkDefault(ProfileSettings settings, const QString& linkId, bool isOn);
ProfileSettings withLinkQuantity(ProfileSettings settings, const QString& linkId, const QString& typed);
ProfileSettings withLinkUnit(ProfileSettings settings, const QString& linkId, const QString& typed);
ProfileSettings withLinkNotes(ProfileSettings settings, const QString& linkId, const QString& typed);
// After a reading: a colleague may have chosen another default meanwhile, and there is one only.
ProfileSettings withDefaultsAgain(ProfileSettings settings);
ProfileSettings withStrikeChoice(ProfileSettings settings, const QString& selectionKey, const QString& code);
