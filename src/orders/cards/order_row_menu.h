#pragma once

#include "api/session_state.h"
#include "order_data/order_status.h"
#include "ui/controls/menu.h"

// What can be done with an order of the list without opening it.
enum class OrderRowAction {
    scheduleInstallation,
    openInstallation,
    release, // hand it over to the client
    chooseReadyScenario,
    chooseSubstatus,
    revokeRelease,
    edit,
    changeStatus,
    reopen,
    cancel,
    none // says only that the order can be read, not changed
};

QList<MenuEntry<OrderRowAction>> orderRowMenuOf(
    const QJsonObject& order, const OrderStatusCatalog& catalog, const SessionState& session);
