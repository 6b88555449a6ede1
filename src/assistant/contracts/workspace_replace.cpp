#include "assistant/contracts/workspace_replace.h"

#include "assistant/contracts/contract_table.h"

using namespace Qt::StringLiterals;

namespace {

QString readLabel(const QJsonValue& value, const ContractPlace&)
{
    return textOf(value);
}

} // namespace

template <> QList<Field<AiWorkspaceReplaceSummary>> Contract<AiWorkspaceReplaceSummary>::fields()
{
    using R = AiWorkspaceReplaceSummary;
    return {
        field("width_mm"_L1, &R::widthMm),
        field("height_mm"_L1, &R::heightMm),
        checkedOnly<R, QString>("construction_type"_L1),
        field("profile_label"_L1, &R::profileLabel, readLabel),
        field("glass_label"_L1, &R::glassLabel, readLabel),
        field("opening_count"_L1, &R::openingCount),
    };
}

template <> QList<Field<AiWorkspaceReplaceReceipt>> Contract<AiWorkspaceReplaceReceipt>::fields()
{
    using R = AiWorkspaceReplaceReceipt;
    return {
        constant<R>("contract_version"_L1, u"1"_s),
        field("conversation_id"_L1, &R::conversationId),
        field("request_id"_L1, &R::requestId),
        field("production_id"_L1, &R::productionId),
        field("draft_id"_L1, &R::draftId),
        field("tab_id"_L1, &R::tabId),
        field("workspace_generation"_L1, &R::workspaceGeneration),
        fingerprint(field("base_fingerprint"_L1, &R::baseFingerprint)),
        fingerprint(field("candidate_fingerprint"_L1, &R::candidateFingerprint)),
        fingerprint(field("projection_fingerprint"_L1, &R::projectionFingerprint)),
        oneOf({"applied"_L1, "unchanged"_L1}, checkedOnly<R, QString>("outcome"_L1)),
        constantText<R>("message"_L1, u"Рабочий черновик проверен Core и не сохранён."_s),
    };
}

template <> QList<Field<AiWorkspaceReplaceResponse>> Contract<AiWorkspaceReplaceResponse>::fields()
{
    using R = AiWorkspaceReplaceResponse;
    return {
        constant<R>("contract_version"_L1, u"1"_s),
        field("conversation_id"_L1, &R::conversationId),
        field("request_id"_L1, &R::requestId),
        field("production_id"_L1, &R::productionId),
        field("draft_id"_L1, &R::draftId),
        field("origin"_L1, &R::origin),
        field("candidate"_L1, &R::candidate),
        fingerprint(field("candidate_fingerprint"_L1, &R::candidateFingerprint)),
        fingerprint(field("projection_fingerprint"_L1, &R::projectionFingerprint)),
        checkedOnly<R, QString>("resolved_schema_version"_L1),
        checkedOnly<R, QString>("resolved_builder_version"_L1),
        oneOf({"ready"_L1, "needs_review"_L1, "blocked"_L1}, field("resolved_status"_L1, &R::resolvedStatus)),
        field("readiness"_L1, &R::readiness),
        field("summary"_L1, &R::summary),
        checkedOnly<R, QList<AiWorkspaceIssue>>("issues"_L1),
        field("applied_receipt"_L1, &R::appliedReceipt),
    };
}

// The origin and the receipt speak of this answer and of the candidate in it.
template <> bool Contract<AiWorkspaceReplaceResponse>::isConsistent(const AiWorkspaceReplaceResponse& answer)
{
    const AiArtifactOrigin& origin = answer.origin;
    const AiWorkspaceReplaceReceipt& receipt = answer.appliedReceipt;
    if (!origin.state || origin.correlation != AiTabCorrelation{receipt.tabId, receipt.workspaceGeneration})
        return false;
    const bool isOriginHere = origin.state->draftId == answer.draftId
        && origin.state->conversationId == answer.conversationId && origin.state->productionId == answer.productionId
        && origin.state->workspaceFingerprint == answer.candidateFingerprint;
    const bool isReceiptHere = receipt.conversationId == answer.conversationId && receipt.requestId == answer.requestId
        && receipt.productionId == answer.productionId && receipt.draftId == answer.draftId;
    return isOriginHere && isReceiptHere && receipt.candidateFingerprint == answer.candidateFingerprint
        && receipt.projectionFingerprint == answer.projectionFingerprint;
}
