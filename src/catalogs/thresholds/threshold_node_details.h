#pragma once

#include "catalogs/thresholds/threshold_rule_facts.h"

#include <QWidget>

class Button;
class Card;
class ElidedLabel;
class LabeledValue;
class StatusChip;

// What the supplier's catalog says about the chosen threshold.
class ThresholdNodeDetails : public QWidget {
    Q_OBJECT

public:
    ThresholdNodeDetails();
    void refresh(const ThresholdRuleFacts& facts, ThresholdPricing pricing);

private:
    void openCatalogSourceLink();

    ElidedLabel* missing_;
    Card* box_;
    QList<LabeledValue*> facts_;
    StatusChip *review_, *testPrice_;
    ElidedLabel* evidence_;
    Button* source_;
    QString sourceUrl_;
};
