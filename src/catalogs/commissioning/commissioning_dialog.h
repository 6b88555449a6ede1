#pragma once

#include "core/task.h"
#include "ui/services.h"

#include <QJsonObject>

class QWidget;

// Takes the hardware system of a production's entry into service. True when the server has something new of it: whoever
// opened it reads the entries and their statuses again.
Task<bool> showCommissioningDialog(QWidget& opener, Services services, QString productionId, QJsonObject entry);
