#pragma once

#include "catalogs/thresholds/office_door_threshold_state.h"
#include "catalogs/thresholds/threshold_rule_facts.h"
#include "ui/controls/card.h"

class DropdownField;
class ElidedLabel;
class NumberField;
class StatusChip;
class TextField;
class ThresholdConnectorList;
class ThresholdIssueList;
class ThresholdNodeDetails;

// The rule of one frame profile: which threshold, and by how much posts and threshold are cut.
class ThresholdRuleCard : public Card {
    Q_OBJECT

public:
    ThresholdRuleCard(OfficeDoorThresholdState& state, const QString& profileSystemId, const QString& frameElementId);
    void refresh(const ThresholdSystem& system, qsizetype place); // of the rule in its system

private:
    QWidget* buildHeader();
    QWidget* buildLengths();
    void connectFields();
    void refreshHeader(const ThresholdRuleFacts& facts, bool isChanged);
    void refreshFields(const ThresholdRule& rule, const ThresholdRuleFacts& facts, bool isNodeEnabled);
    bool isIn(const ThresholdSettings& settings) const;
    void edit(const std::function<void(ThresholdRule&)>& change);
    void removeThresholdRule();
    QString keyOf(const QString& part) const;

    OfficeDoorThresholdState& state_;
    const QString profileSystemId_, frameElementId_;
    qsizetype place_ = 0;
    ThresholdLengthTexts sideTexts_, lengthTexts_;

    ElidedLabel *title_, *frameName_;
    StatusChip *readiness_, *price_;
    DropdownField* variant_;
    ThresholdNodeDetails* details_;
    NumberField *side_, *length_;
    TextField* notes_;
    ThresholdConnectorList* connectors_;
    ThresholdIssueList* issues_;
};
