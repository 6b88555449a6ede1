#pragma once

#include "assistant/contracts/ask_ai.h"
#include "assistant/contracts/chat_response.h"
#include "assistant/contracts/history_turn.h"

struct AiChatQuestion {
    QString conversationId;
    QString requestId;
    QString text;
    QList<AiHistoryTurn> history;
    QString subjectOrderId; // when the message is about one order
    // What is open beside the chat.
    std::variant<std::monostate, AiDraftArtifactContext, AiCommercialArtifactContext> context;
};

// Throws FormatError for an answer to another question, or one that speaks of something that is not open.
Task<AiChatResponse> postSupervisorChat(ApiClient& api, AiChatQuestion question);
