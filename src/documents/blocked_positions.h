#pragma once

#include "api/api_client.h"

#include <QWidget>

// Positions that cannot be made as they are. Before an order goes on to its client or to production they are named.

QList<QJsonObject> blockedPositionsOf(QList<QJsonObject> items);
// Those of an order of which only the row in a list is known. Most have none: the server counts first, and the whole
// order is read for their names alone. None, too, when it can't be asked.
Task<QList<QJsonObject>> fetchBlockedPositions(ApiClient& api, QString orderId);

// True: there are none, or the member goes on all the same. `deed` is what the button says; the order is named where
// the page doesn't.
Task<bool> confirmBlockedPositions(QWidget& screen, QList<QJsonObject> items, QString deed, QString orderNumber = {});
