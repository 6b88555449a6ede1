#include "assistant/order_actions/eligible_orders.h"

#include <algorithm>

using namespace Qt::StringLiterals;

static constexpr int pageSize = 20;

EligibleOrders::EligibleOrders(ApiClient& api, QString productionId) : api_(api), productionId_(std::move(productionId))
{
}

Task<> EligibleOrders::search(QString text)
{
    searched_ = text;
    orders_.clear();
    nextOffset_ = total_ = 0;
    co_await loadPage(u"Не удалось загрузить доступные заказы."_s);
}

Task<> EligibleOrders::loadMore()
{
    if (!load_.isRunning() && hasMore())
        co_await loadPage(u"Не удалось загрузить следующую страницу."_s);
}

Task<> EligibleOrders::loadPage(QString whatFailed)
{
    const int load = load_.begin();
    touch();
    std::optional<AiEligibleOrdersPage> page;
    try {
        page = co_await fetchPage();
    } catch (const std::exception&) { // told below, unless something else is searched for by now
    }
    if (!load_.end(load, page ? QString() : whatFailed))
        co_return;
    if (page)
        append(*page);
    touch();
}

Task<AiEligibleOrdersPage> EligibleOrders::fetchPage()
{
    const int offset = nextOffset_;
    const AiEligibleOrdersPage page = co_await fetchEligibleOrders(api_, productionId_, searched_, offset, pageSize);
    if (page.skip != offset
        || !std::ranges::all_of(page.items, [this](const auto& order) { return order.productionId == productionId_; }))
        throw FormatError(u"These are other orders than those asked for"_s);
    co_return page;
}

void EligibleOrders::append(const AiEligibleOrdersPage& page)
{
    for (const AiEligibleOrder& order : page.items) // a new one meanwhile moves the pages: some come twice
        if (std::ranges::find(orders_, order.orderId, &AiEligibleOrder::orderId) == orders_.end())
            orders_.append(order);
    total_ = page.total;
    nextOffset_ = page.items.isEmpty() ? total_ : page.skip + int(page.items.size());
}
