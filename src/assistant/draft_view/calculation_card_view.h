#pragma once

#include "assistant/contracts/calculation_card.h"
#include "ui/controls/card.h"

class Button;

// The preliminary price of a draft, or what stands in its way.
class CalculationCardView : public Card {
    Q_OBJECT

public:
    explicit CalculationCardView(const AiProductCalculationCard& card, QWidget* parent = nullptr);

    // "Создать заказ", below a price that is ready. Without this there is no button.
    void offerOrder(bool isOffered, bool isLocked = false);

signals:
    void orderWanted();

private:
    bool isReady_;
    Button* order_;
};
