#pragma once

#include "core/task.h"

#include <QJsonObject>
#include <QWidget>

// Chooses who answers for an order; answers the id. The present one carries a mark and cannot be chosen again.
Task<std::optional<QString>> showResponsibleManagerPicker(
    QWidget& screen, QList<QJsonObject> managers, QString currentId);
