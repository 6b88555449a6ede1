#pragma once

#include "construction/construction.h"

#include <QHash>

// The construction that the small picture of an order position shows. It never fails: what cannot be read is drawn
// from the flat fields of older positions, and at worst as a plain window.
Construction orderItemThumbnailConfig(const QJsonObject& item);

// Remembers them for the positions of an order, so that a list of many positions that is built again and again reads
// each one once. A position that changed, as after a reload, is read again.
class PositionConstructions {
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
