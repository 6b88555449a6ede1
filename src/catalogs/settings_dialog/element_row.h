#pragma once

#include "catalogs/settings/profile_settings_state.h"
#include "ui/controls/card.h"

class CheckRow;
class ElidedLabel;
class QVBoxLayout;
class StatusChip;
class SwitchRow;

// An element of the profile system: whether the production uses it, and whether it is the usual one of its kind.
class ElementRow : public Card {
    Q_OBJECT

public:
    ElementRow(ProfileSettingsState& state, const QString& elementId);

    virtual void refresh(const ProductionElement& element); // as the member has set it

protected:
    ProfileSettingsState& state() const { return state_; }
    QVBoxLayout* column() const { return column_; }

private:
    QWidget* buildTexts();
    QWidget* buildSwitches();

    ProfileSettingsState& state_;
    QString elementId_;
    QVBoxLayout* column_;
    ElidedLabel *name_, *article_;
    StatusChip* thicknesses_; // of the glass units that a bead holds
    StatusChip* leftOut_;
    CheckRow* isDefault_;
    SwitchRow* isEnabled_;
};
