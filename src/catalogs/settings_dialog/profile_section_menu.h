#pragma once

#include "catalogs/settings/settings_problem.h"
#include "ui/pages/section_menu.h"

class ProfileSettingsState;

// The menu of the settings dialog: each section with what is chosen in it.
QList<SectionMenuEntry> profileSectionEntries(const ProfileSettingsState& state);
QString profileSectionKey(ProfileProductionSection section); // "strike-plates"
ProfileProductionSection profileSectionWithKey(const QString& key);

// The elements that a section lists; nothing for one that lists none.
std::optional<ProfileSystemElementRole> roleOfSection(ProfileProductionSection section);
