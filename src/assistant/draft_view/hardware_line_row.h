#pragma once

#include "assistant/contracts/workspace_read.h"
#include "ui/controls/card.h"

QString formatHardwareQuantity(double quantity); // "2", "0.125": at most three decimals

// One part of the hardware of a draft, with what it costs in purchase.
class HardwareLineRow : public Card {
    Q_OBJECT

public:
    // Without a price nothing is said about it: the member must not see any, or none belongs to the part.
    explicit HardwareLineRow(const AiWorkspaceHardwareBomLine& line,
        const std::optional<AiWorkspacePurchaseLine>& price = {}, QWidget* parent = nullptr);
};
