#pragma once

#include "orders/prices/position_price.h"

#include <QJsonObject>
#include <QSize>

class ElidedLabel;
class MenuButton;
class OfferLineChangeMarker;
class PositionPicture;
class PositionPriceDisplay;
class PositionStatusLabel;
class QuantityStepper;
class ThumbnailConstructionCache;
enum class StepperLook;

// What the list shows of a single position, or of a module of an assembled one.
struct ShownPosition {
    QJsonObject item;
    QString number; // its place in the list; of a module, one that its assembled position does not have
    QString label; // "Кухня"
    PositionPrice price;
    QJsonObject offerChange; // what changed since the commercial offer
    QSize picture; // of the drawing
    bool isReadOnly = false;

    bool operator==(const ShownPosition&) const = default;
};

// The controls that show a position. Its card and its row of the table place them.
class PositionParts {
public:
    PositionParts(StepperLook look, ThumbnailConstructionCache& constructions);

    bool show(const ShownPosition& position); // false: nothing has changed
    void nameRow(QWidget& row, const QString& position) const; // for who only hears it: what one looks for in it

    PositionStatusLabel* type;
    ElidedLabel *number, *label, *sizes, *construction, *notes, *summaryTitle, *summary;
    OfferLineChangeMarker* marker;
    PositionPicture* picture;
    QuantityStepper* quantity;
    PositionPriceDisplay* price;
    MenuButton* menu;

private:
    void showItem(const QJsonObject& item);

    ThumbnailConstructionCache& constructions_;
    std::optional<ShownPosition> shown_;
};
