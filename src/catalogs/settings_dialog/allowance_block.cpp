#include "catalogs/settings_dialog/allowance_block.h"

#include "catalogs/settings_dialog/allowance_hint.h"
#include "catalogs/settings_dialog/setting_field.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

AllowanceBlock::AllowanceBlock(
    ProfileSettingsState& state, ProfileSetting allowance, const QString& fieldKey, const AllowanceTexts& texts)
{
    QVBoxLayout* column = columnIn(this, 12);
    QVBoxLayout* heading = addColumn(column, 2);
    heading->addWidget(new ElidedLabel(texts.title, {.weight = Weight::medium}));
    heading->addWidget(noteLabel(texts.text));
    auto* field = new SettingField(state, allowance, Digits::withDecimals, {.label = texts.label, .suffix = u"мм"_s});
    addNarrowField(column, setElementKey(field, fieldKey));
    const auto refresh = [field, &state, allowance] { field->setHelp(allowanceHint(state.settings(), allowance)); };
    connect(&state, &ProfileSettingsState::changed, field, refresh);
    refresh();
}
