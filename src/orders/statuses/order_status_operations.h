#pragma once

#include "core/busy.h"
#include "core/newest_load.h"
#include "core/task.h"
#include "order_data/lost_write.h"
#include "order_data/order_status.h"
#include "orders/cards/order_row_menu.h"
#include "ui/dialogs/toast.h"

#include <QWidget>

class ApiClient;
class Navigation;

// What the row menu of an order does on its way through the stages: asks, writes, tells, and
// has the list read again. It belongs to the screen and ends with it.
class OrderStatusOperations : public QObject {
    Q_OBJECT

public:
    OrderStatusOperations(QWidget& screen, ApiClient& api, Navigation& navigation);

    void setCatalog(const OrderStatusCatalog& catalog) { catalog_ = catalog; }
    // `order` as the list shows it. Editing is not done here.
    void run(OrderRowAction action, const QJsonObject& order);
    bool isBusy(const QString& orderId) const { return busyIds_.contains(orderId); } // the server is at work on it

signals:
    void busyChanged();
    void orderChanged(); // on the server, or so it seems: the list is out of date

private:
    Task<> changeOrderStatusFlow(QJsonObject order);
    Task<bool> confirmBlocked(
        QJsonObject order, Task<QList<QJsonObject>> blocked); // else he goes back to its positions
    Task<bool> applyOrderStatus(QJsonObject order, QString status, std::optional<QString> reason);
    Task<> chooseReadyScenario(QJsonObject order);
    Task<> cancelOrder(QJsonObject order);
    Task<> reopenCancelledOrder(QJsonObject order);
    Task<bool> sendReopening(QJsonObject order, QString reason);
    Task<> releaseOrder(QJsonObject order);
    Task<bool> sendRelease(QJsonObject order, QString note);
    Task<> revokeOrderRelease(QJsonObject order);
    Task<bool> sendRevocation(QJsonObject order, QString reason);
    Task<> setOrderSubstatus(QJsonObject order);
    Task<> scheduleOrderInstallation(QJsonObject order);
    void openOrderInstallation(const QJsonObject& order);

    // Waits for one write and has the list read again. Nothing: it was refused, and the member has read the server's
    // message, or `failureText`. It is sent and looked for although the list has gone: `write` must not need it.
    Task<std::optional<QJsonObject>> write(QJsonObject order, OrderWrite write, QString failureText);
    Task<std::optional<QJsonObject>> change(
        const QJsonObject& order, const QString& key, const QJsonValue& value, const QString& failureText);
    [[nodiscard]] BusyGuard markBusy(const QString& orderId);
    void tell(const QJsonObject& order, const QString& message,
        const TopToastOptions& options = {.type = TopToastType::success}) const;

    QWidget& screen_;
    ApiClient& api_;
    Navigation& navigation_;
    OrderStatusCatalog catalog_;
    BusyIds busyIds_;
    NewestLoad press_; // on a slow server only the last one opens the question
};
