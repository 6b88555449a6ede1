#include "assistant/assistant_controller.h"
#include "assistant/order_actions/create_order_dialog.h"
#include "assistant/order_actions/draft_orders.h"
#include "assistant/order_actions/prepared_order.h"
#include "ui/dialogs/toast.h"

using namespace Qt::StringLiterals;

// How drafts become new orders.

namespace {

AiWorkspaceActionRequest newOrderRequest(const OrderActionScope& scope, const AiCreateOrderRequest& order)
{
    AiWorkspaceActionRequest action =
        buildWorkspaceActionRequest(scope, AiWorkspaceOrderOperation::createOrder, order.idempotencyKey);
    action.customer = order.customer;
    action.order = order.order;
    return action;
}

AiCreateOrderRequest subjectOf(const AiProductDraft& draft, QList<AiDraftSelection> selections = {})
{
    return {.conversationId = draft.conversationId,
        .productionId = draft.productionId,
        .draftId = draft.draftId,
        .intent = draft.intent,
        .selections = std::move(selections)};
}

Task<AiCreateOrderPreparation> prepareFromConstruction(
    ApiClient& api, std::shared_ptr<OrderActionScope> scope, AiCreateOrderRequest order, QString requestId)
{
    renewOrderActionScope(*scope);
    const AiWorkspaceActionRequest action = newOrderRequest(*scope, order);
    const AiWorkspaceActionPreparation answer = co_await postWorkspaceActionPrepare(api, action, requestId);
    if (!isOrderActionScopeCurrent(*scope) || !validateActionPreparation(answer, action, requestId))
        throw FormatError(u"Workspace confirmation mismatch"_s);
    co_return toCreateOrderPreparation(answer, order);
}

} // namespace

Task<> DraftOrders::createOrderFromDraft()
{
    if (!tryBegin())
        co_return;
    const BusyGuard running(this, [this] { isRunning_ = false; });
    const std::optional<OrderActionScope> scope = co_await confirmedDraft();
    if (!scope)
        co_return;
    if (const std::optional<NewOrder> unanswered = unansweredOrderOf(*scope)) {
        co_await finishCreation(*unanswered);
        co_return;
    }
    const auto prepared = std::make_shared<OrderActionScope>(*scope);
    const OrderCreationSteps steps{
        .prepare = [&api = api_, prepared](const AiCreateOrderRequest& order,
                       const QString& requestId) { return prepareFromConstruction(api, prepared, order, requestId); },
        .confirm = [this, prepared](const AiCreateOrderRequest& order, const QString& requestId,
                       const QString& token) { return createFromConstruction(*prepared, order, requestId, token); },
        .isCurrent = [prepared] { return isOrderActionScopeCurrent(*prepared); }};
    const auto creation = std::make_shared<OrderCreation>(subjectOf(scope->draft), steps);
    creation->setForm(interruptedForms_.take(scope->tab->line()));
    co_await finishCreation({prepared, creation});
}

Task<AiCreateOrderResult> DraftOrders::createFromConstruction(
    OrderActionScope scope, AiCreateOrderRequest order, QString requestId, QString token)
{
    if (scope.tab)
        scope.tab->noteOrdering();
    const AiWorkspaceActionRequest action = newOrderRequest(scope, order);
    const AiWorkspaceActionResult result = co_await postWorkspaceActionConfirm(api_, action, requestId, token);
    if (!validateActionResult(action, result))
        throw FormatError(u"Workspace result mismatch"_s);
    assistant_.showOrderResult(scope, result);
    co_return toCreateOrderResult(result);
}

std::optional<DraftOrders::NewOrder> DraftOrders::unansweredOrderOf(const OrderActionScope& window) const
{
    for (const NewOrder& order : unansweredOrders_)
        if (isSameWindow(*order.ordered, window))
            return order;
    return std::nullopt;
}

// While nobody knows whether the order exists, its window offers nothing but to find out.
Task<> DraftOrders::finishCreation(NewOrder order)
{
    const auto creation = order.creation;
    const AiProductDraftTab* tab = order.ordered->tab;
    const QString line = tab->line();
    auto* dialog = new AiCreateOrderDialog(creation);
    connect(tab, &AiProductDraftTab::dialogsOutdated, dialog, &AiCreateOrderDialog::leaveOutdated);
    connect(tab, &QObject::destroyed, dialog, &AiCreateOrderDialog::leaveOutdated);
    connect(tab, &AiProductDraftTab::expired, creation.get(), &OrderCreation::endWithDraft);
    const auto result = co_await openDialog(page_, dialog);
    if (result)
        done_.start();
    if (!result && creation->confirmation().isRefused() && creation->isOutdated()) // it closed before that was read
        showTopToast(page_, u"Сервер отклонил создание заказа."_s, {.type = TopToastType::warning});
    if (!result && !creation->confirmation().isOpen() && creation->isOutdated())
        interruptedForms_.insert(line, creation->form());
    unansweredOrders_.removeIf([&](const NewOrder& one) { return one.creation == creation; });
    if (creation->confirmation().isOpen())
        unansweredOrders_ << order;
}

bool DraftOrders::isCalculationCardCurrent(const AiProductCalculationCard& card) const
{
    const AiProductDraftTab* tab = assistant_.activeProductDraftTab();
    if (isRunning_ || assistant_.isBusy() || !tab || tab->isClarificationPending() || !tab->hasUnexpiredDraft())
        return false;
    const auto& shown = tab->calculationCard();
    const AiProductDraft& draft = *tab->draft();
    return shown && shown->requestId == card.requestId && card.conversationId == assistant_.conversation().id()
        && card.draftId == draft.draftId && card.productionId == draft.productionId
        && tab->productionId() == draft.productionId && card.status == AiProductCalculationStatus::ready
        && card.resolvedStatus == AiProductResolvedStatus::ready && card.pricingStatus == AiProductPricingStatus::ready
        && card.amount && card.blockers.isEmpty();
}

bool DraftOrders::isCreateOrderScopeCurrent(
    const QPointer<AiProductDraftTab>& tab, int generation, const AiProductCalculationCard& card)
{
    return tab && tab->isCurrent(generation) && tab->hasUnexpiredDraft() && tab->draft()->draftId == card.draftId
        && tab->calculationCard() && tab->calculationCard()->requestId == card.requestId
        && tab->productionId() == card.productionId;
}

Task<> DraftOrders::prepareOrderActionFromCalculation(AiProductCalculationCard card)
{
    if (!isCalculationCardCurrent(card))
        co_return;
    isRunning_ = true;
    const BusyGuard running(this, [this] { isRunning_ = false; });
    const QPointer<AiProductDraftTab> tab = assistant_.activeProductDraftTab();
    const auto window = std::make_shared<OrderActionScope>(orderActionScopeOf(*tab));
    std::optional<NewOrder> order = unansweredOrderOf(*window);
    if (!order) {
        const OrderCreationSteps steps{
            .prepare = [&api = api_](const AiCreateOrderRequest& order,
                           const QString& id) { return postCreateOrderPrepare(api, order, id); },
            .confirm = [this, tab](const AiCreateOrderRequest& order, const QString& requestId,
                           const QString& token) { return createFromCalculation(tab, order, requestId, token); },
            .isCurrent = [tab, generation = tab->generation(),
                             card] { return isCreateOrderScopeCurrent(tab, generation, card); }};
        order = {
            window, std::make_shared<OrderCreation>(subjectOf(*tab->draft(), allSelections(*tab->draft())), steps)};
    }
    co_await finishCreation(*order);
}

Task<AiCreateOrderResult> DraftOrders::createFromCalculation(
    QPointer<AiProductDraftTab> tab, AiCreateOrderRequest order, QString requestId, QString token)
{
    if (tab)
        tab->noteOrdering();
    const AiCreateOrderResult result = co_await postCreateOrderConfirm(api_, order, requestId, token);
    if (result.idempotencyKey != order.idempotencyKey)
        throw FormatError(u"The answer is that to another confirmation"_s);
    const bool isSameDraft = tab && tab->draft() && tab->draft()->draftId == order.draftId
        && tab->calculationCard(); // gone as soon as the window is another one
    assistant_.showCreatedOrder(isSameDraft ? tab.data() : nullptr, result);
    co_return result;
}
