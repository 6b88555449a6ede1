#pragma once

#include "ui/controls/toggle_row.h"

// One of several that exclude each other: those in the same parent. The arrow keys go from one to the next.
class RadioRow : public ToggleRow {
    Q_OBJECT

public:
    explicit RadioRow(ToggleRowOptions options, QWidget* parent = nullptr);

private:
    void takeTabFocus();
};
