#pragma once

#include "catalogs/settings_dialog/profile_section.h"

class NoteBox;

// How long the profiles come, and how much air a glass unit gets.
class GeneralSection : public ProfileSection {
    Q_OBJECT

public:
    explicit GeneralSection(ProfileSettingsState& state);

protected:
    void refresh() override;

private:
    NoteBox* withoutRole_;
};
