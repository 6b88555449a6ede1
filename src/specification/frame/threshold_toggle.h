#pragma once

#include "ui/controls/check_row.h"

// A framed check box: whether a door stands on an aluminium profile.
class AluminiumThresholdToggle : public CheckRow {
    Q_OBJECT

public:
    explicit AluminiumThresholdToggle(QWidget* parent = nullptr);

protected:
    void paintEvent(QPaintEvent* event) override;
};
