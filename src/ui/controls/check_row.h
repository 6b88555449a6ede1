#pragma once

#include "ui/controls/toggle_row.h"

// A check box with its text after it.
class CheckRow : public ToggleRow {
    Q_OBJECT

public:
    explicit CheckRow(ToggleRowOptions options, QWidget* parent = nullptr);

    void setPartly(bool isPartly); // some of what the row stands for; a press then chooses all of it
};
