#include "orders/open_order/order_page_state.h"

#include "core/pause.h"
#include "order_data/order_comparison.h"
#include "order_data/order_errors.h"
#include "order_data/order_recalculation.h"
#include "order_data/order_requests.h"
#include "orders/prices/order_totals.h"

using namespace Qt::StringLiterals;

// How the page keeps up with the server, and what it does when the server refuses a write.

Task<OrderDetailLoadOutcome> OrderPageState::reloadOrderDetail(OrderReload options)
{
    const std::optional<int> target =
        std::max(options.minRevision, pendingEditorResult_ ? pendingEditorResult_->revision : std::nullopt);
    touch();
    const int load =
        co_await load_.begin(api_, orderId_); // what the member changed in another section is in the order then
    QString error = u"Не удалось загрузить актуальную версию заказа"_s;
    bool isGone = false;
    try {
        for (int attempt = 0; attempt < 2; ++attempt) {
            if (attempt > 0)
                co_await writeQuantities(); // else each of them makes the next answer too old as well
            const QJsonObject order = co_await fetchOrderFull(api_, orderId_);
            if (load != load_.newest())
                co_return OrderDetailLoadOutcome::superseded;
            const std::optional<int> revision = readRevision(order);
            const bool isOlderThanShown = revision && revision < orderRevision();
            if (isOlderThanShown || revision < target)
                continue;
            load_.end(load, {});
            apply(order, options);
            co_return OrderDetailLoadOutcome::applied;
        }
    } catch (const std::exception& failure) {
        const auto* refusal = dynamic_cast<const ApiException*>(&failure);
        isGone = refusal && refusal->statusCode == 404;
        error = messageOf(failure, u"Ошибка загрузки заказа"_s);
    }
    // The banner about a saved position tells that it does not show yet.
    if (!load_.end(load, isGone || pendingEditorResult_ ? QString() : error))
        co_return OrderDetailLoadOutcome::superseded;
    if (isGone) {
        leave();
        co_return OrderDetailLoadOutcome::unavailable;
    }
    refreshFailed_ = pendingEditorResult_.has_value();
    touch();
    co_return OrderDetailLoadOutcome::failed;
}

void OrderPageState::apply(const QJsonObject& order, const OrderReload& options)
{
    if (!options.keepRecalcResults || (!preview_.isEmpty() && !options.keepPreview)) {
        lastRecalcResults_.clear();
        preview_ = {};
    }
    if (preview_.isEmpty())
        lastRecalcResults_ = resultsThatHold(lastRecalcResults_, order_, order);
    order_ = preview_.isEmpty() ? order : mergeRecalcIntoOrder(order, preview_);
    confirmedQuantities_.clear();
    quantityWrites_ = 0;
    isFullOrderLoaded_ = true;
    touch();
    if (pendingEditorResult_ && readRevision(order) >= pendingEditorResult_->revision) {
        const QString saved = std::exchange(pendingEditorResult_, std::nullopt)->positionId;
        refreshFailed_ = false;
        showPosition(saved);
    }
}

void OrderPageState::showPosition(const QString& id)
{
    QMetaObject::invokeMethod( // after `changed`
        this, [this, id] { emit savedPositionShown(id); }, Qt::QueuedConnection);
}

// Nothing on the page may be changed before it shows what the member did elsewhere: a quantity that is counted on from
// an old one would replace the newer one, and the server takes that from him as his own.
Task<> OrderPageState::comeIntoSight()
{
    if (isOrderPageBlocked())
        co_return; // whoever opened the other page reads the order
    if (api_.writesUnderWay() > 0 || readRevision(order_) < api_.revisions().of(orderId_)) {
        co_await reloadOrderDetail({.keepRecalcResults = true});
        co_return;
    }
    const int load = load_.newest();
    try { // far less than the whole order
        const QJsonObject summary = co_await fetchOrder(api_, orderId_);
        const bool isUpToDate = loadErrorText().isEmpty() && !orderChangedSinceEditorOpened({order_}, {summary});
        if (load != load_.newest() || isUpToDate)
            co_return;
    } catch (const std::exception&) { // the whole order tells
    }
    co_await readAgain();
}

Task<> OrderPageState::settleTotal(std::optional<ApiException> refusal)
{
    if (refusal)
        co_await handleOrderApiError(*refusal);
    if (!isTotalSettled() && !hasPendingQuantities())
        co_await readNewTotal();
}

Task<> OrderPageState::readNewTotal()
{
    if (co_await readTotalAlone())
        co_return;
    for (int attempt = 0; attempt < 2; ++attempt)
        if (co_await readAgain())
            co_return;
    if (isLoading())
        co_return;
    load_.end(load_.NewestLoad::begin(), u"Не удалось обновить стоимость заказа"_s);
    touch();
}

Task<bool> OrderPageState::readTotalAlone()
{
    if (isLoading())
        co_return true;
    if (!preview_.isEmpty() || !lineStatesByItemId(order_).isEmpty()) // an offer is compared with each position
        co_return false;
    const int load = load_.newest();
    const int reading = ++readings_;
    QJsonObject summary;
    try {
        summary = co_await fetchOrder(api_, orderId_);
    } catch (const std::exception&) { // the whole order tells
    }
    if (load != load_.newest() || reading != readings_ || hasPendingQuantities()) // then another look follows
        co_return true;
    const std::optional<int> revision = readRevision(summary), shown = readRevision(order_);
    if (!revision || !shown || *revision != *shown + quantityWrites_) // something else has changed, too
        co_return false;
    const auto order = withNewTotal(order_, summary, confirmedQuantities_);
    if (!order)
        co_return false;
    load_.end(load, {}); // what failed before is over
    order_ = *order;
    confirmedQuantities_.clear();
    quantityWrites_ = 0;
    touch();
    co_return true;
}

Task<bool> OrderPageState::readAgain()
{
    if (isLoading())
        co_return true;
    const int load = load_.newest();
    const int reading = ++readings_;
    co_await api_.finishChanges(orderId_);
    if (load != load_.newest() || reading != readings_)
        co_return true;
    std::optional<QJsonObject> order;
    bool isGone = false;
    try {
        order = co_await fetchOrderFull(api_, orderId_);
    } catch (const std::exception& failure) { // the next load tells it, if it lasts
        const auto* refusal = dynamic_cast<const ApiException*>(&failure);
        isGone = refusal && refusal->statusCode == 404;
    }
    if (load != load_.newest() || reading != readings_)
        co_return true;
    if (isGone) {
        leave();
        co_return true;
    }
    const std::optional<int> revision = order ? readRevision(*order) : std::nullopt;
    if (!revision || revision < orderRevision())
        co_return false;
    load_.end(load, {}); // what failed before is over
    apply(*order, {.keepRecalcResults = true, .keepPreview = revision == readRevision(order_)});
    co_return true;
}

void OrderPageState::leave()
{
    pendingEditorResult_.reset();
    touch();
    if (std::exchange(isGone_, true))
        return;
    notices_.tell(u"Заказ больше недоступен"_s, TopToastType::warning);
    emit orderGone();
}

Task<> OrderPageState::tellFailure(std::exception_ptr failure, FailureWords words)
{
    QString text;
    std::optional<ApiException> refusal;
    bool isPerhapsDone = false;
    try {
        std::rethrow_exception(failure);
    } catch (const std::exception& other) {
        if (const auto* answer = dynamic_cast<const ApiException*>(&other))
            refusal = *answer;
        isPerhapsDone = mayHaveArrived(other);
        const QString reason = refusal && refusal->hasServersWords ? refusal->message : QString();
        text = !reason.isEmpty() || words.withoutReason.isEmpty()
            ? words.prefix + (reason.isEmpty() ? failureText(other) : reason)
            : words.withoutReason;
    }
    if (refusal && co_await handleOrderApiError(*refusal))
        co_return;
    if (!words.isSilent)
        co_await tellProblem(text);
    if (isPerhapsDone)
        reloadOrderDetail();
}

Task<> OrderPageState::tellProblem(QString message)
{
    co_await pause(std::chrono::milliseconds(0)); // `changed` comes first
    notices_.tell(message, TopToastType::error);
}

Task<bool> OrderPageState::handleOrderApiError(ApiException failure)
{
    switch (orderWriteRefusalOf(failure)) {
    case OrderWriteRefusal::readOnly:
        co_await reloadOrderDetail();
        notices_.tell(u"Права изменились: заказ доступен только для просмотра"_s, TopToastType::warning);
        co_return true;
    case OrderWriteRefusal::gone:
        // The order, or only the position that a colleague has deleted: a look at the order tells.
        co_return co_await reloadOrderDetail() == OrderDetailLoadOutcome::unavailable;
    case OrderWriteRefusal::conflict:
        if (!conflictQuestion_ || conflictQuestion_->isReady())
            conflictQuestion_ = resolveOrderRevisionConflict();
        co_return co_await *conflictQuestion_;
    case OrderWriteRefusal::other:
        break;
    }
    co_return false;
}

Task<bool> OrderPageState::resolveOrderRevisionConflict()
{
    const bool wantsToLoad = co_await dialogs_.confirm(
        {.title = isInSight_ ? u"Заказ уже изменён"_s : u"Заказ %1 уже изменён"_s.arg(orderNumberOf(order_)),
            .text =
                u"Другой сотрудник сохранил изменения раньше. Чтобы не перезаписать его работу, загрузите актуальную "
                "версию заказа."_s,
            .confirmText = u"Загрузить заново"_s,
            .confirmIcon = u"refresh"_s});
    if (wantsToLoad) {
        co_await writeQuantities(); // they are refused, too, and belong to the same question
        if (co_await reloadOrderDetail() == OrderDetailLoadOutcome::applied)
            repeatRefusedQuantities();
    }
    refusedQuantities_.clear();
    co_return true;
}
