#pragma once

#include "ui/theme/colors.h"

// The colours of the guides and of what needs attention. They were chosen for the corporate theme; every other one has
// stronger ones.
bool isDefaultLightTheme(const UiColors& colors);
QColor bottomGuideColor(const UiColors& colors);
QColor topGuideColor(const UiColors& colors);
QColor layoutWarningColour(const UiColors& colors);
// Of a line that crosses a window and what lies around it: in the dark theme, too, the window is light.
QColor colorOverWindow(const QColor& color, const UiColors& colors);

// The screen's own greys, on which the white drawings stand out; only in the corporate theme.
UiColors glazingBarLayoutPalette(const UiColors& colors);
