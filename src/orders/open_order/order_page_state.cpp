#include "orders/open_order/order_page_state.h"

#include "order_data/order_errors.h"

using namespace Qt::StringLiterals;

// What the page shows and who may change it now. Loads stand in order_page_loading.cpp, the way to the position editor
// and back in order_page_editor.cpp.

OrderPageState::OrderPageState(ApiClient& api, Navigation& navigation, Notices& notices, Dialogs& dialogs,
    QString orderId, QJsonObject summary, QObject* parent)
    : State(parent), api_(api), navigation_(navigation), notices_(notices), dialogs_(dialogs),
      orderId_(std::move(orderId)), order_(std::move(summary)), quantities_(new QuantitySaveQueue(api, orderId_))
{
    quantities_->raiseOrderRevision(readRevision(order_));
    connect(quantities_.get(), &QuantitySaveQueue::saved, this, &OrderPageState::quantitySaved);
    connect(quantities_.get(), &QuantitySaveQueue::failed, this, &OrderPageState::quantityFailed);
}

bool OrderPageState::isOrderPageBlocked() const
{
    return isLoading_ || pendingEditorResult_ || tracker_.isBusy();
}

int OrderPageState::shownQuantityOf(const QJsonObject& item) const
{
    const QString id = textOf(item, u"id");
    if (const std::optional<int> pending = quantities_->pendingQuantityOf(id))
        return *pending;
    const auto confirmed = confirmedQuantities_.constFind(id);
    return confirmed != confirmedQuantities_.constEnd() ? *confirmed : quantityOf(item).value_or(1);
}

void OrderPageState::changeItemQuantity(const QString& itemId, int quantity)
{
    quantities_->scheduleQuantitySave(itemId, quantity);
    emit quantityChanged(itemId);
}

void OrderPageState::quantitySaved(const QString& itemId, int quantity)
{
    confirmedQuantities_.insert(itemId, quantity);
    keepRevision();
    emit quantityChanged(itemId);
    if (!hasPendingQuantities())
        loadTotals();
}

void OrderPageState::quantityFailed(const QString& itemId, int quantity, const std::exception& failure)
{
    notices_.tell(u"Не удалось сохранить количество"_s, TopToastType::error);
    emit quantityChanged(itemId); // the former one shows again
    const auto* refusal = dynamic_cast<const ApiException*>(&failure);
    if (!refusal)
        return;
    if (orderWriteRefusalOf(*refusal) == OrderWriteRefusal::conflict)
        if (const std::optional<QJsonObject> item = findMapById(order_.value("items"_L1), itemId))
            refusedQuantities_.insert(itemId, {quantity, shownQuantityOf(*item)});
    handleOrderApiError(*refusal);
}

// The member counted, a colleague saved something else in the meantime, and now the member sees the colleague's work.
// His own number still stands, unless the colleague changed that very one.
void OrderPageState::repeatRefusedQuantities()
{
    const auto refused = std::exchange(refusedQuantities_, {});
    if (!canEdit())
        return;
    for (auto quantity = refused.begin(); quantity != refused.end(); ++quantity)
        if (storedItemQuantity(order_, quantity.key()) == quantity->before)
            changeItemQuantity(quantity.key(), quantity->wanted);
}

// The order's next write names the revision that the last one made.
void OrderPageState::keepRevision()
{
    if (const std::optional<int> revision = orderRevision(); revision && !order_.isEmpty())
        order_.insert("revision"_L1, *revision);
}

Task<bool> OrderPageState::writeInOrder(std::function<Task<>(std::optional<int>)> send)
{
    std::exception_ptr failure;
    OrderOperation operation = beginOrderOperation();
    if (!operation || !co_await flushPendingQuantities())
        co_return false;
    try {
        co_await send(orderRevision());
    } catch (const std::exception&) {
        failure = std::current_exception();
    }
    operation.reset();
    if (failure) {
        co_await tellFailure(failure);
        co_return false;
    }
    quantities_->raiseOrderRevision(api_.revisions().of(orderId_)); // that of the answer, just remembered
    keepRevision();
    co_return true;
}

OrderPageState::OrderOperation OrderPageState::beginOrderOperation()
{
    return operationWith(tracker_.tryBeginSharedOperation());
}

OrderPageState::OrderOperation OrderPageState::takeQuantitySaveHold()
{
    return operationWith(tracker_.tryBeginExclusiveOperation());
}

OrderPageState::OrderOperation OrderPageState::operationWith(std::optional<int> token)
{
    if (!token)
        return nullptr;
    touch();
    return std::make_unique<BusyGuard>(this, [this, token] {
        tracker_.endOperation(*token);
        touch();
    });
}

void OrderPageState::replaceLastRecalcResults(QHash<QString, QJsonObject> byItemId)
{
    lastRecalcResults_ = std::move(byItemId);
    touch();
}

void OrderPageState::showRecalculated(QJsonObject order, QHash<QString, QJsonObject> byItemId)
{
    order_ = std::move(order);
    replaceLastRecalcResults(std::move(byItemId));
}

void OrderPageState::toggleExpandedAssembly(const QString& groupId)
{
    if (!expandedAssemblyIds_.remove(groupId))
        expandedAssemblyIds_.insert(groupId);
    touch();
}
