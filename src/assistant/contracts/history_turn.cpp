#include "assistant/contracts/history_turn.h"

#include "assistant/contracts/contract_table.h"

using namespace Qt::StringLiterals;

namespace {

constexpr Code<AiConversationRole> conversationRoles[] = {
    {AiConversationRole::user, "user"_L1}, {AiConversationRole::assistant, "assistant"_L1}};
static_assert(isComplete(conversationRoles));

} // namespace

template <> QList<Field<AiHistoryTurn>> Contract<AiHistoryTurn>::fields()
{
    using R = AiHistoryTurn;
    return {field("role"_L1, &R::role, conversationRoles), field("text"_L1, &R::text)};
}
