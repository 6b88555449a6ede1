#pragma once

#include "finance/prices/price_table.h"
#include "ui/dialogs/sending_dialog.h"

class NumberField;

struct PriceAnswer {
    std::optional<double> price; // nothing: it is taken away
};

// Asks for one purchase price. It stays open, with what was typed, until the price is written.
class PriceDialog : public SendingDialog<PriceAnswer> {
    Q_OBJECT

public:
    // Answers what went wrong; empty: written.
    using Send = std::function<Task<QString>(std::optional<double> price)>;

    PriceDialog(const PriceQuestion& question, Send send);

private:
    Task<bool> sendPrice(PriceAnswer answer);
    Task<> submitPrice(PriceAnswer answer);
    void submitTyped();

    const PriceQuestion question_;
    Send send_;
    QString failure_;
    NumberField* price_;
};
