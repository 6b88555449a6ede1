#include "installations/card/order_picker_state.h"

#include "order_data/order_status.h"
#include "order_data/orders_page.h"

#include <algorithm>

using namespace Qt::StringLiterals;

Task<> OrderPickerState::loadOrdersAwaitingInstallation(bool reset)
{
    const int load = load_.begin();
    isFirstPage_ = reset;
    if (reset) {
        orders_.clear();
        nextOffset_ = 0;
        isSearchPending_ = hasMore_ = false;
    }
    touch();
    QString error;
    OrdersPage page;
    QList<OrderAwaitingInstallation> waiting;
    try {
        page = co_await fetchOrdersPage(
            api_, {.search = search_, .skip = nextOffset_, .status = codeOf(OrderStage::ready)});
        for (const QJsonObject& order : page.items)
            waiting.append(parseOrderAwaitingInstallation(order));
    } catch (const std::exception& failure) {
        error = wordsOfFailure(failure, u"Не удалось загрузить заказы"_s);
    }
    if (!load_.end(load, error))
        co_return;
    if (error.isEmpty()) {
        add(waiting);
        nextOffset_ = page.skip + int(page.items.size());
        hasMore_ = !page.items.isEmpty() && nextOffset_ < page.total;
    }
    touch();
}

// One that comes again, because the list has moved on between two pages, keeps its place.
void OrderPickerState::add(const QList<OrderAwaitingInstallation>& orders)
{
    for (const OrderAwaitingInstallation& order : orders) {
        if (order.id.isEmpty() || !isAwaitingInstallation(order))
            continue;
        const auto known = std::ranges::find(orders_, order.id, &OrderAwaitingInstallation::id);
        if (known == orders_.end())
            orders_.append(order);
        else
            *known = order;
    }
}

void OrderPickerState::onOrderSearchChanged()
{
    load_.outdate();
    isSearchPending_ = true;
    touch();
}

void OrderPickerState::searchOrders(const QString& text)
{
    search_ = text;
    loadOrdersAwaitingInstallation(true);
}
