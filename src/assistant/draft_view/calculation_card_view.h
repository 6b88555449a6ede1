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
    void addHead(AiProductCalculationStatus status);
    void addAmount(const std::optional<AiCalculationAmount>& amount);
    void addReasons(const AiProductCalculationCard& card);
    void addProvenance(const AiCalculationProvenance& provenance);

    bool isReady_;
    Button* order_;
};
