#include "assistant/contracts/product_draft.h"

#include "assistant/contracts/contract_table.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

constexpr Code<AiProductDraftStatus> draftStatuses[] = {
    {AiProductDraftStatus::collecting, "collecting"_L1},
    {AiProductDraftStatus::ambiguous, "ambiguous"_L1},
    {AiProductDraftStatus::invalid, "invalid"_L1},
    {AiProductDraftStatus::valid, "valid"_L1},
};
static_assert(isComplete(draftStatuses));
constexpr Code<bool> catalogMatchTypes[] = {{true, "explicit"_L1}, {false, "exact"_L1}};
constexpr Code<bool> draftIssueSeverities[] = {{true, "warning"_L1}, {false, "error"_L1}};

// Named by the draft, but nobody needs it: `finish_label` says the same.
struct FinishOption { };

} // namespace

template <> QList<Field<FinishOption>> Contract<FinishOption>::fields()
{
    using R = FinishOption;
    return {
        checkedOnly<R, QString>("code"_L1),
        checkedOnly<R, QString>("label"_L1),
        checkedOnly<R, QJsonValue>("details"_L1),
        constantText<R>("match_type"_L1, u"exact"_s),
    };
}

template <> QList<Field<AiCatalogMatch>> Contract<AiCatalogMatch>::fields()
{
    using R = AiCatalogMatch;
    return {
        field("id"_L1, &R::id),
        field("label"_L1, &R::label),
        checkedOnly<R, QJsonValue>("details"_L1),
        field("match_type"_L1, &R::isExplicit, catalogMatchTypes),
    };
}

template <> QList<Field<AiMissingField>> Contract<AiMissingField>::fields()
{
    using R = AiMissingField;
    return {
        field("code"_L1, &R::code),
        checkedOnly<R, QString>("label"_L1),
        field("question"_L1, &R::question),
    };
}

template <> QList<Field<AiCatalogCandidate>> Contract<AiCatalogCandidate>::fields()
{
    using R = AiCatalogCandidate;
    return {
        field("id"_L1, &R::id),
        field("label"_L1, &R::label),
        checkedOnly<R, QJsonValue>("details"_L1),
    };
}

template <> QList<Field<AiAmbiguousField>> Contract<AiAmbiguousField>::fields()
{
    using R = AiAmbiguousField;
    return {
        field("field"_L1, &R::field, productCatalogFields),
        field("label"_L1, &R::label),
        field("query"_L1, &R::query),
        atMost(5, field("candidates"_L1, &R::candidates)),
    };
}

template <> bool Contract<AiAmbiguousField>::isConsistent(const AiAmbiguousField& field)
{
    return !field.candidates.isEmpty();
}

template <> QList<Field<AiDraftIssue>> Contract<AiDraftIssue>::fields()
{
    using R = AiDraftIssue;
    return {
        checkedOnly<R, QString>("code"_L1),
        field("message"_L1, &R::message),
        field("severity"_L1, &R::isWarning, draftIssueSeverities),
    };
}

template <> QList<Field<AiQuestionPlan>> Contract<AiQuestionPlan>::fields()
{
    using R = AiQuestionPlan;
    return {
        constantText<R>("contract_version"_L1, u"1"_s),
        field("plan_id"_L1, &R::planId),
        field("draft_fingerprint"_L1, &R::draftFingerprint),
        field("batch"_L1, &R::batch),
    };
}

template <> QList<Field<AiQuestionBatch>> Contract<AiQuestionBatch>::fields()
{
    using R = AiQuestionBatch;
    return {
        field("batch_id"_L1, &R::batchId),
        atMost(3, field("constraint_ids"_L1, &R::constraintIds, readDistinctTextList)),
        field("text"_L1, &R::text),
        oneOf({"deterministic"_L1, "provider"_L1}, field("phrasing_source"_L1, &R::phrasingSource)),
        checkedOnly<R, QString>("wording_hash"_L1),
    };
}

// The text may come from a language model: it must not lead the member anywhere.
template <> bool Contract<AiQuestionBatch>::isConsistent(const AiQuestionBatch& batch)
{
    const auto isPlain = [](QChar sign) {
        return (sign >= u' ' || sign == u'\t' || sign == u'\n') && sign != u'<' && sign != u'>';
    };
    const auto isNamed = [&](QLatin1StringView address) { return batch.text.contains(address, Qt::CaseInsensitive); };
    return !batch.constraintIds.isEmpty() && batch.text.size() <= 800 && std::ranges::all_of(batch.text, isPlain)
        && !isNamed("http://"_L1) && !isNamed("https://"_L1) && !isNamed("www."_L1);
}

template <> QList<Field<AiProductDraft>> Contract<AiProductDraft>::fields()
{
    using R = AiProductDraft;
    return {
        version({1, 2, 3, 4}, &R::contractVersion),
        field("draft_id"_L1, &R::draftId),
        field("conversation_id"_L1, &R::conversationId),
        field("production_id"_L1, &R::productionId),
        field("intent"_L1, &R::intent),
        field("profile_system"_L1, &R::profileSystem),
        field("glass_type"_L1, &R::glassType),
        field("hardware_system"_L1, &R::hardwareSystem),
        checkedOnly<R, std::optional<FinishOption>>("finish_option"_L1),
        oneOf({"none"_L1, "anthracite"_L1, "golden_oak"_L1, "mahogany"_L1}, checkedOnly<R, QString>("finish_code"_L1)),
        field("finish_label"_L1, &R::finishLabel),
        field("missing_fields"_L1, &R::missingFields),
        field("ambiguous_fields"_L1, &R::ambiguousFields),
        field("validation_issues"_L1, &R::validationIssues),
        field("status"_L1, &R::status, draftStatuses),
        since(3, field("question_plan"_L1, &R::questionPlan)),
        field("preview"_L1, &R::preview),
        field("expires_at"_L1, &R::expiresAt),
    };
}

template <> bool Contract<AiProductDraft>::isConsistent(const AiProductDraft& draft)
{
    return isQuestionPlanConsistent(draft) && (draft.contractVersion == 4) == (draft.intent.contractVersion == 2);
}

bool isQuestionPlanConsistent(const AiProductDraft& draft)
{
    const bool isAsking =
        draft.status == AiProductDraftStatus::collecting || draft.status == AiProductDraftStatus::ambiguous;
    if (draft.questionPlan.has_value() != (draft.contractVersion >= 3 && isAsking))
        return false;
    if (!draft.questionPlan)
        return true;
    return std::ranges::all_of(draft.questionPlan->batch.constraintIds, [&](const QString& id) {
        return std::ranges::any_of(draft.missingFields, [&](const AiMissingField& missing) {
            return id == u"missing:"_s + missing.code;
        }) || std::ranges::any_of(draft.ambiguousFields, [&](const AiAmbiguousField& ambiguous) {
            return id == u"ambiguous:"_s + codeOf(productCatalogFields, ambiguous.field);
        });
    });
}
