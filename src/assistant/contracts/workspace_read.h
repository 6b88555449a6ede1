#pragma once

#include "assistant/contracts/artifact_context.h"
#include "assistant/contracts/purchase_prices.h"
#include "assistant/contracts/workspace_summary.h"

// The answer to a question about a confirmed construction: its summary, its hardware, what it costs in purchase.
// Nothing is saved for it.

struct AiWorkspaceHardwareBomLine {
    QString lineKey;
    std::optional<QString> article;
    QString name;
    std::optional<QString> manufacturer;
    QString componentRole;
    double quantity = 0;
    QString unit;
    std::optional<int> sashIndex; // these three since version 2: all or none
    std::optional<int> klgMm; // the sash's sizes as hardware makers measure them
    std::optional<int> klyMm;
};

struct AiWorkspaceHardwareBom {
    QString status; // "not_selected", "selected_complete", "selected_partial", "blocked"
    bool isUsableForPurchase = false;
    AiWorkspaceCatalogSelection system;
    QList<AiWorkspaceHardwareBomLine> lines;
    QList<AiWorkspaceIssue> blockers;
    AiWorkspacePurchase purchase;
};

struct AiWorkspaceProvenance {
    QString candidateFingerprint;
    QString technicalProjectionFingerprint;
    QString resolvedSchemaVersion;
    QString resolvedBuilderVersion;
};

struct AiWorkspaceReadReceipt {
    QString conversationId;
    QString requestId;
    QString productionId;
    QString draftId;
    QString tabId;
    int workspaceGeneration = 0;
    QString candidateFingerprint;
    QString technicalProjectionFingerprint;
    QString outcome;
    QString message;
};

struct AiWorkspaceReadResponse {
    int contractVersion = 2;
    QString conversationId;
    QString requestId;
    QString productionId;
    QString draftId;
    AiArtifactOrigin origin;
    QString questionKind; // "technical_summary", "hardware_purchase_prices", "unsupported"
    QString outcome; // "answered", "rejected", "unsupported"
    QString message; // for the member
    AiWorkspaceSummary summary;
    AiWorkspaceHardwareBom hardwareBom;
    AiWorkspaceMaterialCosts materialCosts; // since version 2; before, hidden
    AiWorkspaceProvenance provenance;
    AiWorkspaceReadReceipt receipt;
};

template <> QList<Field<AiWorkspaceHardwareBomLine>> Contract<AiWorkspaceHardwareBomLine>::fields();
template <> bool Contract<AiWorkspaceHardwareBomLine>::isConsistent(const AiWorkspaceHardwareBomLine& line);
template <> QList<Field<AiWorkspaceHardwareBom>> Contract<AiWorkspaceHardwareBom>::fields();
template <> bool Contract<AiWorkspaceHardwareBom>::isConsistent(const AiWorkspaceHardwareBom& bom);
template <> QList<Field<AiWorkspaceProvenance>> Contract<AiWorkspaceProvenance>::fields();
template <> QList<Field<AiWorkspaceReadReceipt>> Contract<AiWorkspaceReadReceipt>::fields();
template <> QList<Field<AiWorkspaceReadResponse>> Contract<AiWorkspaceReadResponse>::fields();
template <> bool Contract<AiWorkspaceReadResponse>::isConsistent(const AiWorkspaceReadResponse& answer);
