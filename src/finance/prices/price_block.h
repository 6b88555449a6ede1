#pragma once

#include "finance/prices/price_table.h"

#include <QWidget>

class ElidedLabel;
class IconButton;
class LabeledValue;
class StatusChip;

// A row of a price list where a table has no room: what its columns hold, below each other.
class PriceBlock : public QWidget {
    Q_OBJECT

public:
    explicit PriceBlock(const PriceTable& table);

    void refresh(const PriceRow& row, const TableButton& button);

signals:
    void pressed(); // its price is to be changed

private:
    const PriceTable& table_;
    ElidedLabel *name_, *note_;
    IconButton* edit_;
    QList<LabeledValue*> values_; // of the columns after the first one
    StatusChip* chip_;
};
