#pragma once

#include "assistant/contracts/calculation_card.h"
#include "assistant/contracts/commercial_artifact.h"
#include "assistant/contracts/create_order.h"
#include "assistant/contracts/workspace_read.h"

#include <variant>

// What a message of the chat consists of. Blocks that only tell something are read leniently, since the service keeps
// adding to them; those that start work are read by their tables.

enum class AiTextKind { coreFact, explanation, recommendation, draft, userInput, system };

struct AiTextBlock {
    QString text;
    AiTextKind kind = AiTextKind::system;
};

struct AiSuggestedPrompt {
    QString id;
    QString label;
    QString text;
    static AiSuggestedPrompt fromJson(const QJsonObject& json);
};

struct AiSuggestedPromptsBlock {
    QList<AiSuggestedPrompt> prompts;
};

struct AiUnavailableBlock {
    QString code;
    QString title;
    QString message;
};

struct AiAttentionAction {
    std::optional<QString> route;
    static AiAttentionAction fromJson(const QJsonObject& json);
};

struct AiAttentionItem {
    std::optional<QString> orderNumber;
    std::optional<QString> customerName;
    QString title;
    QString summary;
    std::optional<AiAttentionAction> recommendedAction;
    static AiAttentionItem fromJson(const QJsonObject& json); // throws FormatError without its dates
};

struct AiAttentionListBlock {
    QList<AiAttentionItem> items;
};

struct AiOrderSummaryItem {
    QString id;
    QString orderNumber;
    std::optional<QString> customerName;
    QString statusLabel;
    std::optional<int> itemsCount;
    QString route;
    static AiOrderSummaryItem fromJson(const QJsonObject& json);
};

struct AiOrderSearchResultsBlock {
    bool isAmbiguous = false;
    QList<AiOrderSummaryItem> items;
};

struct AiOrderCardBlock {
    AiOrderSummaryItem item;
};

struct AiEvidenceRow {
    QString label;
    QJsonValue value; // of any kind
    static AiEvidenceRow fromJson(const QJsonObject& json);
};

struct AiEvidenceBlock {
    QString title;
    QList<AiEvidenceRow> rows;
};

struct AiProductDraftCardBlock {
    AiProductDraft draft;
};

struct AiWorkspaceRequestBlock { }; // a new draft for the message; of older servers

enum class AiWorkspaceTransition { replace, editCurrent };

struct AiWorkspaceRouteBlock {
    AiWorkspaceTransition transition = AiWorkspaceTransition::replace; // a new draft, or the one at hand
};

struct AiCommercialArtifactOpenBlock {
    AiCommercialArtifact artifact;
};

struct AiCommercialCoreRouteBlock { // where an offer is issued
    QString orderId;
    QString route; // of that order's page
    QString label;
};

struct AiCalculationCardBlock {
    AiProductCalculationCard card;
};

struct AiWorkspaceReadAnswerBlock { // made here, never sent
    AiWorkspaceReadResponse answer;
};

struct AiOrderActionResultBlock { // likewise
    AiWorkspaceActionResult result;
};

struct AiOrderCreatedBlock { // likewise
    AiCreateOrderResult result;
};

struct AiUnsupportedBlock {
    QString type;
};

using AiBlockContent = std::variant<AiUnsupportedBlock, AiTextBlock, AiSuggestedPromptsBlock, AiUnavailableBlock,
    AiAttentionListBlock, AiOrderSearchResultsBlock, AiOrderCardBlock, AiEvidenceBlock, AiProductDraftCardBlock,
    AiWorkspaceRequestBlock, AiWorkspaceRouteBlock, AiCommercialArtifactOpenBlock, AiCommercialCoreRouteBlock,
    AiCalculationCardBlock, AiWorkspaceReadAnswerBlock, AiOrderActionResultBlock, AiOrderCreatedBlock>;

struct AiMessageBlock {
    QString id;
    AiBlockContent content;

    template <typename Block> const Block* as() const { return std::get_if<Block>(&content); }
};

// Throws FormatError only where the block starts work, or lacks the dates of an attention item.
AiMessageBlock parseAiMessageBlock(const QJsonObject& json);
