#include "assistant/chat_view/hide_draft_blocks.h"

QList<AiConversationMessage> hideWorkspaceDraftBlocks(QList<AiConversationMessage> messages)
{
    const auto isShownBeside = [](const AiMessageBlock& block) {
        const auto* card = block.as<AiProductDraftCardBlock>();
        return block.as<AiCalculationCardBlock>() || (card && card->draft.ambiguousFields.isEmpty());
    };
    for (AiConversationMessage& message : messages)
        message.blocks.removeIf(isShownBeside);
    messages.removeIf([](const AiConversationMessage& message) { return message.blocks.isEmpty(); });
    return messages;
}
