#pragma once

#include "assistant/contracts/artifact_context.h"
#include "assistant/contracts/workspace_configuration.h"
#include "assistant/contracts/workspace_summary.h"

// The calculator's answer to a construction that the member changed by hand: its own version of it, checked but not
// saved.

struct AiWorkspaceReplaceSummary {
    int widthMm = 0;
    int heightMm = 0;
    QString profileLabel; // empty for none
    QString glassLabel;
    int openingCount = 0;
};

struct AiWorkspaceReplaceReceipt {
    QString conversationId;
    QString requestId;
    QString productionId;
    QString draftId;
    QString tabId;
    int workspaceGeneration = 0;
    QString baseFingerprint;
    QString candidateFingerprint;
    QString projectionFingerprint;
};

struct AiWorkspaceReplaceResponse {
    QString conversationId;
    QString requestId;
    QString productionId;
    QString draftId;
    AiArtifactOrigin origin;
    AiWorkspaceConfiguration candidate; // goes back as it came: the fingerprints belong to it
    QString candidateFingerprint;
    QString projectionFingerprint;
    QString resolvedStatus; // "ready", "needs_review", "blocked"
    AiWorkspaceReadiness readiness;
    AiWorkspaceReplaceSummary summary;
    AiWorkspaceReplaceReceipt appliedReceipt;
};

template <> QList<Field<AiWorkspaceReplaceSummary>> Contract<AiWorkspaceReplaceSummary>::fields();
template <> QList<Field<AiWorkspaceReplaceReceipt>> Contract<AiWorkspaceReplaceReceipt>::fields();
template <> QList<Field<AiWorkspaceReplaceResponse>> Contract<AiWorkspaceReplaceResponse>::fields();
template <> bool Contract<AiWorkspaceReplaceResponse>::isConsistent(const AiWorkspaceReplaceResponse& answer);
