#pragma once

#include "installations/card/card_section.h"

class InstallationCardState;

// What is to be done at the object, and the list that the installer ticks off.
class CardAssignment : public CardSection {
    Q_OBJECT

public:
    explicit CardAssignment(InstallationCardState& card);

private:
    void refresh();

    InstallationCardState& card_;
};
