#include "ui/platform/system_bar.h"

void applySystemBarStyle(QWidget& /*window*/, const UiColors& /*colors*/) { } // the window manager's own affair
