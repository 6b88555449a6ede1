#pragma once

#include "orders/positions/position_parts.h"
#include "orders/positions/positions_table_row.h"
#include "ui/controls/card.h"

// A single position, or a module, as a row of the table. Pressing it anywhere opens the position.
class PositionTableRow : public PositionsTableRow {
    Q_OBJECT

public:
    explicit PositionTableRow(ThumbnailConstructionCache& constructions, QWidget* parent = nullptr);

    void show(const ShownPosition& position);
    using QWidget::show;
    const PositionParts& parts() const { return parts_; }

private:
    PositionParts parts_;
};

// The same as a card, for narrow windows.
class PositionCard : public Card {
    Q_OBJECT

public:
    explicit PositionCard(ThumbnailConstructionCache& constructions, QWidget* parent = nullptr);

    void show(const ShownPosition& position);
    using QWidget::show;
    const PositionParts& parts() const { return parts_; }

private:
    PositionParts parts_;
};
