#pragma once

#include <QJsonObject>
#include <QList>

// One place in the list of an order's positions: a single position, or an assembled one.
struct PositionListEntry {
    QString id;
    QJsonObject item = {}; // empty for an assembled position
    QJsonObject group = {}; // empty for a single one
    int displayNumber = 0; // its own, as in the offer and every dialog; without one its place in the list, from 1

    bool isAssembly() const { return !group.isEmpty(); }
};

// In the order of the shown numbers. Positions that are modules of an assembled one stand in that one only.
QList<PositionListEntry> sortedPositionEntries(const QList<QJsonObject>& items, const QList<QJsonObject>& groups);
