#pragma once

#include "assistant/conversation/conversation_message.h"

// The messages without the cards of a draft that the workspace shows itself. A card that still asks for a choice stays,
// until the member edits the drawing: then it says what the window was, and nothing can be chosen there.
QList<AiConversationMessage> hideWorkspaceDraftBlocks(
    QList<AiConversationMessage> messages, bool isEditedByHand = false);
