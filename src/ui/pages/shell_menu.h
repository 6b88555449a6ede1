#pragma once

#include "ui/controls/icon_button.h"

// The frame of the sections. In a narrow window its rail is a drawer that the pages open.
class ShellMenuScope {
public:
    virtual ~ShellMenuScope() = default;
    virtual bool hasDrawer() const = 0; // the window is narrow now
    virtual void openDrawer() = 0;
};

// The "menu" button that every section page puts first in its bar. It shows only where there is a drawer to open.
//
//     bar->setLeading(buildShellMenuButton());
IconButton* buildShellMenuButton();
