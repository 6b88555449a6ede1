#pragma once

#include "assistant/contracts/order_action_requests.h"
#include "assistant/drafts/product_draft_tab.h"

// A draft as the server's calculator ("Core") had confirmed it when the member began to order it. What is prepared
// counts only while the tab still holds exactly that.
struct OrderActionScope {
    QPointer<AiProductDraftTab> tab;
    int generation = 0; // of the tab
    AiDraftArtifactContext context;
    AiProductDraft draft;
    QString baseFingerprint; // of the draft's confirmed state
    AiWorkspaceReplaceResponse workspace;
};

// Valid, and warnings at most. What the draft still asks for may have been drawn by hand: then Core alone judges.
bool isDraftComplete(const AiProductDraftTab& tab);
bool isBuildable(const AiWorkspaceReplaceResponse& workspace); // Core has nothing against it

// Whether Core has confirmed the draft as the member sees it, and could build it.
bool isDraftReadyForOrderAction(const AiProductDraftTab& tab);
OrderActionScope orderActionScopeOf(AiProductDraftTab& tab); // of a draft that is ready
bool isSameWindow(const OrderActionScope& one, const OrderActionScope& other);
bool isSameWindowShown(const OrderActionScope& scope); // by its tab, however long ago that was
bool isOrderActionScopeCurrent(const OrderActionScope& scope);
// Core may have corrected the same draft since: what is prepared next is what stands in the tab now.
void renewOrderActionScope(OrderActionScope& scope);

// What is said about the order itself is added by the caller.
AiWorkspaceActionRequest buildWorkspaceActionRequest(
    const OrderActionScope& scope, AiWorkspaceOrderOperation operation, const QString& idempotencyKey);

// Whether the answers are those to this request.
bool validateActionPreparation(
    const AiWorkspaceActionPreparation& preparation, const AiWorkspaceActionRequest& request, const QString& requestId);
bool validateActionResult(const AiWorkspaceActionRequest& request, const AiWorkspaceActionResult& result);
