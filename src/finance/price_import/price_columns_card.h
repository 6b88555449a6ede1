#pragma once

#include "price_lists/price_columns.h"
#include "ui/controls/card.h"

class Button;
class DropdownField;
class ElidedLabel;
class FinanceScreenState;
class NumberField;

// Which column of an uploaded price list holds what.
class PriceColumnsCard : public Card {
    Q_OBJECT

public:
    PriceColumnsCard(FinanceScreenState& state, PriceListKind kind);

    void refresh();

private:
    DropdownField* priceColumnDropdown(ColumnRole role);
    void addUnitFields(QLayout* fields);
    void showColumns();
    void showUnit();
    void showButton();

    FinanceScreenState& state_;
    const PriceListKind kind_;
    ElidedLabel* file_;
    QMap<ColumnRole, DropdownField*> columns_;
    DropdownField* unit_ = nullptr; // these two for profiles only
    NumberField* stickLength_ = nullptr;
    Button* check_;
};
