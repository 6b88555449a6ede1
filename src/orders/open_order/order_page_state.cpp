#include "orders/open_order/order_page_state.h"

#include "api/lost_answer.h"
#include "order_data/order_errors.h"
#include "order_data/order_recalculation.h"
#include "ui/display/spinner.h"

using namespace Qt::StringLiterals;

// What the page shows and who may change it now. Loads stand in order_page_loading.cpp, the way to the position editor
// and back in order_page_editor.cpp.

OrderPageState::OrderPageState(ApiClient& api, Navigation& navigation, Notices& notices, Dialogs& dialogs,
    QString orderId, QJsonObject summary, QObject* parent)
    : State(parent), api_(api), navigation_(navigation), notices_(notices), dialogs_(dialogs),
      orderId_(std::move(orderId)), order_(std::move(summary)), quantities_(new QuantitySaveQueue(api, orderId_))
{
    blink_.setSingleShot(true);
    blink_.setInterval(Spinner::delay);
    connect(&blink_, &QTimer::timeout, this, &OrderPageState::touch);
    slowness_.setInterval(std::chrono::seconds(2));
    connect(&slowness_, &QTimer::timeout, this, [this] {
        const bool isReading = isLoading() && isFullOrderLoaded() && !pendingEditorResult_; // else it shows already
        isWaiting_ = isReading || api_.isChanging(orderId_);
        touch();
    });
    connect(quantities_.get(), &QuantitySaveQueue::saved, this, &OrderPageState::quantitySaved);
    connect(quantities_.get(), &QuantitySaveQueue::failed, this, &OrderPageState::quantityFailed);
}

bool OrderPageState::isOrderPageBlocked() const
{
    return isLoading() || pendingEditorResult_ || tracker_.isBusy();
}

void OrderPageState::settle()
{
    const bool isBlocked = isOrderPageBlocked();
    if (std::exchange(isBlocked_, isBlocked) == isBlocked)
        return;
    isWaiting_ = false;
    for (QTimer* timer : {&blink_, &slowness_})
        isBlocked ? timer->start() : timer->stop();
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
    quantities_->orderNumber = orderNumberOf(order_);
    quantities_->scheduleQuantitySave(itemId, quantity, orderRevision());
    emit quantityChanged(itemId);
}

void OrderPageState::quantitySaved(const QString& itemId, int quantity)
{
    confirmedQuantities_.insert(itemId, quantity);
    ++quantityWrites_;
    emit quantityChanged(itemId);
    if (!hasPendingQuantities())
        readNewTotal();
}

void OrderPageState::quantityFailed(const QString& itemId, int quantity, const std::exception& failure)
{
    notices_.tell(
        u"Не удалось сохранить количество"_s + (isInSight_ ? QString() : u" в заказе "_s + orderNumberOf(order_)),
        TopToastType::error);
    emit quantityChanged(itemId); // the former one shows again
    if (mayHaveArrived(failure)) {
        reloadOrderDetail({.keepRecalcResults = true});
        return;
    }
    if (isOrderRevisionConflict(failure))
        if (const std::optional<QJsonObject> item = findMapById(order_.value("items"_L1), itemId))
            refusedQuantities_.insert(itemId, {quantity, shownQuantityOf(*item)});
    const auto* refusal = dynamic_cast<const ApiException*>(&failure);
    settleTotal(refusal ? std::optional(*refusal) : std::nullopt);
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

std::optional<int> OrderPageState::orderRevision() const
{
    return api_.revisions().afterOwnWrites(orderId_, readRevision(order_));
}

bool OrderPageState::isOutdated() const
{
    return orderRevision() < api_.revisions().of(orderId_);
}

QJsonObject OrderPageState::orderAsWeKnowIt() const
{
    QJsonObject order = order_;
    insertIfSet(order, u"revision", orderRevision());
    return order;
}

Task<bool> OrderPageState::flushPendingQuantities()
{
    if (!co_await writeQuantities())
        co_return false;
    if (loadErrorText().isEmpty())
        co_return true;
    const bool isLoaded = co_await reloadOrderDetail({.keepRecalcResults = true}) == OrderDetailLoadOutcome::applied;
    if (!loadErrorText().isEmpty())
        notices_.tell(loadErrorText(), TopToastType::error);
    co_return isLoaded;
}

Task<bool> OrderPageState::writeInOrder(OrderWrite write, FailureWords words)
{
    std::exception_ptr failure;
    OrderOperation operation = beginOrderOperation();
    if (!operation || !co_await flushPendingQuantities())
        co_return false;
    try {
        co_await writeOnce(*this, api_, orderId_, readRevision(order_), write);
    } catch (const std::exception&) {
        failure = std::current_exception();
    }
    operation.reset();
    if (failure)
        co_await tellFailure(failure, words);
    co_return !failure;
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

OrderPageState::OrderOperation OrderPageState::beginOfferDocument()
{
    if (std::exchange(offerDocumentBusy_, true))
        return nullptr;
    touch();
    return std::make_unique<BusyGuard>(this, [this] {
        offerDocumentBusy_ = false;
        touch();
    });
}

void OrderPageState::replaceLastRecalcResults(QHash<QString, QJsonObject> byItemId)
{
    lastRecalcResults_ = std::move(byItemId);
    touch();
}

void OrderPageState::showRecalculated(const QJsonObject& answer, bool isPreview)
{
    order_ = mergeRecalcIntoOrder(order_, answer);
    preview_ = isPreview ? answer : QJsonObject();
    replaceLastRecalcResults(indexRecalcByItemId(recalcItemsOf(answer)));
}

void OrderPageState::toggleExpandedAssembly(const QString& groupId)
{
    if (!expandedAssemblyIds_.remove(groupId))
        expandedAssemblyIds_.insert(groupId);
    touch();
}
