#pragma once

#include "core/json.h"

// An order for which a new installation can be made.
struct OrderAwaitingInstallation {
    QString id = {};
    QString productionId = {};
    QString orderNumber = QStringLiteral("Без номера");
    QString status = {};
    std::optional<bool> isInstallationRequired = {}; // nothing: not decided yet
    QString installationStatus = {}; // empty: none was planned
    QString clientName = QStringLiteral("Клиент не указан");
    QString clientPhone = {};
    QString address = QStringLiteral("Адрес не указан");
};
OrderAwaitingInstallation parseOrderAwaitingInstallation(const QJsonObject& order);
bool isAwaitingInstallation(const OrderAwaitingInstallation& order); // a cancelled one can be planned anew
