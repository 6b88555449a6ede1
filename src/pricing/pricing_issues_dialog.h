#pragma once

#include "pricing/position_price_issues.h"
#include "ui/dialogs/dialog.h"

// Why a position has no price, or only a part of one, and what to do about it.
class PricingIssuesDialog : public DialogOf<bool> {
    Q_OBJECT

public:
    explicit PricingIssuesDialog(const PositionPriceIssues& issues);
};
