#include "assistant/contracts/artifact_context.h"

#include "assistant/contracts/contract_table.h"

using namespace Qt::StringLiterals;

template <> QList<Field<AiTabCorrelation>> Contract<AiTabCorrelation>::fields()
{
    using R = AiTabCorrelation;
    return {
        constantText<R>("contract_version"_L1, u"1"_s),
        uuid(field("tab_id"_L1, &R::tabId)),
        field("workspace_generation"_L1, &R::workspaceGeneration),
    };
}

template <> bool Contract<AiTabCorrelation>::isConsistent(const AiTabCorrelation& correlation)
{
    return correlation.workspaceGeneration >= 0;
}

template <> QList<Field<AiDraftStateRef>> Contract<AiDraftStateRef>::fields()
{
    using R = AiDraftStateRef;
    return {
        field("draft_id"_L1, &R::draftId),
        field("conversation_id"_L1, &R::conversationId),
        field("production_id"_L1, &R::productionId),
        fingerprint(field("state_fingerprint"_L1, &R::stateFingerprint)),
        keyMayLack(fingerprint(field("workspace_fingerprint"_L1, &R::workspaceFingerprint))),
    };
}

template <> QList<Field<AiArtifactOrigin>> Contract<AiArtifactOrigin>::fields()
{
    using R = AiArtifactOrigin;
    return {
        constantText<R>("contract_version"_L1, u"1"_s),
        constantText<R>("kind"_L1, u"product_draft"_s),
        field("correlation"_L1, &R::correlation),
        field("state"_L1, &R::state),
    };
}

template <> QList<Field<AiDraftSelection>> Contract<AiDraftSelection>::fields()
{
    using R = AiDraftSelection;
    return {
        field("field"_L1, &R::field, productCatalogFields),
        field("candidate_id"_L1, &R::candidateId),
    };
}

template <> QList<Field<AiDraftActiveState>> Contract<AiDraftActiveState>::fields()
{
    using R = AiDraftActiveState;
    return {
        field("draft_id"_L1, &R::draftId),
        field("conversation_id"_L1, &R::conversationId),
        field("production_id"_L1, &R::productionId),
        field("state_fingerprint"_L1, &R::stateFingerprint),
        keyMayLack(field("workspace_fingerprint"_L1, &R::workspaceFingerprint)),
        field("current_intent"_L1, &R::currentIntent),
        field("selections"_L1, &R::selections),
    };
}

template <> QList<Field<AiDraftArtifactContext>> Contract<AiDraftArtifactContext>::fields()
{
    using R = AiDraftArtifactContext;
    return {
        constantText<R>("contract_version"_L1, u"1"_s),
        constantText<R>("kind"_L1, u"product_draft"_s),
        field("correlation"_L1, &R::correlation),
        field("active_state"_L1, &R::activeState),
    };
}

static QList<AiDraftSelection> selectionsOf(const AiProductDraft& draft, bool isExplicitOnly)
{
    QList<AiDraftSelection> selections;
    const auto take = [&](AiProductCatalogField field, const std::optional<AiCatalogMatch>& match) {
        if (match && (!isExplicitOnly || match->isExplicit))
            selections.append({field, match->id});
    };
    take(AiProductCatalogField::profileSystem, draft.profileSystem);
    take(AiProductCatalogField::glassType, draft.glassType);
    take(AiProductCatalogField::hardwareSystem, draft.hardwareSystem);
    return selections;
}

QList<AiDraftSelection> allSelections(const AiProductDraft& draft)
{
    return selectionsOf(draft, false);
}

QList<AiDraftSelection> draftSelections(const AiProductDraft& draft)
{
    return selectionsOf(draft, draft.contractVersion < 4);
}

AiDraftArtifactContext buildDraftArtifactContext(AiTabCorrelation tab, const std::optional<AiProductDraft>& draft,
    const QString& stateFingerprint, const QString& workspaceFingerprint)
{
    AiDraftArtifactContext context{.correlation = std::move(tab)};
    if (draft && !stateFingerprint.isEmpty())
        context.activeState = AiDraftActiveState{.draftId = draft->draftId,
            .conversationId = draft->conversationId,
            .productionId = draft->productionId,
            .stateFingerprint = stateFingerprint,
            .workspaceFingerprint = workspaceFingerprint.isEmpty() ? std::nullopt : std::optional(workspaceFingerprint),
            .currentIntent = draft->intent,
            .selections = draftSelections(draft.value())};
    return context;
}
