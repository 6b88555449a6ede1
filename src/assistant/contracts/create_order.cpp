#include "assistant/contracts/create_order.h"

#include "assistant/contracts/contract_table.h"
#include "assistant/contracts/order_words.h"

using namespace Qt::StringLiterals;

namespace {

constexpr Code<bool> creationStatuses[] = {{false, "created"_L1}, {true, "replayed"_L1}};

} // namespace

bool isCreateOrderPreparationReady(const AiCreateOrderPreparation& preparation)
{
    return preparation.status == AiOrderCreationConfirmationStatus::ready && preparation.product
        && preparation.calculation.status == AiProductCalculationStatus::ready && preparation.calculation.amount
        && preparation.calculation.blockers.isEmpty() && preparation.confirmationToken && preparation.expiresAt;
}

template <> QList<Field<AiCreateOrderRequest>> Contract<AiCreateOrderRequest>::fields()
{
    using R = AiCreateOrderRequest;
    return {
        constant<R>("contract_version"_L1, u"1"_s),
        field("conversation_id"_L1, &R::conversationId),
        field("production_id"_L1, &R::productionId),
        field("draft_id"_L1, &R::draftId),
        field("intent"_L1, &R::intent),
        field("selections"_L1, &R::selections),
        field("idempotency_key"_L1, &R::idempotencyKey),
        field("customer"_L1, &R::customer),
        field("order"_L1, &R::order),
    };
}

template <> QList<Field<AiCreateOrderEffect>> Contract<AiCreateOrderEffect>::fields()
{
    using R = AiCreateOrderEffect;
    return {
        field("creates_client"_L1, &R::createsClient),
        field("creates_order"_L1, &R::createsOrder),
        field("creates_first_item"_L1, &R::createsFirstItem),
        field("issues_commercial_offer"_L1, &R::issuesCommercialOffer),
        field("changes_existing_orders"_L1, &R::changesExistingOrders),
        field("message"_L1, &R::message),
    };
}

template <> bool Contract<AiCreateOrderEffect>::isConsistent(const AiCreateOrderEffect& effect)
{
    return effect.createsClient && effect.createsOrder && effect.createsFirstItem && !effect.issuesCommercialOffer
        && !effect.changesExistingOrders;
}

template <> QList<Field<AiCreateOrderPreparation>> Contract<AiCreateOrderPreparation>::fields()
{
    using R = AiCreateOrderPreparation;
    return {
        constant<R>("contract_version"_L1, u"1"_s),
        constant<R>("type"_L1, u"order_creation_confirmation"_s),
        field("conversation_id"_L1, &R::conversationId),
        field("request_id"_L1, &R::requestId),
        field("draft_id"_L1, &R::draftId),
        field("production_id"_L1, &R::productionId),
        field("idempotency_key"_L1, &R::idempotencyKey),
        field("status"_L1, &R::status, confirmationStatuses),
        field("customer"_L1, &R::customer),
        field("order"_L1, &R::order),
        field("product"_L1, &R::product),
        field("calculation"_L1, &R::calculation),
        field("effect"_L1, &R::effect),
        blankIsNothing(field("confirmation_token"_L1, &R::confirmationToken)),
        field("expires_at"_L1, &R::expiresAt),
    };
}

template <> bool Contract<AiCreateOrderPreparation>::isConsistent(const AiCreateOrderPreparation& preparation)
{
    const AiProductCalculationCard& card = preparation.calculation;
    const bool isCardHere = card.conversationId == preparation.conversationId && card.requestId == preparation.requestId
        && card.draftId == preparation.draftId && card.productionId == preparation.productionId && card.provenance
        && card.provenance->productionId == preparation.productionId;
    const bool isReady = preparation.status == AiOrderCreationConfirmationStatus::ready;
    return isCardHere && isReady == isCreateOrderPreparationReady(preparation)
        && isReady == (preparation.confirmationToken && preparation.expiresAt);
}

template <> QList<Field<AiCreateOrderResult>> Contract<AiCreateOrderResult>::fields()
{
    using R = AiCreateOrderResult;
    return {
        constant<R>("contract_version"_L1, u"1"_s),
        constant<R>("type"_L1, u"order_creation_result"_s),
        field("status"_L1, &R::isReplayed, creationStatuses),
        uuid(field("idempotency_key"_L1, &R::idempotencyKey)),
        uuid(checkedOnly<R, QString>("client_id"_L1)),
        uuid(field("order_id"_L1, &R::orderId)),
        uuid(checkedOnly<R, QString>("order_item_id"_L1)),
        loose(aboveZero(checkedOnly<R, int>("order_number"_L1))),
        orderNumber(field("order_number_display"_L1, &R::orderNumberDisplay)),
        field("route"_L1, &R::route),
        checkedOnly<R, QDateTime>("created_at"_L1),
    };
}

template <> bool Contract<AiCreateOrderResult>::isConsistent(const AiCreateOrderResult& result)
{
    return result.route == u"/orders/"_s + result.orderId;
}
