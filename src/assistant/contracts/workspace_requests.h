#pragma once

#include "assistant/contracts/draft_requests.h"
#include "assistant/contracts/workspace_read.h"
#include "assistant/contracts/workspace_replace.h"

// The construction of a draft and the server's calculator. Each answer is that to this very construction, or throws
// FormatError.

// Has a construction checked that the member changed by hand. `baseFingerprint` is that of the last confirmed
// construction, or of the draft before there was one.
Task<AiWorkspaceReplaceResponse> postWorkspaceReplace(ApiClient& api, AiDraftScope scope,
    AiDraftArtifactContext context, QString baseFingerprint, AiWorkspaceConfiguration replacement);

struct AiWorkspaceQuestion {
    AiDraftScope scope;
    AiDraftArtifactContext context;
    QString baseFingerprint; // of the draft's confirmed state
    QString candidateFingerprint; // of the confirmed construction
    AiWorkspaceConfiguration candidate; // that construction, as it came
    QString text;
};

Task<AiWorkspaceReadResponse> postWorkspaceRead(ApiClient& api, AiWorkspaceQuestion question);
