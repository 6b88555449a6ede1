#include "assistant/order_actions/order_action_gate.h"

#include "assistant/assistant_controller.h"
#include "assistant/order_actions/order_action_scope.h"

using namespace Qt::StringLiterals;

OrderActionFacts orderActionFactsOf(const AiAssistantController& assistant)
{
    const AiProductDraftTab* tab = assistant.activeProductDraftTab();
    if (!tab || !tab->draft())
        return {};
    const DraftConstruction& construction = tab->construction();
    const auto& workspace = construction.confirmedWorkspace();
    return {.isBusy = assistant.isBusy(),
        .isClarificationPending = tab->isClarificationPending(),
        .hasDraft = true,
        .isDraftComplete = isDraftComplete(*tab),
        .isDraftExpired = tab->hasExpiredDraft(),
        .isBeingConfirmed = construction.hasUnconfirmedEdits() || construction.isConfirming(),
        .hasConfirmedState = !tab->stateFingerprint().isEmpty(),
        .isBlockedByCore = workspace && !isBuildable(*workspace)};
}

bool canRunOrderActions(const OrderActionFacts& facts)
{
    return !facts.isBusy && !facts.isClarificationPending && facts.hasDraft && facts.hasConfirmedState
        && orderActionBlockReason(facts).isEmpty();
}

QString orderActionBlockReason(const OrderActionFacts& facts)
{
    const QString blockers = u"Устраните блокеры Core перед действием с заказом."_s;
    if (!facts.hasDraft)
        return {};
    if (facts.isDraftExpired) // nothing else can be mended then
        return u"Черновик устарел. Создайте новый."_s;
    if (!facts.isDraftComplete)
        return blockers;
    if (facts.isBeingConfirmed)
        return u"Дождитесь подтверждения текущей конструкции Core."_s;
    return facts.isBlockedByCore ? blockers : QString();
}
