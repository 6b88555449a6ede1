#pragma once

#include <QWidget>

class InstallationCardState;

// What can be done with a saved installation as a whole, in the title bar of its card.
class CardMenus : public QWidget {
    Q_OBJECT

public:
    explicit CardMenus(InstallationCardState& card);

private:
    void refresh();

    InstallationCardState& card_;
};
