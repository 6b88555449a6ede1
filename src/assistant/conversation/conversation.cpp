#include "assistant/conversation/conversation.h"

#include "assistant/conversation/local_id.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

constexpr int longestHistoryText = 2000;
constexpr int mostDraftTurns = 20, mostChatTurns = 8;

void addTurn(QList<AiHistoryTurn>& turns, AiConversationRole role, const QString& text)
{
    if (!text.isEmpty())
        turns.append({role, text.left(longestHistoryText)});
}

} // namespace

Conversation::Conversation(QObject* parent) : QObject(parent), id_(makeLocalId(u"conversation")) { }

QList<AiConversationMessage> Conversation::messagesFor(const QString& activeTabId) const
{
    QList<AiConversationMessage> shown;
    for (const AiConversationMessage& message : messages_)
        if (!message.isWithdrawn && (message.tabId.isEmpty() || message.tabId == activeTabId))
            shown.append(message);
    return shown;
}

const AiConversationMessage* Conversation::message(const QString& id) const
{
    const auto found = std::ranges::find(messages_, id, &AiConversationMessage::id);
    return found == messages_.end() ? nullptr : &*found;
}

void Conversation::appendMessage(AiConversationMessage message, const QString& tabId)
{
    if (!tabId.isEmpty() && !message.draftHistoryText)
        message.draftHistoryText = textOfMessage(message);
    appendMessageForTab(std::move(message), tabId);
}

void Conversation::appendMessageForTab(AiConversationMessage message, const QString& tabId)
{
    message.tabId = tabId;
    messages_.append(std::move(message));
    emit changed();
}

void Conversation::appendChatMessage(AiConversationMessage message, bool isRemembered)
{
    message.isInChatHistory = isRemembered;
    messages_.append(std::move(message));
    emit changed();
}

void Conversation::moveToDraft(const QString& id, const QString& tabId)
{
    changeMessage(id, [&](AiConversationMessage& message) {
        message.isInChatHistory = false;
        message.tabId = tabId;
        message.draftHistoryText = textOfMessage(message);
    });
}

void Conversation::leaveOutOfChatHistory(const QString& id)
{
    changeMessage(id, [](AiConversationMessage& message) { message.isInChatHistory = false; });
}

template <typename Change> void Conversation::changeMessage(const QString& id, Change change)
{
    const auto found = std::ranges::find(messages_, id, &AiConversationMessage::id);
    if (found == messages_.end())
        return;
    change(*found);
    emit changed();
}

// What was withdrawn before goes along: the draft has moved on.
template <typename Condition> void Conversation::removeWhere(const QString& tabId, Condition condition)
{
    const auto isGone = [&](const AiConversationMessage& one) { return one.tabId == tabId && condition(one); };
    if (std::ranges::none_of(messages_, isGone))
        return;
    messages_.removeIf(
        [&](const AiConversationMessage& one) { return isGone(one) || (one.tabId == tabId && one.isWithdrawn); });
    emit changed();
}

void Conversation::removeMessage(const QString& id)
{
    if (const AiConversationMessage* found = message(id)) {
        const QString tabId = found->tabId;
        removeWhere(tabId, [id](const AiConversationMessage& one) { return one.id == id; });
    }
}

void Conversation::removeTabMessages(const QString& tabId)
{
    removeWhere(tabId, [](const AiConversationMessage&) { return true; });
}

void Conversation::removeActiveTabMessages(const QString& tabId, AiMessageGroup group)
{
    removeWhere(tabId, [group](const AiConversationMessage& one) { return belongsTo(one, group); });
}

// The member's answer says little without it, so the draft stays reminded of it for now.
void Conversation::removePendingQuestion(const QString& tabId)
{
    for (AiConversationMessage& message : messages_)
        if (message.tabId == tabId && std::exchange(message.isPendingQuestion, false))
            message.isWithdrawn = true;
    emit changed();
}

void Conversation::removeReplySlot(const QString& tabId, const QString& replyKey)
{
    if (!replyKey.isEmpty())
        removeWhere(tabId, [&](const AiConversationMessage& one) { return one.replyKey == replyKey; });
}

void Conversation::postDraftText(const QString& tabId, const QString& text, const QString& replyKey)
{
    if (text.trimmed().isEmpty())
        return;
    removeReplySlot(tabId, replyKey);
    AiConversationMessage message = draftMessage(text.trimmed());
    message.replyKey = replyKey;
    appendMessage(std::move(message), tabId);
}

void Conversation::postDraftQuestion(const QString& tabId, const DraftQuestion& question)
{
    const auto isAsked = [&](const AiConversationMessage& one) {
        return one.tabId == tabId && !question.key.isEmpty() && one.questionKey == question.key;
    };
    for (AiConversationMessage& message : messages_)
        if (message.tabId == tabId && message.questionKey != question.key)
            message.questionKey.clear(); // a question of the past may come up again
    removeReplySlot(tabId, question.replyKey);

    QString text = (question.assistantText + u' ' + question.text).trimmed();
    const bool isRepeated = !text.isEmpty() && std::ranges::any_of(messages_, isAsked);
    if (isRepeated && question.isRepeatAllowed)
        removeWhere(tabId, isAsked);
    else if (isRepeated)
        text = question.assistantText;
    if (text.isEmpty())
        return;
    AiConversationMessage message = draftMessage(text);
    message.questionKey = isRepeated && !question.isRepeatAllowed ? QString() : question.key;
    message.replyKey = question.replyKey;
    message.isChangeUnclear = question.isChangeUnclear;
    appendMessage(std::move(message), tabId);
}

void Conversation::forgetQuestions(const QString& tabId)
{
    for (AiConversationMessage& message : messages_)
        if (message.tabId == tabId)
            message.questionKey.clear();
}

void Conversation::forgetReplies(const QString& tabId)
{
    for (AiConversationMessage& message : messages_)
        if (message.tabId == tabId)
            message.replyKey.clear();
}

void Conversation::forgetHistory(const QString& tabId)
{
    forgetQuestions(tabId);
    forgetReplies(tabId);
    for (AiConversationMessage& message : messages_)
        if (message.tabId == tabId)
            message.draftHistoryText.reset();
}

QList<AiHistoryTurn> Conversation::tabHistorySnapshot(const QString& tabId) const
{
    QList<AiHistoryTurn> turns;
    for (const AiConversationMessage& message : messages_)
        if (message.tabId == tabId && message.draftHistoryText)
            addTurn(turns, message.role, *message.draftHistoryText);
    return turns.last(std::min<qsizetype>(turns.size(), mostDraftTurns));
}

QList<AiHistoryTurn> Conversation::supervisorChatHistory() const
{
    QList<AiHistoryTurn> turns;
    for (const AiConversationMessage& message : messages_)
        if (message.isInChatHistory)
            addTurn(turns, message.role, chatHistoryTextOf(message));
    return turns.last(std::min<qsizetype>(turns.size(), mostChatTurns));
}
