#pragma once

#include "core/busy.h"
#include "orders/list/paged_orders_state.h"
#include "ui/dialogs/notices.h"

class SessionController;

// Cancelled and archived orders, and the ways out of the archive. Each asks first, tells how it went and loads the page
// anew.
class OrdersArchiveState : public PagedOrdersState {
    Q_OBJECT

public:
    OrdersArchiveState(
        ApiClient& api, const SessionController& session, Notices& notices, Dialogs& dialogs, QObject* parent = nullptr)
        : PagedOrdersState(api, parent), session_(session), notices_(notices), dialogs_(dialogs)
    {
    }

    bool mayDelete() const;
    bool isBusy(const QString& orderId) const { return busyIds_.contains(orderId); }

    Task<> restoreArchivedOrder(QJsonObject order); // to the main list, as it was
    Task<> reopenArchivedOrder(QJsonObject order); // a cancelled one goes back to work
    Task<> deleteArchivedOrder(QJsonObject order); // for good

protected:
    OrdersQuery query() const override { return {.isArchived = true}; }

private:
    Task<bool> sendReopening(QJsonObject order, QString reason);
    [[nodiscard]] BusyGuard markBusy(const QString& orderId);

    const SessionController& session_;
    Notices& notices_;
    Dialogs& dialogs_;
    BusyIds busyIds_;
};
