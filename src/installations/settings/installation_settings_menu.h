#pragma once

#include "ui/dialogs/dialog.h"

#include <QDate>

enum class InstallationSettingsSection { installers, planning, workTypes };

// Says which settings of installations the member wants to see; whoever opened it opens them.
class InstallationSettingsMenu : public DialogOf<InstallationSettingsSection> {
    Q_OBJECT

public:
    InstallationSettingsMenu(int installerCount, QDate chosenDay);
};
