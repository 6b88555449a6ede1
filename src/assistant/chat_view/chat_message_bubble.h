#pragma once

#include "assistant/conversation/conversation_message.h"
#include "ui/theme/colors.h"

#include <QWidget>

// One message of the chat. Texts stand in a bubble, the member's at the right; cards take the whole width.
class ChatMessageBubble : public QWidget, public ColorSource {
    Q_OBJECT

public:
    explicit ChatMessageBubble(const AiConversationMessage& message, QWidget* parent = nullptr);

    void setLocked(bool isLocked); // nothing can be chosen while an answer is due
    const UiColors& colors() const override;

signals:
    void said(const QString& text); // a suggestion was pressed

protected:
    void resizeEvent(QResizeEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    void addBlock(const AiMessageBlock& block);
    void addSuggestions(const QList<AiSuggestedPrompt>& prompts);

    bool isOwn_, isBubble_;
    QWidget* content_;
    QList<QWidget*> actions_;
    mutable UiColors colors_;
};

// "Проверяю Core…", while an answer is due.
class ChatTypingIndicator : public QWidget {
    Q_OBJECT

public:
    explicit ChatTypingIndicator(QWidget* parent = nullptr);

protected:
    void paintEvent(QPaintEvent* event) override;
};
