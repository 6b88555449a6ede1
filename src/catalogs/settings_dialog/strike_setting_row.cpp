/*
 * Shows one strike setting as a dropdown or, where no choice is required, as a note with the plate
 * found. The constructor decides between the two once, and refresh() then updates only the
 * dropdown. The selection key ties it together: a choice is stored under it, the dropdown is named
 * by it, and a save problem is matched with it.
 */
#include "catalogs/settings_dialog/strike_setting_row.h"

#include "catalogs/settings_dialog/setting_field.h"
#include "ui/controls/note_box.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/fields/dropdown_field.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

static QWidget* foundPlate(const ProfileStrikeSetting& setting)
{
    // The first choice stands for the plate found; without choices the title says that none is
    // needed.
    return new NoteBox({.text = u"Определяется автоматически"_s,
        .title = setting.choices.isEmpty() ? u"Подбор не требуется"_s : setting.choices.first().label,
        .icon = u"auto_awesome"_s});
}

StrikeSettingRow::StrikeSettingRow(
    ProfileSettingsState& state, const ProfileStrikeHardwareSystem& system, const ProfileStrikeSetting& setting)
    : state_(state), selectionKey_(strikeSelectionKey(system, setting))
{
    QVBoxLayout* column = columnIn(this, 8);
    column->addWidget(new ElidedLabel(setting.label, {.weight = Weight::bold, .lines = 0}));
    if (!requiresStrikeChoice(setting)) {
        column->addWidget(foundPlate(setting));
        // choice_ stays null from here on, which is how refresh() knows a note from a dropdown.
        return;
    }
    choice_ = setElementKey(new DropdownField({.label = u"Вариант производства"_s, .help = setting.notes}),
        u"profile-strike-choice-"_s + selectionKey_);
    QList<Choice> choices;
    for (const ProfileStrikeChoice& choice : setting.choices)
        choices.append({choice.code, choice.label});
    choice_->setChoices(choices);
    addNarrowField(column, choice_);
    connect(choice_, &DropdownField::chosen, this,
        [this](const QString& code) { state_.change(withStrikeChoice(state_.settings(), selectionKey_, code)); });
}

void StrikeSettingRow::refresh(const ProfileStrikeHardwareSystem& system, const ProfileStrikeSetting& setting)
{
    // A note keeps the text it was built with, even if the setting passed in has changed.
    if (!choice_)
        return;
    choice_->setCurrent(strikeChoice(state_.settings(), system, setting));
    const auto& problem = state_.problem();
    choice_->setError(problem && problem->strikeSelection == selectionKey_ ? problem->message : QString());
}
