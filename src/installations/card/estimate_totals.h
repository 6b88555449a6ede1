#pragma once

#include "ui/controls/card.h"

class ElidedLabel;
class InstallationCardState;
class MoneyColumn;

// What the works and materials come to: as they stand on the card, and as the server has counted them.
class EstimateTotals : public Card {
    Q_OBJECT

public:
    EstimateTotals();

    void refresh(const InstallationCardState& card);

private:
    MoneyColumn *ownSale_, *ownCost_, *sale_, *cost_, *margin_;
    ElidedLabel* unpriced_;
};
