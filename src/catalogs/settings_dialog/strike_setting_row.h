#pragma once

#include "catalogs/settings/profile_settings_state.h"

#include <QWidget>

class DropdownField;

// One strike plate of a hardware system: a choice where several fit, else what the server has found.
class StrikeSettingRow : public QWidget {
    Q_OBJECT

public:
    StrikeSettingRow(
        ProfileSettingsState& state, const ProfileStrikeHardwareSystem& system, const ProfileStrikeSetting& setting);

    void refresh(const ProfileStrikeHardwareSystem& system, const ProfileStrikeSetting& setting);

private:
    ProfileSettingsState& state_;
    QString selectionKey_;
    DropdownField* choice_ = nullptr;
};
