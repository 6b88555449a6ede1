#pragma once

#include "assistant/assistant_controller.h"

class ChatGreeting;
class ElidedLabel;
class LazyRows;
class MessageComposer;
class QStackedLayout;
class QVBoxLayout;

// The conversation: what was said beside the tab in front, and the field for the next message.
class SupervisorChatPanel : public QWidget {
    Q_OBJECT

public:
    explicit SupervisorChatPanel(AiAssistantController& assistant);

    void setCompact(bool isCompact); // in a side pane, or a narrow window
    void refresh();
    void focusInput();
    void typeText(const QString& text);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QWidget* buildHeader();
    void showMessages();
    void sayAnswer(const QList<AiConversationMessage>& messages);
    void showBody();

    AiAssistantController& assistant_;
    bool isCompact_ = false;
    QStringList shownKeys_; // of the messages
    bool isAnswerDue_ = false;
    QString undescribedTab_; // in front, without a draft yet
    QVBoxLayout* head_;
    ElidedLabel* subtitle_;
    QStackedLayout* body_;
    QWidget *refusal_, *nothing_;
    ChatGreeting* greeting_;
    LazyRows* messageList_;
    MessageComposer* composer_;
};
