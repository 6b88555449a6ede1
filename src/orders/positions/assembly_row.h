#pragma once

#include "orders/positions/positions_table_row.h"
#include "orders/prices/position_price.h"
#include "ui/controls/card.h"

#include <QJsonObject>

class ElidedLabel;
class IconButton;
class MenuButton;
class PositionPicture;
class PositionPriceDisplay;
class QVBoxLayout;
class ThumbnailConstructionCache;

// What the list shows of an assembled position.
struct ShownAssembly {
    QJsonObject group;
    int displayNumber = 0;
    QString quantity; // "2 шт", "разное"
    bool hasMixedQuantities = false;
    PositionPrice price;
    QSize picture; // of the drawing; a card chooses its own
    bool isExpanded = false;
    bool isReadOnly = false;

    bool operator==(const ShownAssembly&) const = default;
};

// An assembled position as a row of the table; its modules follow as rows of their own.
class AssemblyTableRow : public PositionsTableRow {
    Q_OBJECT

public:
    explicit AssemblyTableRow(ThumbnailConstructionCache& constructions, QWidget* parent = nullptr);

    void show(const ShownAssembly& assembly);
    using QWidget::show;

    IconButton* chevron() const { return chevron_; }
    IconButton* openButton() const { return open_; }
    PositionPriceDisplay* price() const { return price_; }

private:
    ThumbnailConstructionCache& constructions_;
    std::optional<ShownAssembly> shown_;
    IconButton *chevron_, *open_;
    ElidedLabel *number_, *sizes_, *parts_, *quantity_;
    PositionPicture* picture_;
    PositionPriceDisplay* price_;
};

// The same as a card, for narrow windows. It lists its modules and connectors itself.
class AssemblyCard : public Card {
    Q_OBJECT

public:
    explicit AssemblyCard(ThumbnailConstructionCache& constructions, QWidget* parent = nullptr);

    void show(const ShownAssembly& assembly);
    using QWidget::show;

    IconButton* chevron() const { return chevron_; }
    MenuButton* menuButton() const { return menu_; }
    PositionPriceDisplay* price() const { return price_; }

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    void showPicture();

    ThumbnailConstructionCache& constructions_;
    std::optional<ShownAssembly> shown_;
    IconButton* chevron_;
    MenuButton* menu_;
    ElidedLabel *title_, *summary_, *contents_;
    PositionPicture* picture_;
    PositionPriceDisplay* price_;
};
