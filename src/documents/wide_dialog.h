#pragma once

#include "ui/dialogs/dialog.h"

// The frame around a large form: at most 1120 × 900, and 24 from every edge of the window. The content has a head of
// its own, scrolls by itself and leaves the background to the dialog, whose corners are round.
template <typename Value> DialogOf<Value>* buildWideDialog(QWidget* content)
{
    auto* dialog = new DialogOf<Value>({.width = 1120, .isTall = true, .mostHeight = 900, .hasCross = false});
    dialog->setContent(content);
    return dialog;
}
