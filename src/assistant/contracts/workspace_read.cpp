#include "assistant/contracts/workspace_read.h"

#include "assistant/contracts/contract_table.h"

#include <algorithm>

using namespace Qt::StringLiterals;

template <> QList<Field<AiWorkspaceHardwareBomLine>> Contract<AiWorkspaceHardwareBomLine>::fields()
{
    using R = AiWorkspaceHardwareBomLine;
    return {
        field("line_key"_L1, &R::lineKey),
        field("article"_L1, &R::article),
        field("name"_L1, &R::name),
        field("manufacturer"_L1, &R::manufacturer),
        field("component_role"_L1, &R::componentRole),
        field("quantity"_L1, &R::quantity),
        field("unit"_L1, &R::unit),
        since(2, field("sash_index"_L1, &R::sashIndex)),
        since(2, field("klg_mm"_L1, &R::klgMm)),
        since(2, field("kly_mm"_L1, &R::klyMm)),
    };
}

template <> bool Contract<AiWorkspaceHardwareBomLine>::isConsistent(const AiWorkspaceHardwareBomLine& line)
{
    if (!line.sashIndex && !line.klgMm && !line.klyMm)
        return true;
    return line.sashIndex.value_or(-1) >= 0 && line.klgMm.value_or(0) >= 1 && line.klyMm.value_or(0) >= 1;
}

template <> QList<Field<AiWorkspaceHardwareBom>> Contract<AiWorkspaceHardwareBom>::fields()
{
    using R = AiWorkspaceHardwareBom;
    return {
        oneOf({"not_selected"_L1, "selected_complete"_L1, "selected_partial"_L1, "blocked"_L1},
            field("status"_L1, &R::status)),
        field("usable_for_purchase"_L1, &R::isUsableForPurchase),
        field("system"_L1, &R::system),
        field("lines"_L1, &R::lines),
        field("blockers"_L1, &R::blockers),
        field("purchase"_L1, &R::purchase),
    };
}

template <> bool Contract<AiWorkspaceHardwareBom>::isConsistent(const AiWorkspaceHardwareBom& bom)
{
    const bool isWithout = bom.status == "not_selected"_L1;
    const bool isComplete = bom.status == "selected_complete"_L1;
    const QString& priced = bom.purchase.status; // empty when hidden
    const bool isUnpriced = bom.purchase.isHidden || priced == "not_requested"_L1 || priced == "not_applicable"_L1;
    return areDistinct(bom.lines, &AiWorkspaceHardwareBomLine::lineKey) && bom.isUsableForPurchase == isComplete
        && (!isWithout || (bom.lines.isEmpty() && isUnpriced)) && (!isComplete || !bom.lines.isEmpty())
        && (priced != "complete"_L1 || isComplete) && (priced != "not_applicable"_L1 || isWithout);
}

template <> QList<Field<AiWorkspaceProvenance>> Contract<AiWorkspaceProvenance>::fields()
{
    using R = AiWorkspaceProvenance;
    return {
        constant<R>("source"_L1, u"transient_core_workspace"_s),
        fingerprint(field("candidate_fingerprint"_L1, &R::candidateFingerprint)),
        fingerprint(field("technical_projection_fingerprint"_L1, &R::technicalProjectionFingerprint)),
        field("resolved_schema_version"_L1, &R::resolvedSchemaVersion),
        field("resolved_builder_version"_L1, &R::resolvedBuilderVersion),
    };
}

template <> QList<Field<AiWorkspaceReadReceipt>> Contract<AiWorkspaceReadReceipt>::fields()
{
    using R = AiWorkspaceReadReceipt;
    return {
        constant<R>("contract_version"_L1, u"1"_s),
        field("conversation_id"_L1, &R::conversationId),
        field("request_id"_L1, &R::requestId),
        field("production_id"_L1, &R::productionId),
        field("draft_id"_L1, &R::draftId),
        field("tab_id"_L1, &R::tabId),
        field("workspace_generation"_L1, &R::workspaceGeneration),
        fingerprint(field("candidate_fingerprint"_L1, &R::candidateFingerprint)),
        fingerprint(field("technical_projection_fingerprint"_L1, &R::technicalProjectionFingerprint)),
        field("outcome"_L1, &R::outcome),
        field("message"_L1, &R::message),
    };
}

template <> QList<Field<AiWorkspaceReadResponse>> Contract<AiWorkspaceReadResponse>::fields()
{
    using R = AiWorkspaceReadResponse;
    return {
        version({1, 2}, &R::contractVersion),
        field("conversation_id"_L1, &R::conversationId),
        field("request_id"_L1, &R::requestId),
        field("production_id"_L1, &R::productionId),
        field("draft_id"_L1, &R::draftId),
        field("origin"_L1, &R::origin),
        oneOf({"technical_summary"_L1, "selected_assets"_L1, "materials"_L1, "material_purchase_prices"_L1,
                  "hardware_bom"_L1, "hardware_purchase_prices"_L1, "unsupported"_L1},
            field("question_kind"_L1, &R::questionKind)),
        oneOf({"answered"_L1, "rejected"_L1, "unsupported"_L1}, field("outcome"_L1, &R::outcome)),
        field("message"_L1, &R::message),
        field("summary"_L1, &R::summary),
        field("hardware_bom"_L1, &R::hardwareBom),
        since(2, field("material_costs"_L1, &R::materialCosts)),
        field("provenance"_L1, &R::provenance),
        field("receipt"_L1, &R::receipt),
    };
}

namespace {

// The origin, the receipt and the provenance all speak of this answer and of one construction.
bool isReadOfOneDraft(const AiWorkspaceReadResponse& answer)
{
    const AiArtifactOrigin& origin = answer.origin;
    const AiWorkspaceReadReceipt& receipt = answer.receipt;
    const AiWorkspaceProvenance& provenance = answer.provenance;
    if (!origin.state)
        return false;
    const bool isOriginHere = origin.state->draftId == answer.draftId
        && origin.state->conversationId == answer.conversationId && origin.state->productionId == answer.productionId
        && origin.state->workspaceFingerprint == provenance.candidateFingerprint
        && origin.correlation == AiTabCorrelation{receipt.tabId, receipt.workspaceGeneration};
    const bool isReceiptHere = receipt.conversationId == answer.conversationId && receipt.requestId == answer.requestId
        && receipt.productionId == answer.productionId && receipt.draftId == answer.draftId
        && receipt.outcome == answer.outcome && receipt.message == answer.message;
    return isOriginHere && isReceiptHere && receipt.candidateFingerprint == provenance.candidateFingerprint
        && receipt.technicalProjectionFingerprint == provenance.technicalProjectionFingerprint;
}

// Purchase prices come only to whoever asked for them.
bool arePricesAskedFor(const AiWorkspaceReadResponse& answer)
{
    const AiWorkspacePurchase& purchase = answer.hardwareBom.purchase;
    const AiWorkspaceMaterialCosts& costs = answer.materialCosts;
    const bool isForHardware = answer.questionKind == "hardware_purchase_prices"_L1;
    const bool isForMaterials = answer.questionKind == "material_purchase_prices"_L1;
    const bool isPurchaseRight = purchase.isHidden || (purchase.status != "not_requested"_L1) == isForHardware;
    const bool areCostsRight = costs.isHidden || (costs.status != "not_requested"_L1) == isForMaterials;
    const bool hasItsLines = purchase.isHidden || !isForHardware
        || std::ranges::equal(purchase.lines, answer.hardwareBom.lines, {}, &AiWorkspacePurchaseLine::lineKey,
            &AiWorkspaceHardwareBomLine::lineKey);
    return isPurchaseRight && areCostsRight && hasItsLines;
}

} // namespace

template <> bool Contract<AiWorkspaceReadResponse>::isConsistent(const AiWorkspaceReadResponse& answer)
{
    const bool isAboutMaterials =
        answer.questionKind == "materials"_L1 || answer.questionKind == "material_purchase_prices"_L1;
    const bool isUnanswered = answer.outcome != "answered"_L1;
    return (answer.contractVersion >= 2 || !isAboutMaterials)
        && (answer.questionKind == "unsupported"_L1) == isUnanswered && isReadOfOneDraft(answer)
        && arePricesAskedFor(answer);
}
