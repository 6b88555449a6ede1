#pragma once

#include "core/json.h"

// The words for what the supplier's catalog tells about a threshold.

QString thresholdFrameLabel(const QJsonObject& variant); // "F-70 · Рама 70 мм"
QString thresholdConnectionMethodLabel(const QJsonObject& variant);
QString thresholdVariantStatusLabel(const QJsonObject& variant);
bool isThresholdVariantConfirmed(const QJsonObject& variant);
QString thresholdVariantLabel(const QJsonObject& variant); // in the list to choose from
QString thresholdSourceText(const QJsonObject& variant); // document, revision, page; empty: not known

QString thresholdComponentStatusLabel(const QJsonObject& component);
QString thresholdComponentLabel(const QJsonObject& component);

// Why something is not ready; each reason once.
QStringList thresholdIssueTexts(const QList<QJsonObject>& issues);
// Those of the whole node: those of a frame stand with its rule.
QList<QJsonObject> thresholdNodeIssues(const QJsonObject& entry);
QList<QJsonObject> thresholdRuleIssues(const QJsonObject& savedRule);
