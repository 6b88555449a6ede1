#pragma once

#include "core/task.h"

#include <QJsonObject>
#include <QWidget>

QStringList blockedPositionsOf(const QJsonObject& order); // "Позиция 3: ..." with the server's reason

// Before an order goes on to its client or to production: names the positions that cannot be made as they are. True:
// there are none, or the member goes on all the same. `deed` is what the button says.
Task<bool> confirmBlockedPositions(QWidget& screen, QJsonObject order, QString deed);
