#pragma once

class QWidget;
struct UiColors;

// Gives the title bar that the system draws around a window the colours of the theme, with light or dark buttons.
// Where the system has no such wish, nothing happens.
void applySystemBarStyle(QWidget& window, const UiColors& colors);
