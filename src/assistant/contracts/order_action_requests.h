#pragma once

#include "assistant/contracts/ask_ai.h"
#include "assistant/contracts/create_order.h"

// A draft becomes an order, or a position of one. Both ways take two steps: `prepare` only calculates and answers with
// a token; `confirm` with that token writes. Neither repeats anything by itself.

Task<AiWorkspaceActionPreparation> postWorkspaceActionPrepare(
    ApiClient& api, AiWorkspaceActionRequest request, QString requestId);
Task<AiWorkspaceActionResult> postWorkspaceActionConfirm(
    ApiClient& api, AiWorkspaceActionRequest request, QString requestId, QString confirmationToken);
// The orders that a draft of this production may be added to.
Task<AiEligibleOrdersPage> fetchEligibleOrders(
    ApiClient& api, QString productionId, QString search, int skip, int limit);

Task<AiCreateOrderPreparation> postCreateOrderPrepare(ApiClient& api, AiCreateOrderRequest request, QString requestId);
Task<AiCreateOrderResult> postCreateOrderConfirm(
    ApiClient& api, AiCreateOrderRequest request, QString requestId, QString confirmationToken);
