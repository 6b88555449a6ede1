#pragma once

#include "catalogs/settings/profile_settings.h"

// How far the strike plates of a hardware system are settled.
struct StrikeStatus {
    QString text; // "Требуется выбор: 2"
    QString explanation; // the server's own words where it has any, else the text again
    QString icon; // of the explanation
    bool needsAttention = false;
};

StrikeStatus strikeStatus(const ProfileSettings& settings, const ProfileStrikeHardwareSystem& system);
