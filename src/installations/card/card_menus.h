#pragma once

#include "documents/screen_outlet.h"

#include <QWidget>

class IconButton;
class InstallationCardState;

// What can be done with a saved installation as a whole, in the title bar of its card.
class CardMenus : public QWidget {
    Q_OBJECT

public:
    CardMenus(InstallationCardState& card, QWidget* parent);

private:
    void refresh();
    Task<> openInstallationActions();
    Task<> openAssignmentPdfMenu();

    InstallationCardState& card_;
    ScreenOutlet outlet_{*this};
    IconButton *pdf_, *actions_;
};
