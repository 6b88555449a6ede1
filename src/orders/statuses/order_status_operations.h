#pragma once

#include "core/busy.h"
#include "core/newest_load.h"
#include "core/task.h"
#include "order_data/order_status.h"
#include "orders/cards/order_row_menu.h"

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
    Task<bool> mayBeMade(QString orderId, OrderStatusTransition transition); // else he goes back to its positions
    Task<bool> applyOrderStatus(QJsonObject order, QString status, std::optional<QString> reason);
    Task<> chooseReadyScenario(QJsonObject order);
    Task<> cancelOrder(QJsonObject order);
    Task<> reopenCancelledOrder(QJsonObject order);
    Task<> releaseOrder(QJsonObject order);
    Task<> revokeOrderRelease(QJsonObject order);
    Task<> setOrderSubstatus(QJsonObject order);
    Task<> scheduleOrderInstallation(QJsonObject order);
    void openOrderInstallation(const QJsonObject& order);

    struct Write {
        Task<QJsonObject> request;
        std::function<bool(const QJsonObject& order)> isThere; // tells whether it has arrived when the answer is lost
        QString failureText;
    };
    // Waits for one write and has the list read again. Nothing: it was refused, and the member has read the server's
    // message, or `failureText`.
    Task<std::optional<QJsonObject>> write(QString orderId, Write write);
    // The same for one that ends with a word, made from the server's answer.
    Task<bool> finish(QString orderId, Write write, std::function<QString(const QJsonObject&)> doneText);
    [[nodiscard]] BusyGuard markBusy(const QString& orderId);
    void tell(const QString& message) const;
    void tellFailure(const QString& message) const;

    QWidget& screen_;
    ApiClient& api_;
    Navigation& navigation_;
    OrderStatusCatalog catalog_;
    BusyIds busyIds_;
    NewestLoad press_; // on a slow server only the last one opens the question
};
