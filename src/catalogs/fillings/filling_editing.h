#pragma once

#include "core/task.h"

#include <QJsonObject>

class ApiClient;
class QWidget;

// The catalog that a filling belongs to, as it was read last.
struct FillingContext {
    QString productionId;
    QList<QJsonObject> fillings, types, colors;
};

// Lets the member change a filling or, with an empty one, choose a type and make a new one, and tells when that is
// done. True: the catalog may have changed and wants to be read again.
Task<bool> saveFillingFromDialog(QWidget& screen, ApiClient& api, FillingContext context, QJsonObject filling);
