#pragma once

#include "ui/lists/keyed_rows.h"

// Why a node or a rule is not ready, a line for each reason.
class ThresholdIssueList : public KeyedRows {
    Q_OBJECT

public:
    ThresholdIssueList() : KeyedRows({.gap = 0}) { }
    void showThresholdIssues(const QList<QJsonObject>& issues);
};
