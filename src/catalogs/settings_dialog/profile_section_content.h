#pragma once

#include "catalogs/settings/profile_settings_state.h"
#include "ui/services.h"

// Makes the view of a section, when it is first opened. This is the one place that knows them all.
//
// To add a section: derive from `ProfileSection` in a file of its own (`general_section` is a short example), put its
// controls into `content()`, bring them into step with the state in `refresh()`, and name the class in the .cpp. A
// number among the settings is a `SettingField`, a choice a `SettingChoice`: they follow the state by themselves.
QWidget* buildProfileSectionContent(
    ProfileProductionSection section, ProfileSettingsState& state, const Services& services);
