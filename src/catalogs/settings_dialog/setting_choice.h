#pragma once

#include "catalogs/settings/profile_settings_state.h"
#include "ui/fields/dropdown_field.h"

// Like `SettingField`, for a setting that takes one of a few values.
class SettingChoice : public DropdownField {
    Q_OBJECT

public:
    SettingChoice(ProfileSettingsState& state, ProfileSetting setting);
};
