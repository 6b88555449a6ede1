#pragma once

#include "assistant/contracts/create_order.h"

// A construction and a calculation become an order in one and the same dialog: the answers about the construction in
// the form of those about the calculation. Throw for an answer about an order that exists already.
AiProductCalculationCard toCalculationCard(const AiWorkspaceActionPreparation& preparation);
AiCreateOrderPreparation toCreateOrderPreparation(
    const AiWorkspaceActionPreparation& preparation, const AiCreateOrderRequest& request);
AiCreateOrderResult toCreateOrderResult(const AiWorkspaceActionResult& result);
