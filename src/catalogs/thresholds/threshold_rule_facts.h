#pragma once

#include "catalogs/thresholds/threshold_settings.h"

// What one rule means, worked out from the server's record of the system and from what was typed since.
struct ThresholdRuleFacts {
    QList<QJsonObject> variants; // of the rule's frame
    QJsonObject selected; // empty: none of them is chosen
    QJsonObject described; // names the frame
    QJsonObject saved; // the server's rule of this frame; empty: there is none yet
    // What counts while nothing is typed.
    std::optional<double> sideReferenceMm, deductionReferenceMm;
};
ThresholdRuleFacts thresholdRuleFacts(const QJsonObject& entry, const ThresholdRule& rule);

QString thresholdVariantProblem(const ThresholdRuleFacts& facts, const ThresholdRule& rule, bool isNodeEnabled);

// A field of the two lengths, with everything that stands in and under it.
struct ThresholdLengthTexts {
    QString explanation; // what the length does to a door
    QString hint; // while nothing is typed
    QString problem;
};
ThresholdLengthTexts sideReductionTexts(const ThresholdRuleFacts& facts, const ThresholdRule& rule);
ThresholdLengthTexts thresholdLengthTexts(const ThresholdRuleFacts& facts, const ThresholdRule& rule);

// How the server's prices and states may be shown.
struct ThresholdPricing {
    bool isPriced = false; // the production prices this node
    bool isChanged = false; // since the server worked the prices out
};
struct ThresholdFact {
    QString label;
    QString value; // empty: it has no place here
};
QList<ThresholdFact> thresholdNodeFacts(const ThresholdRuleFacts& facts, ThresholdPricing pricing);
// 999 roubles stand for a price that nobody has entered yet.
bool hasThresholdTestPrice(const ThresholdRuleFacts& facts, ThresholdPricing pricing);
