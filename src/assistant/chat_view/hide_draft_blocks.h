#pragma once

#include "assistant/conversation/conversation_message.h"

// The messages without the cards of a draft that the workspace shows itself. A card that still asks for a choice stays.
QList<AiConversationMessage> hideWorkspaceDraftBlocks(QList<AiConversationMessage> messages);
