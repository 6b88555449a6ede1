#pragma once

#include "catalogs/thresholds/office_door_threshold_state.h"
#include "ui/controls/card.h"

class Button;
class DetailLine;
class ElidedLabel;
class KeyedRows;
class TextField;
class ThresholdAddRuleMenu;
class ThresholdIssueList;
class ThresholdSystemHeader;

// The threshold node of one profile system with its rules. It is saved as a whole.
class ThresholdSystemCard : public Card {
    Q_OBJECT

public:
    ThresholdSystemCard(OfficeDoorThresholdState& state, const QString& profileSystemId);
    void refresh(const ThresholdSystem& system);

protected:
    void keyPressEvent(QKeyEvent* event) override;

private:
    void build();
    void connectParts();
    void refreshRules(const ThresholdSystem& system);

    OfficeDoorThresholdState& state_;
    const QString profileSystemId_;
    QWidget* form_; // all but the button that saves it
    ThresholdSystemHeader* header_;
    KeyedRows* rules_;
    Card* withoutRules_;
    ElidedLabel* withoutRulesText_;
    ThresholdAddRuleMenu* add_;
    TextField* notes_;
    ThresholdIssueList* issues_;
    DetailLine* unsaved_;
    Button* save_;
};
