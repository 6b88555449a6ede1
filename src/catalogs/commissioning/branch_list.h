#pragma once

#include "catalogs/commissioning/branch_status.h"

#include <QWidget>

class ElidedLabel;
class KeyedRows;

// How far the production has come with each of a maker's branches.
class BranchList : public QWidget {
    Q_OBJECT

public:
    explicit BranchList(QWidget* parent = nullptr);

    void refresh(const QString& heading, const QList<HardwareBranchStatus>& branches);

private:
    ElidedLabel* heading_;
    KeyedRows* rows_;
};
