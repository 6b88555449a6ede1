#include "orders/list/orders_list_state.h"

#include "api/session_controller.h"
#include "order_data/order_status_requests.h"
#include "orders/orders_rights.h"

#include <algorithm>

using namespace Qt::StringLiterals;

void OrdersListState::reloadOrdersScreen()
{
    loadOrderStatusCatalog();
    readAgain();
}

Task<> OrdersListState::loadOrderStatusCatalog()
{
    try {
        catalog_ = co_await fetchOrderStatusCatalog(api());
    } catch (const std::exception&) {
        co_return; // the stages that are known serve as well
    }
    const auto& stages = catalog_.systemStatuses;
    const bool isKnown = std::ranges::find(stages, statusFilter_, &OrderSystemStatus::statusCode) != stages.end();
    if (!statusFilter_.isEmpty() && !isKnown)
        selectOrdersStatusFilter({});
    touch();
}

QList<OrderSystemStatus> OrdersListState::statusFilterChoices() const
{
    QList<OrderSystemStatus> choices = catalog_.systemStatuses;
    choices.removeIf([](const OrderSystemStatus& one) { return one.statusCode == codeOf(OrderStage::cancelled); });
    return choices;
}

int OrdersListState::allOrdersCount() const
{
    if (!shownQuery())
        return -1;
    qint64 count = 0; // a server may name any number
    for (auto status = page().statusCounts.begin(); status != page().statusCounts.end(); ++status)
        if (status.key() != codeOf(OrderStage::cancelled))
            count += *status;
    return int(std::min<qint64>(count, INT_MAX));
}

void OrdersListState::selectOrdersStatusFilter(const QString& status)
{
    if (std::exchange(statusFilter_, status) != status)
        loadOrdersListPage(true);
}

void OrdersListState::selectOrdersScope(bool isMineOnly)
{
    if (std::exchange(isMineOnly_, isMineOnly) != isMineOnly)
        loadOrdersListPage(true);
}

Task<> OrdersListState::showNewOrder()
{
    statusFilter_.clear();
    searchEdited({});
    return loadOrdersListPage(true);
}

OrdersQuery OrdersListState::query() const
{
    return {.status = statusFilter_, .isMineOnly = isMineOnly_ && showsOrdersScopeToggle(session_.state())};
}
