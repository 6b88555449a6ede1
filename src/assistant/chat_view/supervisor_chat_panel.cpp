/*
 * Puts the conversation together: header, a stack of four bodies of which one is shown, and the
 * composer. What the member does goes to the assistant, and refresh() reads the assistant's state
 * back into the widgets. The constructor subscribes to no changes of the assistant, so refresh()
 * has to be called after them. Rows are recognised by their keys, which decide what is rebuilt,
 * when the list scrolls and whether there is a list to show. Answers are also announced once they
 * are complete.
 */
#include "assistant/chat_view/supervisor_chat_panel.h"

#include "assistant/chat_view/chat_greeting.h"
#include "assistant/chat_view/chat_message_bubble.h"
#include "assistant/chat_view/hide_draft_blocks.h"
#include "assistant/chat_view/message_composer.h"
#include "ui/display/divider.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/lists/lazy_rows.h"
#include "ui/pages/scroll_page.h"
#include "ui/pages/state_panel.h"
#include "ui/platform/announce.h"
#include "ui/theme/painting.h"

#include <QPainter>
#include <QScrollBar>
#include <QStackedLayout>

#include <algorithm>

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

// It scrolls: the least height of all bodies counts for the panel, whichever of them is shown.
QWidget* accessRefusal()
{
    auto* page = new ScrollPage({.mostWidth = 480});
    page->content()->addStretch();
    page->content()->addWidget(new StatePanel({.icon = u"lock"_s,
        .title = u"Диалог Supervisor недоступен"_s,
        .text = u"Для диалога требуется отдельное право AI Supervisor."_s,
        .iconSize = 32}));
    page->content()->addStretch();
    return page;
}

// A message is built anew when its cards change their form.
QString shownKeyOf(const AiConversationMessage& message, bool isDraftBeside)
{
    const auto isDraftCard = [](const AiMessageBlock& block) { return block.as<AiProductDraftCardBlock>() != nullptr; };
    const bool isShort = isDraftBeside && std::ranges::any_of(message.blocks, isDraftCard);
    return u"%1/%2%3"_s.arg(message.id).arg(message.blocks.size()).arg(isShort ? u"/short"_s : QString());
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
    refusal_ = accessRefusal();
    body_->addWidget(setElementKey(refusal_, u"ai-supervisor-access-unavailable"_s));
    nothing_ = new QWidget;
    body_->addWidget(setElementKey(nothing_, u"ai-product-draft-empty-chat"_s));
    greeting_ = new ChatGreeting;
    body_->addWidget(greeting_);
    messageList_ = new LazyRows(
        {.mostWidth = 760, .padding = {16, 16, 16, 16}, .gap = 10, .usualHeight = 48, .standsAtEnd = true});
    messageList_->setAccessibleName(u"Сообщения"_s);
    body_->addWidget(setElementKey(messageList_, u"ai-chat-messages"_s));

    column->addWidget(new Divider);
    composer_ = new MessageComposer(assistant_.speechProvider());
    column->addWidget(composer_);
    // Shared by the composer and the greeting, so a suggestion takes the same way as a typed
    // message.
    const auto say = [this](const QString& text) {
        assistant_.routeAssistantMessage(text);
        focusInput(); // also after a suggestion: it has gone
    };
    connect(composer_, &MessageComposer::sent, this, say);
    connect(
        composer_, &MessageComposer::typed, this, [this](const QString& text) { assistant_.setComposerText(text); });
    connect(composer_, &MessageComposer::newProductWanted, this, [this] { assistant_.openNewDraftTab(); });
    connect(composer_, &MessageComposer::chatWanted, this, [this] { assistant_.returnToChat(); });
    // The focus stays in the field, so the list is scrolled from here as if its scroll bar had
    // been paged.
    connect(composer_, &MessageComposer::pageTurned, this, [this](bool isBack) {
        messageList_->verticalScrollBar()->triggerAction(
            isBack ? QAbstractSlider::SliderPageStepSub : QAbstractSlider::SliderPageStepAdd);
    });
    connect(greeting_, &ChatGreeting::said, this, say);
    connect(greeting_, &ChatGreeting::newProductWanted, this, [this] { assistant_.openNewDraftTab(); });
    // Comes last because it uses all the widgets made above.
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
    // Skips the full refresh when the form stays the same, as during repeated resizing.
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
    // Must come before showBody(), which chooses by the shownKeys_ that showMessages() stores.
    showMessages();
    showBody();
    composer_->refresh({.text = assistant_.composerText(),
        .canChat = assistant_.canChat(),
        .isBusy = assistant_.isBusy(),
        .isProductMode = assistant_.isProductModeOn(),
        .isCompact = isCompact_});
    const AiProductDraftTab* tab = assistant_.activeProductDraftTab();
    // Empty when no tab is in front or its draft already exists.
    const QString undescribed = tab && !tab->draft() ? tab->id() : QString();
    // The focus moves only on arrival at another undescribed tab: going from none to "t1" takes
    // it, further refreshes with "t1" do not, and neither does the step back to none once the
    // draft exists. It follows the composer's refresh because a disabled field cannot take the
    // focus.
    if (std::exchange(undescribedTab_, undescribed) != undescribed && !undescribed.isEmpty())
        focusInput(); // a new draft waits for words
}

void SupervisorChatPanel::focusInput()
{
    composer_->focusInput();
}

void SupervisorChatPanel::typeText(const QString& text)
{
    composer_->typeText(text);
}

void SupervisorChatPanel::showMessages()
{
    const AiProductDraftTab* tab = assistant_.activeProductDraftTab();
    const bool isDraftBeside = tab && tab->draft();
    QList<AiConversationMessage> messages = assistant_.activeTabMessages();
    // The workspace already shows these cards. isDraftBeside has made sure that tab is not null.
    if (isDraftBeside)
        messages = hideWorkspaceDraftBlocks(messages, tab->construction().hasManualEdits());
    // The two functions after the list give a row's key and build its widget; the last would
    // update an existing one and is left empty.
    const RowSource said = rowsOf(
        messages, [&](const AiConversationMessage& message) { return shownKeyOf(message, isDraftBeside); },
        [this, isDraftBeside](const AiConversationMessage& message) {
            return new ChatMessageBubble(message, {.assistant = assistant_, .isDraftBeside = isDraftBeside});
        },
        [](ChatMessageBubble*, const AiConversationMessage&) {});
    // The typing indicator is one more row with a fixed key, present while an answer is being
    // made. It thus counts in shownKeys_ and brings up the list even before the first message.
    const RowSource due = rowsOf(
        assistant_.isAnswering() ? QStringList{u"sending"_s} : QStringList(), [](const QString& key) { return key; },
        [](const QString&) { return new ChatTypingIndicator; }, [](ChatTypingIndicator*, const QString&) {});
    const RowSource all = joined({said, due});
    messageList_->show(all);
    // Scrolling happens only when the set of rows has changed, so a refresh for another reason
    // leaves the reading position alone. The end of an answer changes the keys too, as "sending"
    // goes. It has to follow show(), which puts in the new rows.
    if (std::exchange(shownKeys_, all.keys) != all.keys)
        messageList_->scrollToEnd(); // the newest is in sight, wherever the member was reading
    // Gets the filtered list, so hidden draft blocks play no part.
    sayAnswer(messages);
}

// The answer that has just come, not those that were there when the page opened.
void SupervisorChatPanel::sayAnswer(const QList<AiConversationMessage>& messages)
{
    // exchange() returns the earlier state and stores the present one, so this passes only on the
    // step from answering to not answering. It stands first so that the state is stored on every
    // call; behind another test it could be skipped and the step missed.
    if (!std::exchange(isAnswerDue_, assistant_.isAnswering()) || isAnswerDue_ || messages.isEmpty())
        return;
    QStringList texts;
    // Only the text blocks of the last message are read out; cards are left aside.
    for (const AiMessageBlock& block : messages.last().blocks)
        if (const auto* text = block.as<AiTextBlock>())
            texts << text->text;
    announce(texts.join(u'\n'));
}

void SupervisorChatPanel::showBody()
{
    // The order sets the priority: missing access hides even existing messages, and any row comes
    // before the two empty bodies. In product mode an empty conversation stays blank instead of
    // showing the greeting.
    if (!assistant_.canChat())
        body_->setCurrentWidget(refusal_);
    else if (!shownKeys_.isEmpty())
        body_->setCurrentWidget(messageList_);
    else if (assistant_.isProductModeOn())
        body_->setCurrentWidget(nothing_);
    else
        body_->setCurrentWidget(greeting_);
}

void SupervisorChatPanel::paintEvent(QPaintEvent* /*event*/)
{
    // The temporary painter ends with this statement, which releases the widget again.
    QPainter(this).fillRect(rect(), colorsOf(this).surface);
}
