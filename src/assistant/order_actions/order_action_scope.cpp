#include "assistant/order_actions/order_action_scope.h"

#include <algorithm>

using namespace Qt::StringLiterals;

bool isDraftComplete(const AiProductDraftTab& tab)
{
    const AiProductDraft& draft = tab.draft().value();
    return tab.construction().hasManualEdits()
        || (draft.preview && draft.status == AiProductDraftStatus::valid
            && std::ranges::all_of(draft.validationIssues, &AiDraftIssue::isWarning));
}

bool isBuildable(const AiWorkspaceReplaceResponse& workspace)
{
    return workspace.readiness.status == "ready"_L1 && workspace.resolvedStatus == "ready"_L1;
}

bool isDraftReadyForOrderAction(const AiProductDraftTab& tab)
{
    const DraftConstruction& construction = tab.construction();
    const auto& workspace = construction.confirmedWorkspace();
    if (!tab.hasUnexpiredDraft() || tab.isClarificationPending() || !workspace || construction.hasUnconfirmedEdits()
        || construction.isConfirming())
        return false;
    const AiProductDraft& draft = *tab.draft();
    return isDraftComplete(tab) && isBuildable(*workspace) && workspace->conversationId == draft.conversationId
        && workspace->draftId == draft.draftId && workspace->productionId == draft.productionId;
}

OrderActionScope orderActionScopeOf(AiProductDraftTab& tab)
{
    return {.tab = &tab,
        .generation = tab.generation(),
        .context = tab.artifactContext(),
        .draft = tab.draft().value(),
        .baseFingerprint = tab.stateFingerprint(),
        .workspace = tab.construction().confirmedWorkspace().value()};
}

bool isSameWindow(const OrderActionScope& one, const OrderActionScope& other)
{
    return one.tab == other.tab && one.workspace.candidateFingerprint == other.workspace.candidateFingerprint;
}

bool isSameWindowShown(const OrderActionScope& scope)
{
    if (!scope.tab)
        return false;
    const DraftConstruction& construction = scope.tab->construction();
    const auto& workspace = construction.confirmedWorkspace();
    return workspace && workspace->candidateFingerprint == scope.workspace.candidateFingerprint
        && !construction.hasUnconfirmedEdits();
}

bool isOrderActionScopeCurrent(const OrderActionScope& scope)
{
    return isSameWindowShown(scope) && scope.tab->isCurrent(scope.generation) && scope.tab->hasUnexpiredDraft()
        && !scope.tab->construction().isConfirming()
        && scope.tab->construction().confirmedWorkspace()->projectionFingerprint
        == scope.workspace.projectionFingerprint;
}

void renewOrderActionScope(OrderActionScope& scope)
{
    if (scope.tab && !isOrderActionScopeCurrent(scope) && isDraftReadyForOrderAction(*scope.tab)
        && scope.tab->draft()->draftId == scope.draft.draftId)
        scope = orderActionScopeOf(*scope.tab);
}

AiWorkspaceActionRequest buildWorkspaceActionRequest(
    const OrderActionScope& scope, AiWorkspaceOrderOperation operation, const QString& idempotencyKey)
{
    return {.operation = operation,
        .conversationId = scope.draft.conversationId,
        .productionId = scope.draft.productionId,
        .draftId = scope.draft.draftId,
        .artifactContext = scope.context,
        .baseFingerprint = scope.baseFingerprint,
        .candidateFingerprint = scope.workspace.candidateFingerprint,
        .projectionFingerprint = scope.workspace.projectionFingerprint,
        .replacement = scope.workspace.candidate,
        .idempotencyKey = idempotencyKey};
}

// The ids and the origin that the answer echoes were compared when it arrived.
bool validateActionPreparation(
    const AiWorkspaceActionPreparation& preparation, const AiWorkspaceActionRequest& request, const QString& requestId)
{
    const std::optional<AiEligibleOrder>& target = preparation.target;
    return preparation.operation == request.operation && preparation.requestId == requestId
        && preparation.idempotencyKey == request.idempotencyKey
        && preparation.candidateFingerprint == request.candidateFingerprint
        && preparation.projectionFingerprint == request.projectionFingerprint
        && target.has_value() == request.targetOrderId.has_value()
        && (!target || (target->orderId == request.targetOrderId && target->revision == request.expectedOrderRevision));
}

bool validateActionResult(const AiWorkspaceActionRequest& request, const AiWorkspaceActionResult& result)
{
    return result.operation == request.operation && result.idempotencyKey == request.idempotencyKey
        && (!request.targetOrderId || result.orderId == request.targetOrderId);
}
