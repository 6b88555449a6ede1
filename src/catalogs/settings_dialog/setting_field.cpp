/*
 * Ties a number field to one setting of the shared state: typing changes the state, and each
 * change there is read back into the field.
 */
#include "catalogs/settings_dialog/setting_field.h"

#include "ui/layouts.h"

SettingField::SettingField(
    ProfileSettingsState& state, ProfileSetting setting, Digits digits, const TextFieldOptions& options)
    : NumberField(digits, options), state_(state), setting_(setting)
{
    connect(this, &TextField::edited, this,
        [this](const QString& text) { state_.change(withSetting(state_.settings(), setting_, text)); });
    connect(&state_, &ProfileSettingsState::changed, this, &SettingField::refresh);
    refresh();
}

void SettingField::refresh()
{
    setText(settingText(state_.settings(), setting_));
    const auto& problem = state_.problem();
    // A problem with another setting clears the error here.
    setError(problem && problem->setting == setting_ ? problem->message : QString());
}

void addNarrowField(QVBoxLayout* column, QWidget* field)
{
    constexpr int mostWidth = 400;
    field->setMaximumWidth(mostWidth);
    QHBoxLayout* row = addRow(column, 0);
    // With 1000 to 1 the field takes nearly all the width up to its maximum: in a row of 600 it
    // gets 400 and the spacer the rest.
    row->addWidget(field, 1000);
    row->addStretch(1);
}
