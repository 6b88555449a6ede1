#pragma once

#include "catalogs/settings/profile_settings_state.h"
#include "ui/fields/number_field.h"

class QVBoxLayout;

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

// In a column, no wider than what is typed or chosen there needs.
void addNarrowField(QVBoxLayout* column, QWidget* field);
