#include "assistant/contracts/workspace_action.h"

#include "assistant/contracts/contract_table.h"
#include "assistant/contracts/order_words.h"

using namespace Qt::StringLiterals;

namespace {

constexpr Code<AiWorkspaceOrderOperation> orderOperations[] = {
    {AiWorkspaceOrderOperation::createOrder, "create_order"_L1},
    {AiWorkspaceOrderOperation::addToOrder, "add_to_order"_L1},
};
static_assert(isComplete(orderOperations));
constexpr Code<AiProductResolvedStatus> coreResolvedStatuses[] = {
    {AiProductResolvedStatus::ready, "ready"_L1},
    {AiProductResolvedStatus::needsReview, "needs_review"_L1},
    {AiProductResolvedStatus::blocked, "blocked"_L1},
};
constexpr Code<AiProductPricingStatus> corePricingStatuses[] = {
    {AiProductPricingStatus::ready, "ready"_L1},
    {AiProductPricingStatus::partial, "partial"_L1},
    {AiProductPricingStatus::incomplete, "incomplete"_L1},
};
constexpr Code<AiWorkspaceActionStatus> actionStatuses[] = {
    {AiWorkspaceActionStatus::created, "created"_L1},
    {AiWorkspaceActionStatus::added, "added"_L1},
    {AiWorkspaceActionStatus::replayed, "replayed"_L1},
};
static_assert(isComplete(actionStatuses));

bool isCreating(AiWorkspaceOrderOperation operation)
{
    return operation == AiWorkspaceOrderOperation::createOrder;
}

} // namespace

bool isActionCalculationReady(const AiWorkspaceActionCalculation& calculation)
{
    return calculation.status == AiOrderCreationConfirmationStatus::ready
        && calculation.resolvedStatus == AiProductResolvedStatus::ready
        && calculation.pricingStatus == AiProductPricingStatus::ready && calculation.unitPrice && calculation.lineTotal
        && calculation.orderTotal && calculation.blockers.isEmpty();
}

bool isPreparationReady(const AiWorkspaceActionPreparation& preparation)
{
    return preparation.status == AiOrderCreationConfirmationStatus::ready
        && isActionCalculationReady(preparation.calculation) && preparation.confirmationToken && preparation.expiresAt;
}

template <> QList<Field<AiWorkspaceActionRequest>> Contract<AiWorkspaceActionRequest>::fields()
{
    using R = AiWorkspaceActionRequest;
    return {
        constant<R>("contract_version"_L1, u"1"_s),
        field("operation"_L1, &R::operation, orderOperations),
        field("conversation_id"_L1, &R::conversationId),
        field("production_id"_L1, &R::productionId),
        field("draft_id"_L1, &R::draftId),
        field("artifact_context"_L1, &R::artifactContext),
        field("base_fingerprint"_L1, &R::baseFingerprint),
        field("candidate_fingerprint"_L1, &R::candidateFingerprint),
        field("projection_fingerprint"_L1, &R::projectionFingerprint),
        field("replacement"_L1, &R::replacement),
        field("idempotency_key"_L1, &R::idempotencyKey),
        field("customer"_L1, &R::customer),
        field("order"_L1, &R::order),
        field("target_order_id"_L1, &R::targetOrderId),
        field("expected_order_revision"_L1, &R::expectedOrderRevision),
    };
}

template <> bool Contract<AiWorkspaceActionRequest>::isConsistent(const AiWorkspaceActionRequest& request)
{
    const bool isCreated = isCreating(request.operation);
    return request.customer.has_value() == isCreated && request.order.has_value() == isCreated
        && request.targetOrderId.has_value() != isCreated && request.expectedOrderRevision.has_value() != isCreated;
}

template <> QList<Field<AiPreparedProduct>> Contract<AiPreparedProduct>::fields()
{
    using R = AiPreparedProduct;
    return {
        constantText<R>("product_type"_L1, u"window"_s),
        loose(field("width_mm"_L1, &R::widthMm)),
        loose(field("height_mm"_L1, &R::heightMm)),
        field("profile_label"_L1, &R::profileLabel),
        field("glass_label"_L1, &R::glassLabel),
        blankIsNothing(field("hardware_label"_L1, &R::hardwareLabel)),
        field("finish_label"_L1, &R::finishLabel),
    };
}

template <> bool Contract<AiPreparedProduct>::isConsistent(const AiPreparedProduct& product)
{
    return product.widthMm > 0 && product.heightMm > 0;
}

template <> QList<Field<AiEligibleOrder>> Contract<AiEligibleOrder>::fields()
{
    using R = AiEligibleOrder;
    return {
        uuid(field("order_id"_L1, &R::orderId)),
        aboveZero(checkedOnly<R, int>("order_number"_L1)),
        orderNumber(field("order_number_display"_L1, &R::orderNumberDisplay)),
        field("client_display_name"_L1, &R::clientDisplayName),
        field("status"_L1, &R::status),
        uuid(field("production_id"_L1, &R::productionId)),
        aboveZero(field("revision"_L1, &R::revision)),
    };
}

template <> QList<Field<AiEligibleOrdersPage>> Contract<AiEligibleOrdersPage>::fields()
{
    using R = AiEligibleOrdersPage;
    const auto isPageSize = [](const QJsonValue& value) { return value.toDouble() >= 1 && value.toDouble() <= 100; };
    return {
        constant<R>("contract_version"_L1, u"1"_s),
        field("items"_L1, &R::items),
        field("total"_L1, &R::total),
        field("skip"_L1, &R::skip),
        checked(isPageSize, "is no size of a page", checkedOnly<R, int>("limit"_L1)),
    };
}

template <> bool Contract<AiEligibleOrdersPage>::isConsistent(const AiEligibleOrdersPage& page)
{
    return page.total >= 0 && page.skip >= 0;
}

template <> QList<Field<AiWorkspaceActionCalculation>> Contract<AiWorkspaceActionCalculation>::fields()
{
    using R = AiWorkspaceActionCalculation;
    return {
        field("status"_L1, &R::status, confirmationStatuses),
        field("resolved_status"_L1, &R::resolvedStatus, coreResolvedStatuses),
        field("pricing_status"_L1, &R::pricingStatus, corePricingStatuses),
        field("unit_price"_L1, &R::unitPrice),
        field("line_total"_L1, &R::lineTotal),
        field("order_total"_L1, &R::orderTotal),
        field("blockers"_L1, &R::blockers),
    };
}

template <> bool Contract<AiWorkspaceActionCalculation>::isConsistent(const AiWorkspaceActionCalculation& calculation)
{
    const bool hasAll = calculation.unitPrice && calculation.lineTotal && calculation.orderTotal;
    const bool hasAny = calculation.unitPrice || calculation.lineTotal || calculation.orderTotal;
    return hasAll == isActionCalculationReady(calculation)
        && (calculation.status == AiOrderCreationConfirmationStatus::ready || !hasAny);
}

template <> QList<Field<AiWorkspaceActionEffect>> Contract<AiWorkspaceActionEffect>::fields()
{
    using R = AiWorkspaceActionEffect;
    return {
        checkedOnly<R, bool>("creates_client"_L1),
        checkedOnly<R, bool>("creates_order"_L1),
        checkedOnly<R, bool>("creates_item"_L1),
        checkedOnly<R, bool>("changes_existing_order"_L1),
        checkedOnly<R, bool>("issues_commercial_offer"_L1),
        checkedOnly<R, bool>("commercial_offer_unchanged"_L1),
        field("message"_L1, &R::message),
    };
}

template <> QList<Field<AiWorkspaceActionPreparation>> Contract<AiWorkspaceActionPreparation>::fields()
{
    using R = AiWorkspaceActionPreparation;
    return {
        constant<R>("contract_version"_L1, u"1"_s),
        constant<R>("type"_L1, u"workspace_order_action_confirmation"_s),
        field("operation"_L1, &R::operation, orderOperations),
        field("conversation_id"_L1, &R::conversationId),
        field("request_id"_L1, &R::requestId),
        uuid(field("production_id"_L1, &R::productionId)),
        uuid(field("draft_id"_L1, &R::draftId)),
        uuid(field("idempotency_key"_L1, &R::idempotencyKey)),
        field("origin"_L1, &R::origin),
        fingerprint(field("candidate_fingerprint"_L1, &R::candidateFingerprint)),
        fingerprint(field("projection_fingerprint"_L1, &R::projectionFingerprint)),
        fingerprint(checkedOnly<R, QString>("resolved_fingerprint"_L1)),
        fingerprint(checkedOnly<R, QString>("calculation_fingerprint"_L1)),
        field("status"_L1, &R::status, confirmationStatuses),
        field("product"_L1, &R::product),
        field("calculation"_L1, &R::calculation),
        field("target"_L1, &R::target),
        field("effect"_L1, &R::effect),
        blankIsNothing(field("confirmation_token"_L1, &R::confirmationToken)),
        field("expires_at"_L1, &R::expiresAt),
    };
}

template <> bool Contract<AiWorkspaceActionPreparation>::isConsistent(const AiWorkspaceActionPreparation& preparation)
{
    const std::optional<AiDraftStateRef>& state = preparation.origin.state;
    const bool isOriginHere = state && state->conversationId == preparation.conversationId
        && state->productionId == preparation.productionId && state->draftId == preparation.draftId
        && state->workspaceFingerprint == preparation.candidateFingerprint;
    const bool mayBeDone = preparation.status == AiOrderCreationConfirmationStatus::ready
        && isActionCalculationReady(preparation.calculation);
    return isOriginHere && preparation.target.has_value() != isCreating(preparation.operation)
        && mayBeDone == (preparation.confirmationToken && preparation.expiresAt);
}

template <> QList<Field<AiWorkspaceActionResult>> Contract<AiWorkspaceActionResult>::fields()
{
    using R = AiWorkspaceActionResult;
    return {
        constant<R>("contract_version"_L1, u"1"_s),
        constant<R>("type"_L1, u"workspace_order_action_result"_s),
        field("operation"_L1, &R::operation, orderOperations),
        field("status"_L1, &R::status, actionStatuses),
        uuid(field("idempotency_key"_L1, &R::idempotencyKey)),
        uuid(field("client_id"_L1, &R::clientId)),
        uuid(field("order_id"_L1, &R::orderId)),
        uuid(field("order_item_id"_L1, &R::orderItemId)),
        aboveZero(field("order_number"_L1, &R::orderNumber)),
        orderNumber(field("order_number_display"_L1, &R::orderNumberDisplay)),
        aboveZero(field("position_number"_L1, &R::positionNumber)),
        aboveZero(field("order_revision"_L1, &R::orderRevision)),
        field("route"_L1, &R::route),
        checkedOnly<R, bool>("commercial_offer_unchanged"_L1),
        field("created_at"_L1, &R::createdAt),
    };
}

template <> bool Contract<AiWorkspaceActionResult>::isConsistent(const AiWorkspaceActionResult& result)
{
    return result.route == u"/orders/"_s + result.orderId
        && result.clientId.has_value() == isCreating(result.operation);
}
