#pragma once

#include "catalogs/settings_dialog/profile_section.h"

class SwitchRow;

// What can still be made of this system: how sharp its corners may be and how its arches are bent.
class NonstandardSection : public ProfileSection {
    Q_OBJECT

public:
    explicit NonstandardSection(ProfileSettingsState& state);

protected:
    void refresh() override;

private:
    void addAngles();
    void addArches();
    SwitchRow* addSwitch(ProfileSetting setting, const QString& key);

    SwitchRow *archReinforcement_, *hardwareWarning_;
};
