#include "assistant/order_actions/order_addition.h"

#include "order_data/order_errors.h"

#include <QUuid>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

QString newRequestId()
{
    return QUuid::createUuid().toString(QUuid::WithoutBraces);
}

Task<AiWorkspaceActionResult> confirmAddition(ApiClient& api, AiWorkspaceActionRequest request, QString token)
{
    const AiWorkspaceActionResult result = co_await postWorkspaceActionConfirm(api, request, newRequestId(), token);
    if (!validateActionResult(request, result))
        throw FormatError(u"The answer is that to another confirmation"_s);
    api.revisions().noteOwnWrite(result.orderId, request.expectedOrderRevision, result.orderRevision);
    co_return result;
}

} // namespace

OrderAddition::OrderAddition(ApiClient& api, OrderActionScope scope, AiEligibleOrder order)
    : api_(api), scope_(std::move(scope)), order_(std::move(order))
{
    connect(&confirmation_, &State::changed, this, [this] { touch(); });
}

void OrderAddition::resume(OrderActionScope scope)
{
    scope_ = std::move(scope);
}

void OrderAddition::endWithDraft()
{
    isDraftExpired_ = true;
    confirmation_.expire();
    touch();
}

bool OrderAddition::mayBePrepared() const
{
    return !isBusy() && !isDraftExpired_ && !confirmation_.isOpen()
        && (!preparation_ || confirmation_.stage() == ConfirmationStage::expired);
}

QString OrderAddition::notice() const
{
    if (isBusy())
        return {};
    if (confirmation_.isOpen())
        return unansweredMessage;
    if (isDraftExpired_)
        return u"Срок черновика истёк. Закройте это окно и опишите изделие ещё раз."_s;
    if (confirmation_.isRefused() && isOrderRevisionConflict(*confirmation_.refusal()))
        return u"Заказ уже изменён в другом окне или другим сотрудником, позиция не добавлена. Подготовьте её заново."_s;
    if (confirmation_.isRefused())
        return u"Не удалось добавить позицию. Заказ не изменён."_s;
    if (confirmation_.stage() == ConfirmationStage::expired)
        return u"Подтверждение устарело. Подготовьте его заново."_s;
    return preparation_ ? QString() : u"Core не подготовил действие. Ничего не изменено."_s;
}

Task<> OrderAddition::prepare()
{
    if (isBusy() || confirmation_.isOpen())
        co_return;
    isPreparing_ = true;
    const BusyGuard preparing(this, [this] {
        isPreparing_ = false;
        touch();
    });
    preparation_.reset();
    confirmation_.drop();
    confirmation_.renewKey();
    touch();
    try {
        if (std::exchange(wasPrepared_, true))
            co_await lookAtOrder();
        co_await askToPrepare();
    } catch (const std::exception&) { // there is no preparation then, and the notice says so
    }
}

// Its revision may be what the last attempt failed for.
Task<> OrderAddition::lookAtOrder()
{
    const auto found = co_await fetchEligibleOrders(api_, order_.productionId, order_.orderNumberDisplay, 0, 20);
    const auto order = std::ranges::find(found.items, order_.orderId, &AiEligibleOrder::orderId);
    if (order != found.items.end())
        order_ = *order;
}

Task<> OrderAddition::askToPrepare()
{
    renewOrderActionScope(scope_);
    AiWorkspaceActionRequest request =
        buildWorkspaceActionRequest(scope_, AiWorkspaceOrderOperation::addToOrder, confirmation_.key());
    request.targetOrderId = order_.orderId;
    request.expectedOrderRevision = order_.revision;
    const QString requestId = newRequestId();
    const AiWorkspaceActionPreparation answer = co_await postWorkspaceActionPrepare(api_, request, requestId);
    if (!isOrderActionScopeCurrent(scope_) || !validateActionPreparation(answer, request, requestId))
        throw FormatError(u"The answer is that to another draft or order"_s);
    request_ = request;
    preparation_ = answer;
    if (isPreparationReady(answer))
        confirmation_.hold(*answer.confirmationToken, *answer.expiresAt);
}

Task<std::optional<AiWorkspaceActionResult>> OrderAddition::add()
{
    if (!isOrderActionScopeCurrent(scope_)) // it would be another window than the member sees
        confirmation_.expire();
    if (confirmation_.mayBeSent() && scope_.tab)
        scope_.tab->noteOrdering();
    co_return co_await confirmation_.send<AiWorkspaceActionResult>(
        [&api = api_, request = request_](const QString& token) { return confirmAddition(api, request, token); });
}
