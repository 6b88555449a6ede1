#include "assistant/contracts/product_turn.h"

#include "assistant/contracts/contract_table.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

constexpr Code<AiProductTurnOutcome> turnOutcomes[] = {
    {AiProductTurnOutcome::applied, "applied"_L1},
    {AiProductTurnOutcome::clarification, "clarification"_L1},
    {AiProductTurnOutcome::noChange, "no_change"_L1},
    {AiProductTurnOutcome::unavailable, "unavailable"_L1},
};
static_assert(isComplete(turnOutcomes));

constexpr auto clarificationIdPrefix = "clarification_id:"_L1;
constexpr auto clarificationMarker = "clarification_required"_L1;

AiProviderStatus readProviderStatus(const QJsonValue& value, const ContractPlace&)
{
    return parseAiProviderStatus(value);
}

bool isClarificationId(const QString& entry)
{
    return isLowerHex(entry.sliced(clarificationIdPrefix.size()), 32);
}

bool areRemarksConsistent(const AiProductTurnResponse& turn)
{
    const auto isId = [](const QString& entry) { return entry.startsWith(clarificationIdPrefix); };
    const auto ids = std::ranges::count_if(turn.rejectedFields, isId);
    const bool isMarked = hasClarificationRequired(turn);
    if (ids != (isMarked ? 1 : 0) || (isMarked && !isClarificationId(*clarificationIdOf(turn))))
        return false;
    return turn.outcome == AiProductTurnOutcome::clarification
        ? isMarked
        : turn.outcome != AiProductTurnOutcome::noChange || !isMarked;
}

// The draft, its receipt and the answer around them speak of the same thing.
bool isApplied(const AiProductTurnResponse& turn)
{
    if (!turn.draft || !turn.appliedReceipt)
        return false;
    const AiProductDraft& draft = *turn.draft;
    const AiAppliedReceipt& receipt = *turn.appliedReceipt;
    const bool isReceiptOfTurn = receipt.conversationId == turn.conversationId
        && receipt.turnRequestId == turn.requestId && receipt.productionId == turn.productionId
        && receipt.draftId == draft.draftId;
    const bool isDraftOfTurn = draft.conversationId == turn.conversationId && draft.productionId == turn.productionId;
    const bool isOriginOfDraft = turn.contractVersion == 1
        || (turn.origin && turn.origin->state && turn.origin->state->draftId == draft.draftId);
    return isReceiptOfTurn && isDraftOfTurn && isOriginOfDraft;
}

} // namespace

template <> QList<Field<AiTurnUnavailable>> Contract<AiTurnUnavailable>::fields()
{
    using R = AiTurnUnavailable;
    return {
        field("code"_L1, &R::code),
        field("message"_L1, &R::message),
        field("retryable"_L1, &R::retryable),
    };
}

template <> QList<Field<AiAppliedReceipt>> Contract<AiAppliedReceipt>::fields()
{
    using R = AiAppliedReceipt;
    const auto distinctTexts = [](QLatin1StringView key) {
        return checked([](const QJsonValue& value) { return !value.toArray().isEmpty(); }, "is empty",
            checkedOnly<R>(key, readDistinctTextList));
    };
    return {
        constantText<R>("contract_version"_L1, u"1"_s),
        field("conversation_id"_L1, &R::conversationId),
        field("turn_request_id"_L1, &R::turnRequestId),
        field("production_id"_L1, &R::productionId),
        field("draft_id"_L1, &R::draftId),
        fingerprint(checkedOnly<R, QString>("base_intent_fingerprint"_L1)),
        fingerprint(checkedOnly<R, QString>("resolved_intent_fingerprint"_L1)),
        fingerprint(checkedOnly<R, QString>("artifact_fingerprint"_L1)),
        distinctTexts("applied_fields"_L1),
        distinctTexts("summaries"_L1),
    };
}

template <> QList<Field<AiProductTurnResponse>> Contract<AiProductTurnResponse>::fields()
{
    using R = AiProductTurnResponse;
    return {
        version({1, 2}, &R::contractVersion),
        field("conversation_id"_L1, &R::conversationId),
        field("request_id"_L1, &R::requestId),
        field("production_id"_L1, &R::productionId),
        field("outcome"_L1, &R::outcome, turnOutcomes),
        field("provider_status"_L1, &R::providerStatus, readProviderStatus),
        blankIsNothing(field("assistant_text"_L1, &R::assistantText)),
        field("draft"_L1, &R::draft),
        field("applied_receipt"_L1, &R::appliedReceipt),
        field("accepted_fields"_L1, &R::acceptedFields, readDistinctTextList),
        field("rejected_fields"_L1, &R::rejectedFields, readDistinctTextList),
        field("unavailable"_L1, &R::unavailable),
        since(2, field("origin"_L1, &R::origin)),
    };
}

template <> bool Contract<AiProductTurnResponse>::isConsistent(const AiProductTurnResponse& turn)
{
    if (!areRemarksConsistent(turn) || turn.origin.has_value() != (turn.contractVersion == 2))
        return false;
    const bool isProviderAway = turn.providerStatus == AiProviderStatus::unavailable;
    const bool changesNothing = !turn.draft && !turn.appliedReceipt;
    if (turn.outcome == AiProductTurnOutcome::unavailable)
        return isProviderAway && turn.unavailable && !turn.assistantText && changesNothing
            && turn.acceptedFields.isEmpty() && turn.rejectedFields.isEmpty();
    if (isProviderAway || turn.unavailable || !turn.assistantText)
        return false;
    return turn.outcome == AiProductTurnOutcome::applied ? isApplied(turn) : changesNothing;
}

std::optional<QString> clarificationIdOf(const AiProductTurnResponse& turn)
{
    for (const QString& entry : turn.rejectedFields)
        if (entry.startsWith(clarificationIdPrefix))
            return entry;
    return std::nullopt;
}

bool hasClarificationRequired(const AiProductTurnResponse& turn)
{
    return turn.rejectedFields.contains(clarificationMarker);
}

bool hasCoreValidationBlocked(const AiProductTurnResponse& turn)
{
    return turn.rejectedFields.contains("core_validation_blocked"_L1);
}

AiProviderStatus parseAiProviderStatus(const QJsonValue& value)
{
    const QString word = textOf(value);
    return word == "available"_L1 ? AiProviderStatus::available
        : word == "degraded"_L1   ? AiProviderStatus::degraded
                                  : AiProviderStatus::unavailable;
}
