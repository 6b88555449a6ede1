#pragma once

#include "glazing_bars/editor/bar_view.h"
#include "ui/dialogs/dialog.h"

// "Настройка вида": what the editor shows and what its measure tool snaps to. Answers the view with these switches.
class BarViewDialog : public DialogOf<BarView> {
public:
    explicit BarViewDialog(const BarView& view);
};
