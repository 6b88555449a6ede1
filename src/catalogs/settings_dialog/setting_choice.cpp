/*
 * Binds a dropdown to one setting in both directions: a chosen code goes into the shared state,
 * and the state's signal brings the value back into the dropdown.
 */
#include "catalogs/settings_dialog/setting_choice.h"

SettingChoice::SettingChoice(ProfileSettingsState& state, ProfileSetting setting)
    : DropdownField({.label = keyOf(setting).name})
{
    QList<Choice> choices;
    for (const auto& [code, words] : keyOf(setting).choices)
        choices.append({.key = code, .text = words});
    setChoices(choices);
    const auto refresh = [this, &state, setting] { setCurrent(settingText(state.settings(), setting)); };
    connect(this, &DropdownField::chosen, &state,
        [&state, setting](const QString& code) { state.change(withSetting(state.settings(), setting, code)); });
    connect(&state, &ProfileSettingsState::changed, this, refresh);
    // The signal tells of later changes, so the present value is shown once by hand.
    refresh();
}
