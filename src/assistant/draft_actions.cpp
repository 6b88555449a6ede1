#include "assistant/assistant_controller.h"
#include "assistant/order_actions/order_action_gate.h"
#include "assistant/order_actions/order_action_scope.h"

using namespace Qt::StringLiterals;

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

// The press may have taken a size from its field on the drawing: whoever orders waits until Core has checked it.
Task<bool> AiAssistantController::checkBeforeOrder()
{
    AiProductDraftTab* tab = activeProductDraftTab();
    if (!tab || !tab->construction().position().takeTyped())
        co_return false;
    OrderActionFacts facts = orderActionFactsOf(*this);
    facts.isBeingConfirmed = false;
    if (const QString reason = orderActionBlockReason(facts); !reason.isEmpty())
        notices_.tell(reason, TopToastType::warning);
    co_return canRunOrderActions(facts) && co_await confirmUnsentWords();
}

// Typed while the assistant was at work, perhaps: the window doesn't know of them.
Task<bool> AiAssistantController::confirmUnsentWords()
{
    const QString tabId = tabs_.activeTabId();
    const QString words = activeProductDraftTab()->unsentWords();
    if (words.isEmpty())
        co_return true;
    const bool isMeant = co_await dialogs_.confirm({.title = u"Заказать без последнего сообщения?"_s,
        .text = u"Оно ещё не отправлено, и в изделии его нет: «%1»"_s.arg(words),
        .confirmText = u"Заказать без него"_s,
        .cancelText = u"Вернуться"_s});
    co_return tabId == tabs_.activeTabId() && isMeant;
}

Task<> AiAssistantController::createOrderFromDraft()
{
    if (co_await checkBeforeOrder())
        emit newOrderWanted();
}

Task<> AiAssistantController::addDraftToOrder()
{
    if (co_await checkBeforeOrder())
        emit orderPositionWanted();
}

// Beside the window that was ordered. Its draft may be another one by now, or gone: then the chat tells it.
void AiAssistantController::showOrderResult(const OrderActionScope& ordered, const AiWorkspaceActionResult& result)
{
    if (isSameWindowShown(ordered))
        ordered.tab->setOrderResult(result);
    else
        conversation_.appendMessageForTab(makeMessage(AiConversationRole::assistant, AiOrderActionResultBlock{result}),
            ordered.tab ? ordered.tab->id() : QString());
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
