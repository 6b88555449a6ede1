#pragma once

#include "assistant/contracts/calculation_card.h"
#include "ui/display/status_chip.h"

QColor UiColors::*calculationStatusColor(AiProductCalculationStatus status);

class CalculationStatusChip : public StatusChip {
    Q_OBJECT

public:
    explicit CalculationStatusChip(AiProductCalculationStatus status, QWidget* parent = nullptr);
};
