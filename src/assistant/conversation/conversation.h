#pragma once

#include "assistant/conversation/conversation_message.h"

// The one conversation of the page, oldest message first. A message belongs to one draft's tab or to none; what the
// service is reminded of is read from the messages, so that both can never differ.
class Conversation : public QObject {
    Q_OBJECT

public:
    explicit Conversation(QObject* parent = nullptr);

    const QString& id() const { return id_; } // goes with every request, and comes back with every answer
    const QList<AiConversationMessage>& messages() const { return messages_; }
    QList<AiConversationMessage> messagesFor(const QString& activeTabId) const; // to be shown beside that tab
    const AiConversationMessage* message(const QString& id) const; // or null; until the next change

    // About the draft of that tab, which is reminded of it; the chat is not. Without a tab: for the member only.
    void appendMessage(AiConversationMessage message, const QString& tabId);
    void appendMessageForTab(AiConversationMessage message, const QString& tabId); // the draft is not reminded of it
    void appendChatMessage(AiConversationMessage message, bool isRemembered = true);
    // The chat handed a message over to a draft: from now on it belongs there.
    void moveToDraft(const QString& id, const QString& tabId);
    void leaveOutOfChatHistory(const QString& id);

    void removeMessage(const QString& id);
    void removeTabMessages(const QString& tabId); // all of them: the tab has closed
    void removeActiveTabMessages(const QString& tabId, AiMessageGroup group);
    void removePendingQuestion(const QString& tabId);
    void removeReplySlot(const QString& tabId, const QString& replyKey);

    // A message with the same reply key gives way. Nothing for a blank text.
    void postDraftText(const QString& tabId, const QString& text, const QString& replyKey = {});
    // The question of a draft, see `draft_questions.h`: the same question stands in the chat once only.
    struct DraftQuestion {
        QString key; // empty: it has no plan, and may be asked again
        QString assistantText; // before the question, trimmed
        QString text; // trimmed
        QString replyKey;
        bool isRepeatAllowed = false; // the earlier one gives way
        bool isChangeUnclear = false;
    };
    void postDraftQuestion(const QString& tabId, const DraftQuestion& question);
    void forgetQuestions(const QString& tabId); // another draft: everything may be asked again
    void forgetReplies(const QString& tabId);
    void forgetHistory(const QString& tabId); // the draft has gone, its messages stay

    QList<AiHistoryTurn> tabHistorySnapshot(const QString& tabId) const; // at most 20, of 2000 characters each
    QList<AiHistoryTurn> supervisorChatHistory() const; // at most 8

signals:
    void changed();

private:
    template <typename Condition> void removeWhere(const QString& tabId, Condition condition);
    template <typename Change> void changeMessage(const QString& id, Change change);

    QString id_;
    QList<AiConversationMessage> messages_;
};
