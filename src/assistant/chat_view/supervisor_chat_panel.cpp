#include "assistant/chat_view/supervisor_chat_panel.h"

#include "assistant/chat_view/chat_greeting.h"
#include "assistant/chat_view/chat_message_bubble.h"
#include "assistant/chat_view/message_composer.h"
#include "ui/display/divider.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/lists/lazy_rows.h"
#include "ui/pages/state_panel.h"
#include "ui/theme/painting.h"

#include <QPainter>
#include <QScrollBar>
#include <QStackedLayout>
#include <QTimer>

using namespace Qt::StringLiterals;

namespace {

class ForumBadge : public QWidget {
public:
    ForumBadge()
    {
        constexpr int side = 38;
        setFixedSize(side, side);
        auto* row = rowIn(this);
        row->addWidget(new IconView(u"forum"_s, 20, &UiColors::main), 0, Qt::AlignCenter);
    }

protected:
    void paintEvent(QPaintEvent* /*event*/) override
    {
        QPainter painter(this);
        drawBox(painter, rect(), 10, faded(colorsOf(this).main, choiceShare));
    }
};

// The workspace shows the draft itself. A card that still asks for a choice stays.
QList<AiConversationMessage> hideWorkspaceDraftBlocks(QList<AiConversationMessage> messages)
{
    const auto isShownBeside = [](const AiMessageBlock& block) {
        const auto* card = block.as<AiProductDraftCardBlock>();
        return block.as<AiCalculationCardBlock>() || (card && card->draft.ambiguousFields.isEmpty());
    };
    for (AiConversationMessage& message : messages)
        message.blocks.removeIf(isShownBeside);
    messages.removeIf([](const AiConversationMessage& message) { return message.blocks.isEmpty(); });
    return messages;
}

} // namespace

SupervisorChatPanel::SupervisorChatPanel(AiAssistantController& assistant) : assistant_(assistant)
{
    setElementKey(this, u"ai-chat-panel"_s);
    auto* column = columnIn(this, 0);
    column->addWidget(buildHeader());
    column->addWidget(new Divider);

    body_ = new QStackedLayout;
    column->addLayout(body_, 1);
    refusal_ = new StatePanel({.icon = u"lock"_s,
        .title = u"Диалог Supervisor недоступен"_s,
        .text = u"Для диалога требуется отдельное право AI Supervisor."_s,
        .iconSize = 32});
    body_->addWidget(setElementKey(refusal_, u"ai-supervisor-access-unavailable"_s));
    nothing_ = new QWidget;
    body_->addWidget(setElementKey(nothing_, u"ai-product-draft-empty-chat"_s));
    greeting_ = new ChatGreeting;
    body_->addWidget(greeting_);
    conversation_ = new QWidget;
    auto* talk = columnIn(conversation_, 0);
    rows_ = new LazyRows({.mostWidth = 760, .padding = {16, 16, 16, 12}, .gap = 10, .usualHeight = 48});
    talk->addWidget(setElementKey(rows_, u"ai-chat-messages"_s), 1);
    typing_ = new ChatTypingIndicator;
    auto* typingRow = addRow(talk, 0);
    typingRow->setContentsMargins(16, 0, 16, 10);
    typingRow->addWidget(typing_);
    typingRow->addStretch();
    body_->addWidget(conversation_);

    column->addWidget(new Divider);
    composer_ = new MessageComposer;
    column->addWidget(composer_);
    const auto say = [this](const QString& text) { assistant_.routeAssistantMessage(text); };
    connect(composer_, &MessageComposer::sent, this, say);
    connect(
        composer_, &MessageComposer::typed, this, [this](const QString& text) { assistant_.setComposerText(text); });
    connect(composer_, &MessageComposer::newProductWanted, this, [this] { assistant_.openNewDraftTab(); });
    connect(composer_, &MessageComposer::chatWanted, this, [this] { assistant_.leaveProductDraft(); });
    connect(greeting_, &ChatGreeting::said, this, say);
    connect(greeting_, &ChatGreeting::newProductWanted, this, [this] { assistant_.openNewDraftTab(); });
    connect(rows_->verticalScrollBar(), &QScrollBar::rangeChanged, this, [this] { scrollToEnd(); });
    refresh();
}

QWidget* SupervisorChatPanel::buildHeader()
{
    auto* header = new QWidget;
    head_ = columnIn(header, 8, {15, 15, 18, 13});
    auto* row = addRow(head_, 12);
    row->addWidget(new ForumBadge);
    auto* texts = addColumn(row, 2, 1);
    texts->addWidget(new ElidedLabel(u"AI Supervisor"_s, {.size = 16, .weight = Weight::bold}));
    subtitle_ = new ElidedLabel({}, {.size = 12, .color = &UiColors::secondaryText});
    texts->addWidget(subtitle_);
    return header;
}

void SupervisorChatPanel::setCompact(bool isCompact)
{
    if (isCompact_ == isCompact)
        return;
    isCompact_ = isCompact;
    head_->setContentsMargins(isCompact ? QMargins(14, 11, 14, 6) : QMargins(15, 15, 18, 13));
    refresh();
}

void SupervisorChatPanel::refresh()
{
    subtitle_->setText(assistant_.canChat() ? u"Core-first · чтение, объяснение и предварительный расчёт"_s
                                            : u"Доступ к диалогу не назначен"_s);
    showMessages();
    showBody();
    typing_->setVisible(assistant_.isBusy());
    composer_->refresh({.text = assistant_.composerText(),
        .canChat = assistant_.canChat(),
        .isBusy = assistant_.isBusy(),
        .isProductMode = assistant_.isProductModeOn(),
        .isCompact = isCompact_});
}

void SupervisorChatPanel::showMessages()
{
    const AiProductDraftTab* tab = assistant_.activeProductDraftTab();
    messages_ = assistant_.activeTabMessages();
    if (tab && tab->draft())
        messages_ = hideWorkspaceDraftBlocks(messages_);
    const bool isLocked = assistant_.isBusy() || (tab && tab->isClarificationPending());
    rows_->show(rowsOf(
        messages_, &AiConversationMessage::id,
        [this](const AiConversationMessage& message) {
            auto* bubble = new ChatMessageBubble(message);
            connect(bubble, &ChatMessageBubble::said, this,
                [this](const QString& text) { assistant_.routeAssistantMessage(text); });
            return bubble;
        },
        [isLocked](ChatMessageBubble* bubble, const AiConversationMessage&) { bubble->setLocked(isLocked); }));
}

void SupervisorChatPanel::showBody()
{
    if (!assistant_.canChat())
        body_->setCurrentWidget(refusal_);
    else if (!messages_.isEmpty() || assistant_.isBusy())
        body_->setCurrentWidget(conversation_);
    else if (assistant_.isProductModeOn())
        body_->setCurrentWidget(nothing_);
    else
        body_->setCurrentWidget(greeting_);
}

// The newest message is in sight; rows that are built on the way lengthen the list.
void SupervisorChatPanel::scrollToEnd()
{
    QScrollBar* bar = rows_->verticalScrollBar();
    bar->setValue(bar->maximum());
}

void SupervisorChatPanel::paintEvent(QPaintEvent* /*event*/)
{
    QPainter(this).fillRect(rect(), colorsOf(this).surface);
}
