/*
 * Shows one hardware system as an expandable box, with the short status in its headline and the
 * explanation and strike settings in its body. The constructor builds only the frame: status and
 * rows appear once refresh() is called with the system, and each later call brings them up to
 * date.
 */
#include "catalogs/settings_dialog/strike_hardware_box.h"

#include "catalogs/settings_dialog/strike_setting_row.h"
#include "catalogs/settings_dialog/strike_status.h"
#include "ui/display/detail_line.h"
#include "ui/element_key.h"
#include "ui/lists/keyed_rows.h"

#include <QVBoxLayout>

using namespace Qt::StringLiterals;

StrikeHardwareBox::StrikeHardwareBox(ProfileSettingsState& state, const ProfileStrikeHardwareSystem& system)
    : ExpandableBox(system.name()), state_(state),
      status_(setElementKey(new DetailLine({}), u"profile-strike-status-"_s + system.hardwareSystemId)),
      settings_(new KeyedRows({.gap = 25, .hasDividers = true}))
{
    setElementKey(this, u"profile-strike-hardware-"_s + system.hardwareSystemId);
    body()->addWidget(status_);
    body()->addWidget(settings_);
}

void StrikeHardwareBox::refresh(const ProfileStrikeHardwareSystem& system)
{
    // Worked out from the current choices, so the warning can go as soon as the last pending plate
    // is picked.
    const StrikeStatus status = strikeStatus(state_.settings(), system);
    const auto color = status.needsAttention ? &UiColors::attention : &UiColors::secondaryText;
    setIcon(status.needsAttention ? u"warning_amber"_s : u"settings_input_component"_s, color);
    setSubtitle(status.text);
    setSubtitleColor(color);
    status_->setText(status.explanation);
    status_->setIcon(status.icon);
    status_->setColor(color);
    // Rows are matched by the setting's key. The lambdas refer to `system`, so they may not
    // outlive this call.
    settings_->show(rowsOf(
        system.settings, &ProfileStrikeSetting::key,
        [&](const ProfileStrikeSetting& setting) { return new StrikeSettingRow(state_, system, setting); },
        [&](StrikeSettingRow* row, const ProfileStrikeSetting& setting) { row->refresh(system, setting); }));
    settings_->setVisible(!system.settings.isEmpty());
}
