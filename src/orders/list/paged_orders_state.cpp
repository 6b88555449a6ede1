#include "orders/list/paged_orders_state.h"

#include "order_data/order_record.h"
#include "order_data/order_requests.h"
#include "order_data/order_status.h"

#include <algorithm>

using namespace Qt::StringLiterals;

QJsonObject PagedOrdersState::orderWithId(const QString& id) const
{
    const auto found = std::ranges::find(page_.items, id, &orderIdOf);
    return found == page_.items.end() ? QJsonObject() : *found;
}

bool PagedOrdersState::isOutdated(const QJsonObject& order) const
{
    return readRevision(order) < api_.revisions().of(orderIdOf(order));
}

Task<QJsonObject> PagedOrdersState::currentOrder(QString id)
{
    if (isOutdated(orderWithId(id)))
        co_await readRow(id); // when that fails the action itself will tell what is wrong
    co_return orderWithId(id);
}

Task<> PagedOrdersState::followOrder(QString id)
{
    co_await api_.finishChanges(id);
    if (api_.isChanging(id)) // on a slow server
        api_.afterWrites(this, [this, id] { followOrder(id); });
    if (!co_await readRow(id))
        co_await loadOrdersListPage();
}

Task<bool> PagedOrdersState::readRow(QString id)
{
    QJsonObject order;
    try {
        order = co_await fetchOrder(api_, id);
    } catch (const std::exception& failure) {
        co_return !isRefusedByServer(failure) && !isOutdated(orderWithId(id));
    }
    const auto row = std::ranges::find(page_.items, id, &orderIdOf);
    if (row != page_.items.end()) {
        countInOtherStage(orderStatusOf(*row), orderStatusOf(order));
        *row = order; // whole: what it no longer has goes as well
    }
    touch();
    const bool isAway = isArchivedOrder(order) || orderStageOf(order) == OrderStage::cancelled;
    co_return isAway == query().isArchived;
}

// The server names only the stages that have orders.
void PagedOrdersState::countInOtherStage(const QString& before, const QString& now)
{
    const auto count = page_.statusCounts.find(before);
    if (count == page_.statusCounts.end() || *count == 0)
        return;
    --*count;
    ++page_.statusCounts[now];
}

Task<> PagedOrdersState::loadOrdersListPage(bool resetSkip)
{
    if (resetSkip)
        skip_ = 0;
    return load(Failure::isShown);
}

Task<> PagedOrdersState::readAgain()
{
    return load(errorText().isEmpty() ? Failure::isSilent : Failure::isShown);
}

Task<> PagedOrdersState::load(Failure failure)
{
    const int load = load_.begin();
    touch();
    OrdersQuery wanted = query();
    wanted.search = searchText_;
    wanted.skip = skip_;
    std::optional<OrdersPage> loaded;
    QString error;
    try {
        loaded = co_await fetchOrdersPage(api_, wanted);
    } catch (const std::exception& refusal) {
        const bool hasAnswered = dynamic_cast<const ApiException*>(&refusal);
        error = hasAnswered ? messageOf(refusal, u"Не удалось загрузить заказы"_s) : u"Ошибка подключения"_s;
    }
    const bool isSilent = failure == Failure::isSilent && shownQuery_ == wanted; // else the orders are no answer
    if (!load_.end(load, isSilent ? QString() : error))
        co_return;
    touch();
    if (!loaded)
        co_return;
    if (loaded->items.isEmpty() && loaded->total > 0 && loaded->skip >= loaded->total) {
        skip_ = lastOrdersPageStart(loaded->total); // the last order of the last page has gone
        co_return co_await this->load(failure);
    }
    page_ = *loaded;
    skip_ = wanted.skip = page_.skip;
    shownQuery_ = wanted;
}

void PagedOrdersState::searchEdited(const QString& text)
{
    load_.begin(); // the search follows
    searchText_ = text;
    touch();
}

void PagedOrdersState::searchOrders(const QString& text)
{
    searchText_ = text;
    loadOrdersListPage(true);
}

void PagedOrdersState::goToOrdersPage(int skip)
{
    const int wanted = std::clamp(skip, 0, lastOrdersPageStart(page_.total));
    if (std::exchange(skip_, wanted) != wanted)
        loadOrdersListPage();
}
