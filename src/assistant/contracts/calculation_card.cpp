#include "assistant/contracts/calculation_card.h"

#include "assistant/contracts/contract_table.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

constexpr Code<AiProductCalculationStatus> calculationStatuses[] = {
    {AiProductCalculationStatus::ready, "ready"_L1},
    {AiProductCalculationStatus::partial, "partial"_L1},
    {AiProductCalculationStatus::incomplete, "incomplete"_L1},
};
static_assert(isComplete(calculationStatuses));
constexpr Code<AiProductResolvedStatus> resolvedStatuses[] = {
    {AiProductResolvedStatus::ready, "ready"_L1},
    {AiProductResolvedStatus::needsReview, "needs_review"_L1},
    {AiProductResolvedStatus::blocked, "blocked"_L1},
    {AiProductResolvedStatus::notBuilt, "not_built"_L1},
};
static_assert(isComplete(resolvedStatuses));
constexpr Code<AiProductPricingStatus> pricingStatuses[] = {
    {AiProductPricingStatus::ready, "price_ready"_L1},
    {AiProductPricingStatus::partial, "price_partial"_L1},
    {AiProductPricingStatus::incomplete, "price_incomplete"_L1},
    {AiProductPricingStatus::notCalculated, "not_calculated"_L1},
};
static_assert(isComplete(pricingStatuses));
constexpr Code<bool> calculationSeverities[] = {{true, "error"_L1}, {false, "warning"_L1}};

template <typename R> Field<R> price(Field<R> field)
{
    const auto isPossible = [](const QJsonValue& value) { return value.toDouble() >= 0 && value.toDouble() <= 1e9; };
    return checked(isPossible, "is no possible price", std::move(field));
}

} // namespace

QString reasonLines(const QList<AiCalculationReason>& reasons)
{
    QStringList lines;
    for (const AiCalculationReason& reason : reasons)
        lines << u"• "_s + reason.message;
    return lines.join(u'\n');
}

template <> QList<Field<AiCalculationAmount>> Contract<AiCalculationAmount>::fields()
{
    using R = AiCalculationAmount;
    return {
        constant<R>("currency"_L1, u"RUB"_s),
        constant<R>("quantity"_L1, 1),
        price(checkedOnly<R, double>("unit_price"_L1)),
        price(field("total_price"_L1, &R::totalPrice)),
    };
}

template <> QList<Field<AiCalculationReason>> Contract<AiCalculationReason>::fields()
{
    using R = AiCalculationReason;
    return {
        checkedOnly<R, QString>("code"_L1),
        field("message"_L1, &R::message),
        field("severity"_L1, &R::isError, calculationSeverities),
        oneOf({"product_draft"_L1, "resolved_core"_L1, "pricing_engine_v2"_L1}, checkedOnly<R, QString>("source"_L1)),
    };
}

template <> QList<Field<AiCalculationProvenance>> Contract<AiCalculationProvenance>::fields()
{
    using R = AiCalculationProvenance;
    return {
        field("resolved_builder_version"_L1, &R::resolvedBuilderVersion),
        constant<R>("pricing_engine"_L1, u"pricing_engine_v2"_s),
        field("pricing_category"_L1, &R::pricingCategory),
        field("production_id"_L1, &R::productionId),
        checkedOnly<R, QString>("profile_system_id"_L1),
        checkedOnly<R, QString>("glass_type_id"_L1),
        checkedOnly<R, std::optional<QString>>("hardware_system_id"_L1),
    };
}

template <> QList<Field<AiProductCalculationCard>> Contract<AiProductCalculationCard>::fields()
{
    using R = AiProductCalculationCard;
    return {
        constant<R>("contract_version"_L1, u"1"_s),
        constant<R>("type"_L1, u"calculation_card"_s),
        field("conversation_id"_L1, &R::conversationId),
        field("request_id"_L1, &R::requestId),
        field("draft_id"_L1, &R::draftId),
        field("production_id"_L1, &R::productionId),
        field("status"_L1, &R::status, calculationStatuses),
        field("resolved_status"_L1, &R::resolvedStatus, resolvedStatuses),
        field("pricing_status"_L1, &R::pricingStatus, pricingStatuses),
        field("amount"_L1, &R::amount),
        atMost(50, field("warnings"_L1, &R::warnings)),
        atMost(50, field("blockers"_L1, &R::blockers)),
        field("provenance"_L1, &R::provenance),
        checkedOnly<R, QDateTime>("calculated_at"_L1),
    };
}

template <> bool Contract<AiProductCalculationCard>::isConsistent(const AiProductCalculationCard& card)
{
    const bool isComplete = card.status == AiProductCalculationStatus::ready
        && card.resolvedStatus == AiProductResolvedStatus::ready && card.pricingStatus == AiProductPricingStatus::ready
        && card.blockers.isEmpty();
    const bool isBuilt = card.resolvedStatus != AiProductResolvedStatus::notBuilt;
    return std::ranges::none_of(card.warnings, &AiCalculationReason::isError)
        && std::ranges::all_of(card.blockers, &AiCalculationReason::isError) && card.amount.has_value() == isComplete
        && (isComplete || card.status != AiProductCalculationStatus::ready) && card.provenance.has_value() == isBuilt
        && (isBuilt || card.pricingStatus == AiProductPricingStatus::notCalculated);
}
