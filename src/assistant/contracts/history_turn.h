#pragma once

#include "assistant/contracts/contract.h"

// One utterance of the conversation so far, as the service is reminded of it.

enum class AiConversationRole { user, assistant };

struct AiHistoryTurn {
    AiConversationRole role = AiConversationRole::user;
    QString text;
    bool operator==(const AiHistoryTurn&) const = default;
};

template <> QList<Field<AiHistoryTurn>> Contract<AiHistoryTurn>::fields();
