#pragma once

#include "assistant/contracts/history_turn.h"
#include "assistant/contracts/message_blocks.h"

// One message of the chat, with all that it concerns: what the service is reminded of follows from the messages.
struct AiConversationMessage {
    QString id;
    AiConversationRole role = AiConversationRole::assistant;
    QDateTime created; // UTC
    QList<AiMessageBlock> blocks;

    QString tabId = {}; // of the draft that it is about, beside which alone it is shown; empty: always shown
    std::optional<QString> draftHistoryText = {}; // what the turns of that draft are reminded of, if of anything
    bool isInChatHistory = false; // the chat is reminded of it
    QString questionKey = {}; // of the question that it asks: it is not asked twice
    QString replyKey = {}; // of the clarification that it belongs to: the next one takes its place
    bool isChangeUnclear = false; // it asks to say a change in other words
    bool isPendingQuestion = false; // goes when the member answers
    bool isWithdrawn = false; // no longer shown, but the member has answered it
};

// Messages that a later event makes pointless.
enum class AiMessageGroup { draftCards, calculations, draftFailures, unclearChanges };

AiMessageBlock makeBlock(AiBlockContent content);
AiConversationMessage makeMessage(AiConversationRole role, AiBlockContent content);
AiConversationMessage userMessage(const QString& text);
AiConversationMessage draftMessage(const QString& text); // what the assistant says about a draft
AiConversationMessage systemMessage(const QString& text);
AiConversationMessage unavailableMessage(const QString& code, const QString& title, const QString& message);

QString textOfMessage(const AiConversationMessage& message); // of its text blocks
QString blockHistoryText(const AiMessageBlock& block); // empty where it says nothing
QString chatHistoryTextOf(const AiConversationMessage& message); // of all blocks that tell something
bool belongsTo(const AiConversationMessage& message, AiMessageGroup group);

// "A · B": the parts that are not blank.
QString joinWithDots(const QStringList& parts);
QString evidenceValueText(const QJsonValue& value);
