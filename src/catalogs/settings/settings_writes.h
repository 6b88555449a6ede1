#pragma once

#include "api/api_client.h"
#include "catalogs/settings/profile_settings.h"

// What a save sends, in this order. What nobody changed is left out.
struct ProfileSettingsWrites {
    using Changed = QList<std::pair<QString, QJsonObject>>; // by their ids

    QJsonObject system;
    QJsonArray strikePlateSelections;
    QJsonArray overrides;
    QJsonArray production;
    Changed elements, links;
};

ProfileSettingsWrites writesOf(const ProfileSettings& settings); // which have no problem

// Goes on without the dialog. Throws what the server refuses; what was written before stays written. Answers what the
// server warns of, in words, or nothing.
Task<QString> writeProfileSettings(
    ApiClient& api, QString productionId, QString profileSystemId, ProfileSettingsWrites writes);
