#pragma once

#include "installations/card/card_section.h"

class InstallationCardState;

// The works and materials of an installation, with what they cost.
class CardWorks : public CardSection {
    Q_OBJECT

public:
    explicit CardWorks(InstallationCardState& card);

private:
    void refresh();

    InstallationCardState& card_;
};
