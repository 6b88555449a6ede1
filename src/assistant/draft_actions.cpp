#include "assistant/assistant_controller.h"
#include "assistant/order_actions/order_action_gate.h"
#include "assistant/order_actions/order_action_scope.h"

// What the buttons of a draft do. The words go through `routeAssistantMessage`.

AiProductDraftTab* AiAssistantController::idleDraftTab() const
{
    AiProductDraftTab* tab = activeProductDraftTab();
    return tab && canChat_ && !isBusy() && !tab->isClarificationPending() && tab->hasUnexpiredDraft() ? tab : nullptr;
}

Task<> AiAssistantController::calculateDraft()
{
    if (AiProductDraftTab* tab = idleDraftTab())
        co_await tab->calculateDraft();
}

Task<> AiAssistantController::resolveDraftChoice(AiProductCatalogField field, QString candidateId)
{
    if (AiProductDraftTab* tab = idleDraftTab())
        co_await tab->resolveDraftChoice(field, candidateId);
}

void AiAssistantController::promptExactChoice()
{
    if (AiProductDraftTab* tab = idleDraftTab())
        tab->promptExactChoice();
}

void AiAssistantController::editDraftByText()
{
    if (AiProductDraftTab* tab = idleDraftTab())
        tab->editDraftByText();
}

// Asked again: the button may have been pressed just as Core began to check.
bool AiAssistantController::mayOrderNow() const
{
    const OrderActionFacts facts = orderActionFactsOf(*this);
    if (const QString reason = orderActionBlockReason(facts); !reason.isEmpty())
        notices_.tell(reason, TopToastType::warning);
    return canRunOrderActions(facts);
}

void AiAssistantController::createOrderFromDraft()
{
    if (mayOrderNow())
        emit newOrderWanted();
}

void AiAssistantController::addDraftToOrder()
{
    if (mayOrderNow())
        emit orderPositionWanted();
}

// The draft may have changed or gone since: then the chat tells it.
void AiAssistantController::showOrderResult(const OrderActionScope& ordered, const AiWorkspaceActionResult& result)
{
    if (isOrderActionScopeCurrent(ordered))
        ordered.tab->setOrderResult(result);
    else
        conversation_.appendChatMessage(makeMessage(AiConversationRole::assistant, AiOrderActionResultBlock{result}));
}

void AiAssistantController::showCreatedOrder(AiProductDraftTab* tab, const AiCreateOrderResult& result)
{
    if (tab)
        tab->clearActiveDraft();
    conversation_.appendChatMessage(makeMessage(AiConversationRole::assistant, AiOrderCreatedBlock{result}));
}

Task<> AiAssistantController::openResultCommercialPreview(AiWorkspaceActionResult result)
{
    co_await openCurrentCommercialPreview(result.orderId, result.orderRevision);
}

Task<> AiAssistantController::cancelActiveDraft()
{
    return dismissTab(tabs_.activeTabId());
}

Task<std::optional<AiWorkspaceReadResponse>> AiAssistantController::askHardwareCompositionAndPrices()
{
    AiProductDraftTab* tab = activeProductDraftTab();
    if (!tab || isBusy() || !tab->hasUnexpiredDraft())
        co_return std::nullopt;
    co_return co_await tab->readHardwareComposition();
}
