#pragma once

#include "assistant/contracts/product_draft.h"

// Every request about a draft says which tab it comes from and which state of the draft the client holds; the answer
// echoes it as its origin.

struct AiTabCorrelation {
    QString tabId; // a UUID
    int workspaceGeneration = 0; // of the tab when it asked
    bool operator==(const AiTabCorrelation&) const = default;
};

struct AiDraftStateRef {
    QString draftId;
    QString conversationId;
    QString productionId;
    QString stateFingerprint;
    std::optional<QString> workspaceFingerprint;
};

struct AiArtifactOrigin {
    AiTabCorrelation correlation;
    std::optional<AiDraftStateRef> state;
};

struct AiDraftSelection {
    AiProductCatalogField field = AiProductCatalogField::profileSystem;
    QString candidateId;
};

struct AiDraftActiveState {
    QString draftId;
    QString conversationId;
    QString productionId;
    QString stateFingerprint; // as the service last confirmed it
    std::optional<QString> workspaceFingerprint; // of the construction that it last confirmed
    AiProductIntent currentIntent;
    QList<AiDraftSelection> selections;
};

struct AiDraftArtifactContext {
    AiTabCorrelation correlation;
    std::optional<AiDraftActiveState> activeState;
};

// What the draft took from the catalogs.
QList<AiDraftSelection> allSelections(const AiProductDraft& draft);
QList<AiDraftSelection> draftSelections(const AiProductDraft& draft); // until version 3: what the member named himself

// The context of a tab. Its state is sent once the service has confirmed one; an empty fingerprint stands for none.
AiDraftArtifactContext buildDraftArtifactContext(AiTabCorrelation tab, const std::optional<AiProductDraft>& draft,
    const QString& stateFingerprint, const QString& workspaceFingerprint);

template <> QList<Field<AiTabCorrelation>> Contract<AiTabCorrelation>::fields();
template <> bool Contract<AiTabCorrelation>::isConsistent(const AiTabCorrelation& correlation);
template <> QList<Field<AiDraftStateRef>> Contract<AiDraftStateRef>::fields();
template <> QList<Field<AiArtifactOrigin>> Contract<AiArtifactOrigin>::fields();
template <> QList<Field<AiDraftSelection>> Contract<AiDraftSelection>::fields();
template <> QList<Field<AiDraftActiveState>> Contract<AiDraftActiveState>::fields();
template <> QList<Field<AiDraftArtifactContext>> Contract<AiDraftArtifactContext>::fields();
