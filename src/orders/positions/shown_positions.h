#pragma once

#include "drawing/positions/position_thumbnail.h"
#include "orders/positions/assembly_row.h"
#include "orders/positions/position_entries.h"
#include "orders/positions/position_parts.h"

#include <QJsonArray>

class OrderPageState;

// What the open order's list of positions shows, read from the page's state.
class ShownPositions {
public:
    explicit ShownPositions(const OrderPageState& state) : state_(state) { }

    void read(); // after every change of the state
    const QList<PositionListEntry>& entries() const { return entries_; }

    ShownPosition position(const PositionListEntry& entry, QSize picture) const;
    ShownPosition module(const PositionListEntry& assembly, const QJsonObject& module, QSize picture) const;
    ShownAssembly assembly(const PositionListEntry& entry, QSize picture) const;

    ThumbnailConstructionCache& constructions() { return constructions_; }

private:
    ShownPosition shown(const QJsonObject& item, QSize picture) const;
    PositionPrice priceOf(const QJsonObject& group) const;

    const OrderPageState& state_;
    ThumbnailConstructionCache constructions_;
    QJsonArray items_, groups_; // from which the entries were made
    QList<PositionListEntry> entries_;
    double priceFactor_ = 1;
    bool hasOffer_ = false;
    QHash<QString, QString> lineStates_; // against the commercial offer, by position
    QHash<QString, QJsonObject> changeDetails_;
};
