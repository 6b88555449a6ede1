/*
 * Filters a copy of the conversation, leaving the caller's list as it was.
 */
#include "assistant/chat_view/hide_draft_blocks.h"

QList<AiConversationMessage> hideWorkspaceDraftBlocks(QList<AiConversationMessage> messages, bool isEditedByHand)
{
    const auto isShownBeside = [isEditedByHand](const AiMessageBlock& block) {
        const auto* card = block.as<AiProductDraftCardBlock>();
        return block.as<AiCalculationCardBlock>()
            || (card && (isEditedByHand || card->draft.ambiguousFields.isEmpty()));
    };
    for (AiConversationMessage& message : messages)
        message.blocks.removeIf(isShownBeside);
    // Runs after the blocks are gone, so a message that held nothing but hidden cards leaves no
    // empty row behind.
    messages.removeIf([](const AiConversationMessage& message) { return message.blocks.isEmpty(); });
    return messages;
}
