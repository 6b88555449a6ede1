/*
 * Builds a short dialog of three rows, each closing it with its own section as the answer; nothing
 * is loaded or saved here.
 */
#include "installations/settings/installation_settings_menu.h"

#include "core/text.h"
#include "ui/lists/list_row.h"

#include <QVBoxLayout>

using namespace Qt::StringLiterals;

InstallationSettingsMenu::InstallationSettingsMenu(int installerCount, QDate chosenDay)
    : DialogOf({.title = u"Настройки монтажа"_s, .width = 460, .gap = 4})
{
    const auto add = [this](InstallationSettingsSection section, const QString& title, const QString& icon,
                         const QString& value = {}) {
        auto* row = new ListRow({.title = title, .icon = icon, .value = value, .hasChevron = true});
        // The section is captured by value, because a click comes long after add has returned and
        // its arguments are gone.
        connect(row, &ListRow::clicked, this, [this, section] { closeWith(section); });
        body()->addWidget(row);
    };
    using enum InstallationSettingsSection;
    add(installers, u"Монтажники"_s, u"engineering"_s, QString::number(installerCount));
    add(planning, u"Планирование"_s, u"calendar_month"_s, russianMonthName(chosenDay, false));
    add(workTypes, u"Виды работ"_s, u"handyman"_s);
}
