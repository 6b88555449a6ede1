#pragma once

#include "catalogs/settings_dialog/elements_section.h"

// The frames, and what is added to each end of them and of the sashes for the weld.
class FramesSection : public ElementsSection {
    Q_OBJECT

public:
    explicit FramesSection(ProfileSettingsState& state);
};
