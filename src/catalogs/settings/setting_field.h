#pragma once

#include "catalogs/settings/profile_settings_state.h"
#include "ui/fields/number_field.h"

// The field of one number among the settings: shows it, changes it, and says below what a save had against it.
class SettingField : public NumberField {
    Q_OBJECT

public:
    SettingField(ProfileSettingsState& state, ProfileSetting setting, Digits digits, const TextFieldOptions& options);

    ProfileSetting setting() const { return setting_; }

private:
    void refresh();

    ProfileSettingsState& state_;
    ProfileSetting setting_;
};
