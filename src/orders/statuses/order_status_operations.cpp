#include "orders/statuses/order_status_operations.h"

#include "api/lost_answer.h"
#include "documents/blocked_positions.h"
#include "installations/planning/scheduling_dialog.h"
#include "order_data/lost_write.h"
#include "order_data/order_access.h"
#include "order_data/order_record.h"
#include "order_data/order_requests.h"
#include "orders/statuses/order_status_dialogs.h"
#include "ui/dialogs/toast.h"
#include "ui/navigation.h"

using namespace Qt::StringLiterals;

OrderStatusOperations::OrderStatusOperations(QWidget& screen, ApiClient& api, Navigation& navigation)
    : QObject(&screen), screen_(screen), api_(api), navigation_(navigation)
{
}

void OrderStatusOperations::run(OrderRowAction action, const QJsonObject& order)
{
    switch (action) {
    case OrderRowAction::changeStatus:
        changeOrderStatusFlow(order);
        break;
    case OrderRowAction::cancel:
        cancelOrder(order);
        break;
    case OrderRowAction::reopen:
        reopenCancelledOrder(order);
        break;
    case OrderRowAction::release:
        releaseOrder(order);
        break;
    case OrderRowAction::revokeRelease:
        revokeOrderRelease(order);
        break;
    case OrderRowAction::chooseReadyScenario:
        chooseReadyScenario(order);
        break;
    case OrderRowAction::chooseSubstatus:
        setOrderSubstatus(order);
        break;
    case OrderRowAction::openInstallation:
        openOrderInstallation(order);
        break;
    case OrderRowAction::scheduleInstallation:
        scheduleOrderInstallation(order);
        break;
    case OrderRowAction::edit:
    case OrderRowAction::none:
        break;
    }
}

BusyGuard OrderStatusOperations::markBusy(const QString& orderId)
{
    busyIds_.insert(orderId);
    emit busyChanged();
    return BusyGuard(this, [this, orderId] {
        busyIds_.remove(orderId);
        emit busyChanged();
    });
}

Task<std::optional<QJsonObject>> OrderStatusOperations::write(QString orderId, Write write)
{
    const BusyGuard busy = markBusy(orderId);
    const std::optional<int> sentUnder = api_.revisions().of(orderId);
    std::optional<QJsonObject> answer;
    QString problem;
    bool isUnanswered = false;
    try {
        answer = co_await write.request;
    } catch (const std::exception& failure) {
        problem = messageOf(failure, write.failureText);
        isUnanswered = mayHaveArrived(failure);
    }
    const auto isThere = [&answer, &write](const QJsonObject& order) {
        if (write.isThere(order))
            answer = order;
        return answer.has_value();
    };
    if (isUnanswered)
        co_await lookForLostWrite(api_, orderId, sentUnder, isThere);
    if (!answer)
        tellFailure(problem);
    emit orderChanged(); // a refusal, too, mostly says that the list is out of date
    co_return answer;
}

Task<bool> OrderStatusOperations::finish(
    QString orderId, Write write, std::function<QString(const QJsonObject&)> doneText)
{
    const auto answer = co_await this->write(orderId, write);
    if (answer)
        tell(doneText(*answer));
    co_return answer.has_value();
}

// An order without a stage has only just been made.
static QString stageCodeOf(const QJsonObject& order)
{
    return textOr(order.value("status"_L1), codeOf(OrderStage::measurement));
}

// What tells that a step has been made.
static std::function<bool(const QJsonObject&)> hasStatus(const QString& status)
{
    return [status](const QJsonObject& order) { return orderStatusOf(order) == status; };
}

Task<> OrderStatusOperations::changeOrderStatusFlow(QJsonObject order)
{
    const QString number = orderNumberOf(order);
    const QString current = stageCodeOf(order);
    const int press = press_.begin();
    QList<OrderStatusTransition> transitions;
    QString problem;
    try {
        const BusyGuard busy = markBusy(orderIdOf(order));
        transitions = co_await fetchAvailableTransitions(api_, orderIdOf(order));
    } catch (const std::exception& failure) {
        problem = messageOf(failure, u"Не удалось загрузить доступные статусы"_s);
    }
    if (!press_.end(press, problem))
        co_return;
    if (!problem.isEmpty()) {
        tellFailure(problem);
        co_return;
    }
    if (transitions.isEmpty()) {
        showTopToast(screen_, u"Для текущего статуса нет доступных действий"_s);
        co_return;
    }
    const auto chosen = co_await showOrderStatusMenu(screen_, number, current, transitions, catalog_);
    if (!chosen || !co_await mayBeMade(orderIdOf(order), *chosen))
        co_return;
    if (!chosen->requiresReason)
        co_await applyOrderStatus(order, chosen->status, {});
    else
        co_await showStatusChangeReasonDialog(screen_, {number, current, *chosen}, catalog_,
            [=, this](QString reason) { return applyOrderStatus(order, chosen->status, reason); });
}

// The list knows nothing of an order's positions.
Task<bool> OrderStatusOperations::mayBeMade(QString orderId, OrderStatusTransition transition)
{
    const bool leadsToProduction =
        transition.status == codeOf(OrderStage::inWork) || transition.status == codeOf(OrderStage::production);
    if (!leadsToProduction || transition.kind != OrderStatusTransitionKind::forward)
        co_return true;
    QList<QJsonObject> blocked;
    {
        const BusyGuard busy = markBusy(orderId);
        blocked = co_await fetchBlockedPositions(api_, orderId);
    }
    co_return co_await confirmBlockedPositions(screen_, blocked, u"Всё равно изменить"_s);
}

Task<bool> OrderStatusOperations::applyOrderStatus(QJsonObject order, QString status, std::optional<QString> reason)
{
    const auto answer = co_await write(orderIdOf(order),
        {patchOrderStatus(api_, orderIdOf(order), status, reason, {}), hasStatus(status),
            u"Не удалось изменить статус заказа"_s});
    if (!answer)
        co_return false;
    tell(u"Статус изменён: "_s + orderStatusLabelOf(status, catalog_));
    if (status == codeOf(OrderStage::ready) && !installationRequiredOf(*answer) && orderAccessOf(*answer).canEdit)
        chooseReadyScenario(*answer); // else somebody else decides it
    co_return true;
}

Task<> OrderStatusOperations::chooseReadyScenario(QJsonObject order)
{
    const auto scenario = co_await showReadyScenarioDialog(screen_);
    if (!scenario)
        co_return;
    const bool isInstalled = *scenario == ReadyOrderScenario::installation;
    const auto answer = co_await write(orderIdOf(order),
        {putOrder(api_, orderIdOf(order), {{u"installation_required"_s, isInstalled}}, {}),
            [isInstalled](const QJsonObject& now) { return installationRequiredOf(now) == isInstalled; },
            u"Не удалось сохранить сценарий заказа"_s});
    if (answer)
        tell(isInstalled ? u"Для заказа выбран монтаж"_s : u"Заказ подготовлен к выдаче без монтажа"_s);
}

Task<> OrderStatusOperations::cancelOrder(QJsonObject order)
{
    if (!co_await showCancelOrderConfirm(screen_, orderNumberOf(order)))
        co_return;
    if (co_await write(orderIdOf(order),
            {withEmptyAnswer(deleteOrderRequest(api_, orderIdOf(order), {})), hasStatus(codeOf(OrderStage::cancelled)),
                u"Не удалось удалить заказ"_s}))
        showTopToast(screen_, u"Заказ переведён в статус \"Отменён\""_s, // red on purpose: it has left the list
            {.type = TopToastType::error, .isFailure = false});
}

Task<> OrderStatusOperations::reopenCancelledOrder(QJsonObject order)
{
    co_await showReopenOrderDialog(screen_, orderNumberOf(order), [=, this](QString reason) -> Task<bool> {
        const auto isReopened = [](const QJsonObject& now) { return orderStageOf(now) != OrderStage::cancelled; };
        return finish(orderIdOf(order),
            {postOrderReopen(api_, orderIdOf(order), reason, {}), isReopened, u"Не удалось вернуть заказ в работу"_s},
            [this](const QJsonObject& answer) {
                return u"Заказ возвращён: "_s + orderStatusLabelOf(stageCodeOf(answer), catalog_);
            });
    });
}

Task<> OrderStatusOperations::releaseOrder(QJsonObject order)
{
    const QString number = orderNumberOf(order);
    co_await showReleaseNoteDialog(screen_, number, [=, this](QString note) {
        return finish(orderIdOf(order),
            {postOrderRelease(api_, orderIdOf(order), note, {}), isReleasedOrder, u"Не удалось выдать заказ"_s},
            [number](const QJsonObject&) { return u"Заказ %1 выдан"_s.arg(number); });
    });
}

Task<> OrderStatusOperations::revokeOrderRelease(QJsonObject order)
{
    co_await showRevokeReleaseDialog(screen_, [=, this](QString reason) {
        return finish(orderIdOf(order),
            {postOrderReleaseRevoke(api_, orderIdOf(order), reason, {}), std::not_fn(isReleasedOrder),
                u"Не удалось отменить выдачу"_s},
            [](const QJsonObject&) { return u"Выдача отменена, заказ возвращён в готовность"_s; });
    });
}

Task<> OrderStatusOperations::setOrderSubstatus(QJsonObject order)
{
    const auto substatuses = activeSubstatusesOf(catalog_, orderStatusOf(order));
    if (substatuses.isEmpty())
        co_return;
    const QString current = textOf(order, u"substatus_id");
    const auto chosen = co_await showOrderSubstatusPicker(screen_, substatuses, current);
    if (!chosen || *chosen == current)
        co_return;
    const QJsonValue substatus = chosen->isEmpty() ? QJsonValue(QJsonValue::Null) : QJsonValue(*chosen);
    co_await write(orderIdOf(order),
        {putOrder(api_, orderIdOf(order), {{u"substatus_id"_s, substatus}}, {}),
            [chosen](const QJsonObject& now) { return textOf(now, u"substatus_id") == *chosen; },
            u"Не удалось изменить подстатус"_s});
}

Task<> OrderStatusOperations::scheduleOrderInstallation(QJsonObject order)
{
    if (co_await openInstallationScheduling(screen_, api_, order))
        emit orderChanged();
}

void OrderStatusOperations::openOrderInstallation(const QJsonObject& order)
{
    const QString id = textOf(installationStateOf(order), u"id");
    if (!id.isEmpty())
        navigation_.push(u"/installations?installation_id="_s + encodeUriComponent(id));
}

void OrderStatusOperations::tell(const QString& message) const
{
    showTopToast(screen_, message, {.type = TopToastType::success});
}

void OrderStatusOperations::tellFailure(const QString& message) const
{
    showTopToast(screen_, message, {.type = TopToastType::error});
}
