#pragma once

#include "ui/dialogs/dialog.h"

// The same dialogs in other places of the window.

// A side sheet at the right edge, as high as the window and as wide as its dialog asks (420 or 460); or one that comes
// from below over the whole width.
template <typename Value>
QFuture<std::optional<Value>> showSheet(
    QWidget& opener, DialogOf<Value>* dialog, DialogShape side = DialogShape::rightSheet)
{
    return openDialog(opener, dialog, side);
}

// A centred dialog in a window that is at least that wide, else the narrow shape.
template <typename Value>
QFuture<std::optional<Value>> showAdaptive(
    QWidget& opener, DialogOf<Value>* dialog, DialogShape narrow = DialogShape::bottomSheet, int leastWidth = 720)
{
    return openDialog(opener, dialog, opener.window()->width() >= leastWidth ? DialogShape::centred : narrow);
}
