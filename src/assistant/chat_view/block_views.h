#pragma once

#include "assistant/contracts/message_blocks.h"

class AiAssistantController;
class QWidget;

// How the blocks of a message look, each kind in a file of its own. Their buttons go through the assistant.

struct BlockPlace {
    AiAssistantController& assistant;
    bool isOwn = false; // in a message of the member
    bool isDraftBeside = false; // the workspace shows the draft, so its card says only what is left to do
};

QWidget* chatBlockView(const AiMessageBlock& block, const BlockPlace& place); // null for a block that only starts work

QWidget* messageTextView(const AiTextBlock& block, bool isOwn);
QWidget* suggestedPromptsView(const AiSuggestedPromptsBlock& block, AiAssistantController& assistant);
QWidget* unavailableView(const AiUnavailableBlock& block);
QWidget* attentionListView(const AiAttentionListBlock& block, AiAssistantController& assistant);
QWidget* orderCardView(const AiOrderSummaryItem& order, AiAssistantController& assistant);
QWidget* orderSearchView(const AiOrderSearchResultsBlock& block, AiAssistantController& assistant);
QWidget* evidenceView(const AiEvidenceBlock& block);
QWidget* draftCardView(const AiProductDraft& draft, const BlockPlace& place);
QWidget* calculationView(const AiProductCalculationCard& card);
QWidget* workspaceAnswerView(const AiWorkspaceReadResponse& answer);
