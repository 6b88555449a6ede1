#include "orders/statuses/order_status_operations.h"

#include "api/lost_answer.h"
#include "documents/blocked_positions.h"
#include "installations/planning/scheduling_dialog.h"
#include "installations/records/installation_display.h"
#include "order_data/lost_write.h"
#include "order_data/order_access.h"
#include "order_data/order_errors.h"
#include "order_data/order_record.h"
#include "order_data/order_requests.h"
#include "orders/cards/order_card_texts.h"
#include "orders/statuses/order_status_dialogs.h"
#include "ui/navigation.h"

using namespace Qt::StringLiterals;

using Revision = std::optional<int>;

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

namespace {

// What was chosen goes with the list when the member opens an order from elsewhere before it is sent. Then the window
// tells.
class ChosenStage {
public:
    ChosenStage(ApiClient& api, const QObject& list, const QJsonObject& order)
        : api_(&api), list_(&list), number_(orderNumberOf(order)), generation_(api.authContextGeneration())
    {
    }
    ~ChosenStage()
    {
        if (!list_)
            tellLoss();
    }
    void tellLoss() const
    {
        if (api_ && api_->authContextGeneration() == generation_)
            emit api_->workLost(u"Статус заказа %1 не изменён. Выберите его ещё раз."_s.arg(number_));
    }
    ChosenStage(const ChosenStage&) = delete;
    ChosenStage& operator=(const ChosenStage&) = delete;

private:
    QPointer<ApiClient> api_;
    QPointer<const QObject> list_;
    QString number_;
    int generation_;
};

struct Written {
    QJsonObject answer = {};
    QString problem = {}; // else it was refused
};

// Goes on to its end although the list has gone. Then the window tells when it fails.
Task<Written> written(
    ApiClient& api, QPointer<const QObject> list, QJsonObject order, OrderWrite write, QString failureText)
{
    Written written;
    try {
        written.answer = co_await writeOnce(api, api, orderIdOf(order), {}, write);
    } catch (const std::exception& failure) {
        written.problem = messageOf(failure, failureText);
    }
    if (!list && !written.problem.isEmpty())
        emit api.workLost(u"Заказ %1. %2"_s.arg(orderNumberOf(order), written.problem));
    co_return written;
}

} // namespace

Task<std::optional<QJsonObject>> OrderStatusOperations::write(QJsonObject order, OrderWrite write, QString failureText)
{
    const BusyGuard busy = markBusy(orderIdOf(order));
    const Written done = co_await written(api_, this, order, write, failureText);
    if (!done.problem.isEmpty())
        tell(order, done.problem, {.type = TopToastType::error});
    emit orderChanged(); // a refusal, too, mostly says that the list is out of date
    co_return done.problem.isEmpty() ? std::optional(done.answer) : std::nullopt;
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

static QString plannedInstallationOf(const QJsonObject& order)
{
    const QJsonObject installation = installationStateOf(order);
    const bool isPlanned = !installation.isEmpty() && canBeMoved(parseInstallationSummary(installation));
    return isPlanned ? orderInstallationDateText(installation) : QString();
}

static bool leadsToProduction(const OrderStatusTransition& transition)
{
    return transition.kind == OrderStatusTransitionKind::forward
        && (transition.status == codeOf(OrderStage::inWork) || transition.status == codeOf(OrderStage::production));
}

// The list may be an hour old. Whatever keeps this from being read is told by the read beside it.
static Task<QJsonObject> newestOf(ApiClient& api, QJsonObject order)
{
    try {
        co_return co_await fetchOrder(api, orderIdOf(order));
    } catch (const std::exception&) {
        co_return order;
    }
}

Task<> OrderStatusOperations::changeOrderStatusFlow(QJsonObject order)
{
    const QString number = orderNumberOf(order);
    const int press = press_.begin();
    QList<OrderStatusTransition> transitions;
    QString problem;
    try {
        const BusyGuard busy = markBusy(orderIdOf(order));
        const auto newest = newestOf(api_, order);
        transitions = co_await fetchAvailableTransitions(api_, orderIdOf(order));
        order = co_await newest;
    } catch (const std::exception& failure) {
        problem = messageOf(failure, u"Не удалось загрузить доступные статусы"_s);
    }
    if (!press_.end(press, problem))
        co_return;
    if (!problem.isEmpty()) {
        tell(order, problem, {.type = TopToastType::error});
        co_return;
    }
    if (transitions.isEmpty()) {
        tell(order, u"Для текущего статуса нет доступных действий"_s, {.type = TopToastType::info});
        co_return;
    }
    const QString current = stageCodeOf(order);
    std::optional<Task<QList<QJsonObject>>> blocked; // is read while the member chooses
    if (std::ranges::any_of(transitions, leadsToProduction))
        blocked = fetchBlockedPositions(api_, orderIdOf(order));
    const auto chosen = co_await showOrderStatusMenu(screen_, number, current, transitions, catalog_);
    if (!chosen || (leadsToProduction(*chosen) && !co_await confirmBlocked(order, *blocked)))
        co_return;
    if (!chosen->requiresReason)
        co_await applyOrderStatus(order, chosen->status, {});
    else
        co_await showStatusChangeReasonDialog(screen_, {number, current, *chosen, plannedInstallationOf(order)},
            catalog_, [=, this](QString reason) { return applyOrderStatus(order, chosen->status, reason); });
}

Task<bool> OrderStatusOperations::confirmBlocked(QJsonObject order, Task<QList<QJsonObject>> blocked)
{
    const ChosenStage chosen(api_, *this, order);
    const BusyGuard busy = markBusy(orderIdOf(order));
    const QList<QJsonObject> positions = co_await blocked;
    if (!positions.isEmpty() && !screen_.isVisible()) { // the question would wait there unseen
        chosen.tellLoss();
        co_return false;
    }
    co_return co_await confirmBlockedPositions(screen_, positions, u"Всё равно изменить"_s, orderNumberOf(order));
}

// In the stage that the member has read of, whatever else has changed: while he types why he cancels an order a
// colleague may have begun to build it.
static Task<QJsonObject> patchAsRead(ApiClient& api, QJsonObject order, QString status, std::optional<QString> reason,
    OrderStatusCatalog catalog, std::shared_ptr<bool> hasMovedOn)
{
    const QString id = orderIdOf(order);
    const auto underWay = api.announceWrite(id); // between the two attempts as well
    try {
        const Revision read = api.revisions().afterOwnWrites(id, readRevision(order));
        co_return co_await patchOrderStatus(api, id, status, reason, read);
    } catch (const std::exception& refusal) {
        if (!isOrderRevisionConflict(refusal))
            throw;
    }
    const QJsonObject now = co_await fetchOrder(api, id);
    *hasMovedOn = stageCodeOf(now) != stageCodeOf(order);
    if (*hasMovedOn)
        throw ApiException(409,
            u"Заказ уже в статусе «%1». Если его всё же нужно изменить, выберите статус ещё раз."_s.arg(
                orderStatusLabelOf(stageCodeOf(now), catalog)),
            {});
    co_return co_await patchOrderStatus(api, id, status, reason, readRevision(now));
}

Task<bool> OrderStatusOperations::applyOrderStatus(QJsonObject order, QString status, std::optional<QString> reason)
{
    const auto hasMovedOn = std::make_shared<bool>(false);
    const auto answer = co_await write(order,
        {.send = [=, &api = api_, catalog = catalog_](
                     Revision) { return patchAsRead(api, order, status, reason, catalog, hasMovedOn); },
            .isThere = hasStatus(status)},
        u"Не удалось изменить статус заказа"_s);
    if (!answer)
        co_return *hasMovedOn; // then its question is answered
    tell(order, u"Статус изменён: "_s + orderStatusLabelOf(status, catalog_));
    if (status == codeOf(OrderStage::ready) && !installationRequiredOf(*answer) && orderAccessOf(*answer).canEdit)
        chooseReadyScenario(order); // else somebody else decides it
    co_return true;
}

Task<> OrderStatusOperations::chooseReadyScenario(QJsonObject order)
{
    const auto scenario = co_await showReadyScenarioDialog(screen_, orderNumberOf(order));
    if (!scenario)
        co_return;
    const bool isInstalled = *scenario == ReadyOrderScenario::installation;
    const auto answer =
        co_await change(order, u"installation_required"_s, isInstalled, u"Не удалось сохранить сценарий заказа"_s);
    if (answer)
        tell(order, isInstalled ? u"Для заказа выбран монтаж"_s : u"Заказ подготовлен к выдаче без монтажа"_s);
}

Task<std::optional<QJsonObject>> OrderStatusOperations::change(
    const QJsonObject& order, const QString& key, const QJsonValue& value, const QString& failureText)
{
    return write(order,
        {.send = [&api = api_, id = orderIdOf(order), changes = QJsonObject{{key, value}}](
                     Revision revision) { return putOrder(api, id, changes, revision); },
            .isThere = [=](const QJsonObject& now) { return isSameValue(now.value(key), value); }},
        failureText);
}

Task<> OrderStatusOperations::cancelOrder(QJsonObject order)
{
    if (!co_await showCancelOrderConfirm(screen_, orderNumberOf(order), plannedInstallationOf(order)))
        co_return;
    const QString id = orderIdOf(order);
    const auto answer = co_await write(order,
        {.send = [=, &api = api_](Revision revision) { return withEmptyAnswer(deleteOrderRequest(api, id, revision)); },
            .isThere = hasStatus(codeOf(OrderStage::cancelled))},
        u"Не удалось удалить заказ"_s);
    if (answer) // red on purpose: the order has left the list
        tell(order, u"Заказ переведён в статус \"Отменён\""_s, {.type = TopToastType::error, .isFailure = false});
}

Task<> OrderStatusOperations::reopenCancelledOrder(QJsonObject order)
{
    co_await showReopenOrderDialog(
        screen_, orderNumberOf(order), [=, this](QString reason) { return sendReopening(order, reason); });
}

Task<bool> OrderStatusOperations::sendReopening(QJsonObject order, QString reason)
{
    const QString id = orderIdOf(order);
    const auto answer = co_await write(order,
        {.send = [=, &api = api_](Revision revision) { return postOrderReopen(api, id, reason, revision); },
            .isThere = [](const QJsonObject& now) { return orderStageOf(now) != OrderStage::cancelled; }},
        u"Не удалось вернуть заказ в работу"_s);
    if (answer)
        tell(order, u"Заказ возвращён: "_s + orderStatusLabelOf(stageCodeOf(*answer), catalog_));
    co_return answer.has_value();
}

Task<> OrderStatusOperations::releaseOrder(QJsonObject order)
{
    co_await showReleaseNoteDialog(
        screen_, orderNumberOf(order), [=, this](QString note) { return sendRelease(order, note); });
}

Task<bool> OrderStatusOperations::sendRelease(QJsonObject order, QString note)
{
    const QString id = orderIdOf(order);
    const auto answer = co_await write(order,
        {.send = [=, &api = api_](Revision revision) { return postOrderRelease(api, id, note, revision); },
            .isThere = isReleasedOrder},
        u"Не удалось выдать заказ"_s);
    if (answer)
        tell(order, u"Заказ %1 выдан"_s.arg(orderNumberOf(order)));
    co_return answer.has_value();
}

Task<> OrderStatusOperations::revokeOrderRelease(QJsonObject order)
{
    co_await showRevokeReleaseDialog(
        screen_, orderNumberOf(order), [=, this](QString reason) { return sendRevocation(order, reason); });
}

Task<bool> OrderStatusOperations::sendRevocation(QJsonObject order, QString reason)
{
    const QString id = orderIdOf(order);
    const auto answer = co_await write(order,
        {.send = [=, &api = api_](Revision revision) { return postOrderReleaseRevoke(api, id, reason, revision); },
            .isThere = std::not_fn(isReleasedOrder)},
        u"Не удалось отменить выдачу"_s);
    if (answer)
        tell(order, u"Выдача отменена, заказ возвращён в готовность"_s);
    co_return answer.has_value();
}

Task<> OrderStatusOperations::setOrderSubstatus(QJsonObject order)
{
    const auto substatuses = activeSubstatusesOf(catalog_, orderStatusOf(order));
    if (substatuses.isEmpty())
        co_return;
    const QString current = textOf(order, u"substatus_id");
    const auto chosen = co_await showOrderSubstatusPicker(screen_, orderNumberOf(order), substatuses, current);
    if (chosen && *chosen != current)
        co_await change(order, u"substatus_id"_s, textOrNull(*chosen), u"Не удалось изменить подстатус"_s);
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

// Over another page it names the order.
void OrderStatusOperations::tell(const QJsonObject& order, const QString& message, const TopToastOptions& options) const
{
    const QString number = orderNumberOf(order);
    const bool isClear = screen_.isVisible() || message.contains(number);
    showTopToast(screen_, isClear ? message : u"Заказ %1. %2"_s.arg(number, message), options);
}
