#pragma once

#include "catalogs/settings_dialog/profile_section.h"

// Which strike plates go with the profiles, for each hardware system that the production uses on windows.
class StrikePlatesSection : public ProfileSection {
    Q_OBJECT

public:
    explicit StrikePlatesSection(ProfileSettingsState& state);

protected:
    void refresh() override;
    QWidget* placeOf(const SettingsProblem& problem) override;
    void showLoad(LoadView& view) override;
    void repeatLoad() override;
};
