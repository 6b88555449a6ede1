#pragma once

#include "construction/construction.h"

#include <QHash>
#include <QSizeF>

// The construction that the small picture of an order position shows. It never fails: what cannot be read is drawn
// from the flat fields of older positions, and at worst as a plain window.
Construction orderItemThumbnailConfig(const QJsonObject& item);

// The outside of a position or an assembled position in mm, for the proportions of its picture.
QSizeF itemSizeOrDefault(const QJsonObject& item);

// Remembers the constructions for the positions of an order, so that a list of many positions that is built again and
// again reads each one once. A position that changed, as after a reload, is read again.
class ThumbnailConstructionCache {
public:
    Construction of(const QJsonObject& item);
    void clear() { read_.clear(); }

private:
    struct Read {
        QJsonObject item;
        Construction construction;
    };
    QHash<QString, Read> read_; // by the id of the position
};
