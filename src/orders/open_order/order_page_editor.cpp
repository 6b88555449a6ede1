#include "orders/open_order/order_page_state.h"

#include "order_data/order_comparison.h"
#include "order_data/order_item_requests.h"
#include "order_data/order_requests.h"

using namespace Qt::StringLiterals;

// Into the position editor and back. The page stays blocked until what was saved there is shown.

namespace {

Task<std::optional<QJsonObject>> orNothing(Task<QJsonObject> read)
{
    try {
        co_return co_await read;
    } catch (const std::exception&) {
        co_return std::nullopt;
    }
}

} // namespace

Task<> OrderPageState::openOrderItem(QString itemId)
{
    return openPosition(orderItemLocation(orderId_, itemId), {.itemId = itemId});
}

Task<> OrderPageState::openAssemblyModule(QString groupId, std::optional<int> moduleIndex)
{
    return openPosition(assemblyGroupLocation(orderId_, groupId, moduleIndex), {.groupId = groupId});
}

Task<> OrderPageState::addOrderPosition()
{
    return openPosition(newPositionLocation(orderId_), {});
}

Task<> OrderPageState::openPosition(QString location, OpenedPosition opened)
{
    OrderOperation operation = isOrderPageBlocked() ? nullptr : operationWith(tracker_.tryBeginExclusiveOperation());
    if (!operation || !co_await flushPendingQuantities())
        co_return;
    opened.order = orderAsWeKnowIt();
    const std::optional<std::any> returned = co_await navigation_.push(location, seedFor(opened));
    const auto* saved = returned ? std::any_cast<PositionEditorResult>(&*returned) : nullptr;
    const bool* saysChanged = returned ? std::any_cast<bool>(&*returned) : nullptr;
    const bool needsReload = !saved && ((saysChanged && *saysChanged) || co_await editorReturnNeedsReload(opened));
    operation.reset();
    if (saved)
        co_await waitForSavedPosition(*saved);
    else if (needsReload)
        co_await reloadOrderDetail();
}

PositionEditorRouteSeed OrderPageState::seedFor(const OpenedPosition& opened) const
{
    PositionEditorRouteSeed seed{.orderId = orderId_,
        .itemId = opened.itemId,
        .assemblyGroupId = opened.groupId,
        .orderSummary = orderSummaryForEditor(opened.order)};
    if (!opened.itemId.isEmpty())
        seed.item = findMapById(opened.order.value("items"_L1), opened.itemId);
    else if (!opened.groupId.isEmpty())
        seed.assemblyGroup = findMapById(opened.order.value("assembly_groups"_L1), opened.groupId);
    else
        seed.highestPositionNumber = highestPositionNumber(listOf(opened.order, u"items"));
    return seed;
}

// A colleague may have worked in the order while the member looked at one of its positions.
Task<bool> OrderPageState::editorReturnNeedsReload(OpenedPosition opened)
{
    OrderView shown{opened.order};
    OrderView fresh;
    const auto order = orNothing(fetchOrder(api_, orderId_));
    if (!opened.itemId.isEmpty()) {
        const auto item = orNothing(fetchOrderItemRecord(api_, orderId_, opened.itemId));
        shown.item = findMapById(opened.order.value("items"_L1), opened.itemId);
        fresh.item = co_await item;
    }
    if (!opened.groupId.isEmpty()) {
        const auto group = orNothing(fetchAssemblyGroupRecord(api_, orderId_, opened.groupId));
        shown.assemblyGroup = findMapById(opened.order.value("assembly_groups"_L1), opened.groupId);
        fresh.assemblyGroup = co_await group;
    }
    const std::optional<QJsonObject> freshOrder = co_await order;
    if (!freshOrder)
        co_return true;
    fresh.order = *freshOrder;
    co_return orderChangedSinceEditorOpened(shown, fresh);
}

Task<> OrderPageState::waitForSavedPosition(PositionEditorResult result)
{
    tracker_.bumpOperationEpoch();
    pendingEditorResult_ = result;
    refreshFailed_ = false;
    touch();
    // What became of it shows by itself: a load that reaches the revision ends the waiting, any other one says so.
    co_await reloadOrderDetail({.keepRecalcResults = true, .minRevision = result.revision});
}

void OrderPageState::retryPendingOrderRefresh()
{
    if (pendingEditorResult_)
        waitForSavedPosition(*pendingEditorResult_);
}
