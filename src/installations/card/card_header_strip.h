#pragma once

#include "ui/controls/card.h"

class InstallationCardState;
class LabeledValue;
class StatusChip;

// Whose installation the card shows, and how it stands.
class CardHeaderStrip : public Card {
    Q_OBJECT

public:
    explicit CardHeaderStrip(InstallationCardState& card);

private:
    void refresh();

    InstallationCardState& card_;
    LabeledValue *order_, *client_;
    StatusChip *status_, *conflicts_;
};
