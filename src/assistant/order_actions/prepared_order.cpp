/*
 * Turns answers about a workspace action into the types that the dialog for a new order reads. The
 * functions copy fields and share no state; toCreateOrderPreparation() gets its calculation from
 * toCalculationCard().
 */
#include "assistant/order_actions/prepared_order.h"

AiProductCalculationCard toCalculationCard(const AiWorkspaceActionPreparation& preparation)
{
    const AiWorkspaceActionCalculation& calculation = preparation.calculation;
    const bool isReady = isActionCalculationReady(calculation);
    // The line total is read only when the calculation is ready. Otherwise the amount stays empty
    // and the status is incomplete, so the two agree.
    return {.conversationId = preparation.conversationId,
        .requestId = preparation.requestId,
        .draftId = preparation.draftId,
        .productionId = preparation.productionId,
        .status = isReady ? AiProductCalculationStatus::ready : AiProductCalculationStatus::incomplete,
        .resolvedStatus = calculation.resolvedStatus,
        .pricingStatus = calculation.pricingStatus,
        .amount = isReady ? std::optional(AiCalculationAmount{*calculation.lineTotal}) : std::nullopt,
        .blockers = calculation.blockers};
}

AiCreateOrderPreparation toCreateOrderPreparation(
    const AiWorkspaceActionPreparation& preparation, const AiCreateOrderRequest& request)
{
    if (preparation.operation != AiWorkspaceOrderOperation::createOrder)
        throw std::logic_error("Only create_order can bridge to PII dialog");
    // Customer and order come from the request, so comparing them with that same request matches
    // by construction; the ids and the key come from the answer and can differ. The three flags of
    // the effect are fixed, because only createOrder gets past the check above.
    return {.conversationId = preparation.conversationId,
        .requestId = preparation.requestId,
        .draftId = preparation.draftId,
        .productionId = preparation.productionId,
        .idempotencyKey = preparation.idempotencyKey,
        .status = isPreparationReady(preparation) ? AiOrderCreationConfirmationStatus::ready
                                                  : AiOrderCreationConfirmationStatus::blocked,
        .customer = request.customer,
        .order = request.order,
        .product = preparation.product,
        .calculation = toCalculationCard(preparation),
        .effect = {.createsClient = true,
            .createsOrder = true,
            .createsFirstItem = true,
            .message = preparation.effect.message},
        .confirmationToken = preparation.confirmationToken,
        .expiresAt = preparation.expiresAt};
}

AiCreateOrderResult toCreateOrderResult(const AiWorkspaceActionResult& result)
{
    // A result without a client is refused as well, although the client's id is not passed on.
    if (result.operation != AiWorkspaceOrderOperation::createOrder || !result.clientId)
        throw std::logic_error("Only create_order has a legacy dialog result");
    return {.isReplayed = result.status == AiWorkspaceActionStatus::replayed,
        .idempotencyKey = result.idempotencyKey,
        .orderId = result.orderId,
        .orderNumberDisplay = result.orderNumberDisplay,
        .route = result.route};
}
