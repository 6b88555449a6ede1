#pragma once

#include <QKeySequence>

#include <functional>

class QWidget;

// A shortcut of a whole page: it works wherever the focus is, but not under a dialog or a menu, not while the page is
// out of sight, and not while somebody types in a field that wants the same keys for itself.
void addPageShortcut(
    QWidget* page, const QKeySequence& keys, std::function<void()> action, bool repeats = true); // while it is held
