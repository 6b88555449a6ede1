#pragma once

#include "catalogs/settings/strike_plates.h"
#include "ui/controls/expandable_box.h"

class DetailLine;
class KeyedRows;
class ProfileSettingsState;

// The strike plates that join one hardware system to the profiles.
class StrikeHardwareBox : public ExpandableBox {
    Q_OBJECT

public:
    StrikeHardwareBox(ProfileSettingsState& state, const ProfileStrikeHardwareSystem& system);

    void refresh(const ProfileStrikeHardwareSystem& system);

private:
    ProfileSettingsState& state_;
    DetailLine* status_;
    KeyedRows* settings_;
};
