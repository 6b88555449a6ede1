#pragma once

#include "core/task.h"
#include "ui/controls/card.h"

class Button;
class ElidedLabel;
class FinanceScreenState;

// Asks the supplier that the list of door hardware is filtered by for the prices of what it shows.
class SupplierRequestBar : public Card {
    Q_OBJECT

public:
    explicit SupplierRequestBar(FinanceScreenState& state);

private:
    void refresh();
    Task<> requestSupplierPrices();

    FinanceScreenState& state_;
    ElidedLabel* found_;
    Button* request_;
};
