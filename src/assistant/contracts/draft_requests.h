#pragma once

#include "assistant/contracts/ask_ai.h"
#include "assistant/contracts/calculation_card.h"
#include "assistant/contracts/history_turn.h"
#include "assistant/contracts/product_turn.h"

// What a draft asks of the service. An answer to another question, tab or number throws FormatError.

// Which draft of which conversation a request is about, and the id of the request itself.
struct AiDraftScope {
    QString conversationId;
    QString requestId;
    QString productionId;
    QString draftId; // empty before the first draft
};

struct AiProductTurnQuestion {
    AiDraftScope scope;
    QString text;
    QList<AiHistoryTurn> history; // without this text
    std::optional<AiProductIntent> currentIntent; // of the draft at hand
    QList<AiDraftSelection> selections;
    AiDraftArtifactContext context;
};

struct AiResolveContextResponse {
    AiProductDraft draft;
    AiArtifactOrigin origin;
};

Task<AiProductTurnResponse> postProductDraftTurn(ApiClient& api, AiProductTurnQuestion question);
Task<AiProductCalculationCard> postProductDraftCalculate(
    ApiClient& api, AiDraftScope scope, AiProductIntent intent, QList<AiDraftSelection> selections);
Task<AiProductDraft> postProductDraftResolve(ApiClient& api, AiDraftScope scope, AiProductIntent intent);
// The same draft with what the member chose for an ambiguous field.
Task<AiResolveContextResponse> postProductDraftResolveContext(ApiClient& api, AiDraftScope scope,
    AiProductIntent intent, QList<AiDraftSelection> selections, AiDraftArtifactContext context);

QJsonObject scopeJson(const AiDraftScope& scope); // the members with which each body about a draft begins

template <> QList<Field<AiResolveContextResponse>> Contract<AiResolveContextResponse>::fields();
template <> bool Contract<AiResolveContextResponse>::isConsistent(const AiResolveContextResponse& answer);
