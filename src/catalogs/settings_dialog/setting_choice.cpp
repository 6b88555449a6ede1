#include "catalogs/settings_dialog/setting_choice.h"

SettingChoice::SettingChoice(ProfileSettingsState& state, ProfileSetting setting, const QList<Choice>& choices,
    const DropdownFieldOptions& options)
    : DropdownField(options)
{
    setChoices(choices);
    const auto refresh = [this, &state, setting] { setCurrent(settingText(state.settings(), setting)); };
    connect(this, &DropdownField::chosen, &state,
        [&state, setting](const QString& code) { state.change(withSetting(state.settings(), setting, code)); });
    connect(&state, &ProfileSettingsState::changed, this, refresh);
    refresh();
}
