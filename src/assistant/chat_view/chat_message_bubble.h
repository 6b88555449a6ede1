#pragma once

#include "assistant/chat_view/block_views.h"
#include "assistant/conversation/conversation_message.h"
#include "ui/theme/colors.h"

#include <QWidget>

// One message of the chat. Texts stand in a bubble, the member's at the right; cards take the whole width.
class ChatMessageBubble : public QWidget, public ColorSource {
    Q_OBJECT

public:
    ChatMessageBubble(const AiConversationMessage& message, BlockPlace place);

    const UiColors& colors() const override;

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    bool isOwn_, isBubble_;
    QWidget* content_;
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
