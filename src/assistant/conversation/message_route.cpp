#include "assistant/conversation/message_route.h"

#include "assistant/conversation/intent_rules.h"
#include "assistant/conversation/shape_rule.h"

MessageRoute routeOf(const QString& text, const RouteFacts& facts)
{
    const QString words = text.trimmed();
    if (words.isEmpty())
        return {};
    if (facts.concernsOrder)
        return {.flow = MessageFlow::chat};
    const bool hasProductContext = facts.isProductMode || facts.hasLiveDraft;
    if (isNonstandardShapeRequest(words, hasProductContext))
        return {.flow = MessageFlow::chat, .leavesProductMode = facts.isProductMode};
    if (isNewProductRequest(words))
        return {.flow = MessageFlow::newDraft};
    if (const auto rest = matchResumeCommand(words))
        return {.flow = MessageFlow::resume, .rest = *rest};
    if (facts.hasUnexpiredDraft) {
        if (const auto distribution = matchEqualizeCommand(words))
            return {.flow = MessageFlow::equalize, .distribution = *distribution};
        if (isDraftQuestion(words))
            return {.flow = MessageFlow::question};
    }
    if (hasProductContext && isDraftEditMessage(words, facts.hasLiveDraft))
        return {.flow = MessageFlow::turn};
    return {.flow = MessageFlow::chat, .leavesProductMode = facts.isProductMode};
}
