#pragma once

#include "ui/theme/colors.h"

// For a dialog as large as a page. Where a theme leaves pages or second texts without a colour of their own, they get
// one here, so that surfaces and texts can be told apart.
UiColors profileProductionColorScheme(UiColors colors);
