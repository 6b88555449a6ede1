#pragma once

#include "core/json.h"

#include <optional>

// Where the pages of an order stand, and what travels with a location so that the page has something to show at once.
// A page uses what came along only when it is about the order that the location names.

struct OrderRouteSeed {
    QString orderId;
    QJsonObject order; // the summary from the list
};

inline bool orderSeedMatches(const OrderRouteSeed& seed, const QString& orderId)
{
    return seed.orderId == orderId && textOf(seed.order, u"id") == orderId;
}

// What the page of an order hands back when a colleague has deleted the order meanwhile.
struct OrderHasGone { };

// For the position editor.
struct PositionEditorRouteSeed {
    QString orderId;
    QString itemId = {}; // empty: no single position
    QString assemblyGroupId = {}; // empty: no assembled position
    QJsonObject orderSummary = {}; // see orderSummaryForEditor
    std::optional<QJsonObject> item = {};
    std::optional<QJsonObject> assemblyGroup = {};
    int highestPositionNumber = 0; // for a new position
};

inline bool routeExtraMatches(const PositionEditorRouteSeed& seed, const QString& orderId, const QString& itemId = {},
    const QString& assemblyGroupId = {})
{
    return seed.orderId == orderId && seed.itemId == itemId && seed.assemblyGroupId == assemblyGroupId;
}

// What the position editor hands back after a save. It hands back `true` when it learned that the order changed, and
// nothing otherwise.
struct PositionEditorResult {
    std::optional<int> revision; // of the order, as the save left it
    QString positionId = {}; // what was saved, single or assembled
};

QJsonObject orderSummaryForEditor(const QJsonObject& order);

QString orderLocation(const QString& orderId);
QString orderItemLocation(const QString& orderId, const QString& itemId);
QString assemblyGroupLocation(const QString& orderId, const QString& groupId, std::optional<int> moduleIndex = {});
QString newPositionLocation(const QString& orderId);
