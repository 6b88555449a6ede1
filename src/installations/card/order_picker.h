#pragma once

#include "core/task.h"
#include "installations/records/order_awaiting_installation.h"

#include <optional>

class ApiClient;
class QWidget;

// Lets the member choose the order that a new installation is for. Nothing: he thought better of it.
Task<std::optional<OrderAwaitingInstallation>> showInstallationOrderPicker(
    QWidget& opener, ApiClient& api, QString currentOrderId);
