#pragma once

#include "catalogs/settings_dialog/elements_section.h"

// The mullions, each with what connects it, and how they are machined and mounted.
class MullionsSection : public ElementsSection {
    Q_OBJECT

public:
    explicit MullionsSection(ProfileSettingsState& state);

protected:
    ElementRow* makeRow(const QString& elementId) override;
    QWidget* placeOf(const SettingsProblem& problem) override;

private:
    void addMountingRule();
};
