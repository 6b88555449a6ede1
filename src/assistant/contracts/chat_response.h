#pragma once

#include "assistant/contracts/message_blocks.h"

#include <algorithm>

// One reply of the assistant.
struct AiChatResponse {
    int contractVersion = 3;
    QString conversationId;
    QString requestId;
    QString messageId;
    QDateTime createdAt;
    QList<AiMessageBlock> blocks;
    // What was open when the question was asked, since version 2.
    std::variant<std::monostate, AiArtifactOrigin, AiCommercialArtifactContext> origin;

    template <typename Block> const Block* first() const // of this kind, or null
    {
        const auto found =
            std::ranges::find_if(blocks, [](const AiMessageBlock& block) { return block.as<Block>() != nullptr; });
        return found == blocks.end() ? nullptr : found->template as<Block>();
    }
};

template <> QList<Field<AiChatResponse>> Contract<AiChatResponse>::fields();
template <> bool Contract<AiChatResponse>::isConsistent(const AiChatResponse& answer);
