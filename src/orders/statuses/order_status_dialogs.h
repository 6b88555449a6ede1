#pragma once

#include "core/task.h"
#include "order_data/order_status.h"

#include <QWidget>

#include <functional>

// The questions on an order's way through its stages. Each ends with the screen that asks; closed in any other way than
// by its buttons it answers nothing.

enum class ReadyOrderScenario { installation, pickup };

struct StatusChange {
    QString orderNumber;
    QString currentStatus;
    OrderStatusTransition transition;
    QString installation = {}; // that is planned: its day
};

Task<std::optional<OrderStatusTransition>> showOrderStatusMenu(QWidget& screen, QString orderNumber,
    QString currentStatus, QList<OrderStatusTransition> transitions, OrderStatusCatalog catalog);
// These stay with what was typed until `send` has answered true.
using SendText = std::function<Task<bool>(QString)>;
Task<> showStatusChangeReasonDialog(QWidget& screen, StatusChange change, OrderStatusCatalog catalog, SendText send);
Task<> showReleaseNoteDialog(QWidget& screen, QString orderNumber, SendText send); // the only one that may be empty
Task<> showRevokeReleaseDialog(QWidget& screen, QString orderNumber, SendText send);
Task<> showReopenOrderDialog(QWidget& screen, QString orderNumber, SendText send);

// The id of the chosen one, or an empty text for none.
Task<std::optional<QString>> showOrderSubstatusPicker(
    QWidget& screen, QString orderNumber, QList<OrderSubstatus> substatuses, QString currentId);
Task<std::optional<ReadyOrderScenario>> showReadyScenarioDialog(QWidget& screen, QString orderNumber);
Task<bool> showCancelOrderConfirm(QWidget& screen, QString orderNumber, QString installation);

// What choosing a transition does, in words: "Передать заказ в производство".
QString transitionActionLabel(const OrderStatusTransition& transition, const OrderStatusCatalog& catalog);
