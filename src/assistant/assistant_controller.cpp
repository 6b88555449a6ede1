/*
 * Takes a message from the member, has routeOf() choose a flow and hands the text to the chat, to
 * a new draft tab or to the draft in the active tab. routeAssistantMessage() is the entrance and
 * does nothing while the active tab is busy or a tab is being opened. Unsent text is kept with its
 * tab, or in the controller when no tab has the id, and goes away once a flow has taken it over.
 * Where a flow continues after a wait, it finds its tab again by id, since tabs can close
 * meanwhile.
 */
#include "assistant/assistant_controller.h"

#include "assistant/conversation/intent_rules.h"
#include "assistant/conversation/message_route.h"

#include <QUrl>

#include <algorithm>

using namespace Qt::StringLiterals;

AiAssistantController::AiAssistantController(ApiClient& api, Dialogs& dialogs, Notices& notices)
    : api_(api), dialogs_(dialogs), notices_(notices)
{
    connect(&conversation_, &Conversation::changed, this, [this] { touch(); });
    connect(&tabs_, &AiWorkspaceTabs::changed, this, [this] { touch(); });
}

void AiAssistantController::setCanChat(bool canChat)
{
    // exchange() returns the former value, so setting the same one again announces nothing.
    if (std::exchange(canChat_, canChat) != canChat)
        touch();
}

bool AiAssistantController::isWorking() const
{
    // Only an exchange of the active tab counts, so a chat still running beside another tab does
    // not block this one. isAnswering() and isBusy() each widen this answer.
    const AiProductDraftTab* tab = activeProductDraftTab();
    const bool isAsked = std::ranges::find(exchanges_, tabs_.activeTabId(), &ChatExchange::tabId) != exchanges_.end();
    return isAsked || (tab && tab->work() == DraftWork::turn);
}

bool AiAssistantController::isAnswering() const
{
    const AiProductDraftTab* tab = activeProductDraftTab();
    // Adds every other kind of work on the draft to the turn that isWorking() already covers.
    return isWorking() || (tab && tab->work() != DraftWork::none);
}

bool AiAssistantController::isBusy() const
{
    // The opening flag belongs to no tab, so it blocks sending from wherever the member has gone.
    return isOpeningTab_ || isAnswering();
}

bool AiAssistantController::isProductModeOn() const
{
    const AiProductDraftTab* tab = activeProductDraftTab();
    return tab && tab->isProductMode();
}

bool AiAssistantController::hasLiveDraft() const
{
    const AiProductDraftTab* tab = activeProductDraftTab();
    return tab && tab->hasLiveDraft();
}

bool AiAssistantController::hasUnsavedWork() const
{
    // Blank text is not worth keeping. The tabs answer for their own text and drafts.
    return !unsentText_.trimmed().isEmpty()
        || std::ranges::any_of(tabs_.workspaceTabsSnapshot(), &AiWorkspaceTab::hasUnsavedWork);
}

QString AiAssistantController::unsentTextBeside(const QString& tabId) const
{
    // An id that has no tab, such as that of a closed one, falls back to the text kept here.
    const AiWorkspaceTab* tab = tabs_.tab(tabId);
    return tab ? tab->unsentText() : unsentText_;
}

void AiAssistantController::setUnsentTextBeside(const QString& tabId, const QString& text)
{
    if (AiWorkspaceTab* tab = tabs_.tab(tabId))
        tab->setUnsentText(text);
    else
        unsentText_ = text;
}

QString AiAssistantController::composerText() const
{
    return unsentTextBeside(tabs_.activeTabId());
}

void AiAssistantController::setComposerText(const QString& text)
{
    setUnsentTextBeside(tabs_.activeTabId(), text);
}

// A message may also come from a suggestion: then what is being typed stays.
void AiAssistantController::clearSentText(const QString& text, const QString& tabId)
{
    // The id of a closed tab clears nothing, because the text kept here was not typed beside it.
    // The comparison is trimmed since routeAssistantMessage() passes on trimmed text: "  окно "
    // counts as "окно".
    if (AiWorkspaceTab* tab = tabs_.tab(tabId))
        tab->clearSentText(text);
    else if (tabId.isEmpty() && unsentText_.trimmed() == text)
        unsentText_.clear();
}

// Nobody has answered it, and it may have been spoken: it goes back to where it was said, if that is still there.
// False: something else is being typed, which stays.
bool AiAssistantController::keepUnanswered(const QString& text, QString tabId)
{
    // If the tab has closed since, the text goes to the one now active.
    if (!tabs_.tab(tabId))
        tabId = tabs_.activeTabId();
    if (unsentTextBeside(tabId).trimmed().isEmpty())
        setUnsentTextBeside(tabId, text);
    touch();
    // Read back instead of remembering whether it was set: the same text already standing there
    // also counts as kept.
    return unsentTextBeside(tabId).trimmed() == text;
}

Task<> AiAssistantController::routeAssistantMessage(QString text, QString subjectOrderId)
{
    text = text.trimmed();
    // A refused message is not removed from the input, so it can be sent again later.
    if (!canChat_ || isBusy())
        co_return;
    AiProductDraftTab* tab = activeProductDraftTab();
    const MessageRoute route = routeOf(text,
        {.isProductMode = isProductModeOn(),
            .hasLiveDraft = hasLiveDraft(),
            .hasUnexpiredDraft = tab && tab->hasUnexpiredDraft(),
            .concernsOrder = !subjectOrderId.isEmpty()});
    // The tab is used here, and in the equalize, question and turn flows, without a test for null:
    // routeOf() may choose these only while a draft tab is active.
    if (route.leavesProductMode)
        tab->leaveProductMode();
    switch (route.flow) {
    case MessageFlow::none:
        break;
    case MessageFlow::chat:
        co_await sendSupervisorChat(text, subjectOrderId);
        break;
    case MessageFlow::newDraft:
        co_await startNewDraft(text);
        break;
    case MessageFlow::resume:
        co_await resumeDraft(text, route.rest);
        break;
    case MessageFlow::equalize:
        co_await tab->equalizeDraft(text, route.distribution);
        break;
    case MessageFlow::question:
        co_await tab->answerDraftQuestion(text);
        break;
    case MessageFlow::turn:
        // An expired draft takes no further turns, so the text starts a successor instead.
        if (tab->hasExpiredDraft())
            co_await startNewDraft(text);
        else
            co_await tab->runProductDraftTurn(text);
        break;
    }
}

// In place of one that has expired, "ширина 1500" is still meant for that window.
Task<> AiAssistantController::startNewDraft(QString text)
{
    // All that is needed from the old tab is read before the first wait, after which this pointer
    // may no longer hold.
    const AiProductDraftTab* before = activeProductDraftTab();
    const QString tabBefore = tabs_.activeTabId();
    const bool isInPlace = before && before->hasExpiredDraft();
    const bool wasDrawnByHand = isInPlace && before->construction().hasManualEdits();
    DraftTurnOptions options;
    // The earlier talk goes along only if the text continues the expired draft. A request for a
    // new product starts without it.
    if (isInPlace && !isNewProductRequest(text))
        options.history = conversation_.tabHistorySnapshot(tabBefore);
    const QString opened = co_await openDraftTab(tabBefore,
        {.productionId = before ? before->productionId() : QString(),
            .succeeds = isInPlace ? before->line() : QString()});
    // No tab was opened, so the text goes back to the input unless something else is being typed
    // there.
    if (opened.isEmpty()) {
        keepUnanswered(text, tabBefore);
        co_return;
    }
    // Cleared only once the new tab exists, so a failed opening does not lose the text.
    clearSentText(text, tabBefore);
    co_await draftTab(opened)->runProductDraftTurn(text, options);
    // Looked up again because the tab may have closed during the turn. The warning appears only if
    // a draft did come of it and the old one had been edited by hand.
    if (const AiProductDraftTab* tab = draftTab(opened); wasDrawnByHand && tab && tab->draft())
        conversation_.appendMessageForTab(systemMessage(u"Черновик создан по описанию. Того, что вы меняли на прежнем "
                                                        u"чертеже, в нём нет: повторите это перед заказом."_s),
            opened);
}

Task<> AiAssistantController::resumeDraft(QString text, QString rest)
{
    AiProductDraftTab* tab = activeProductDraftTab();
    const QString tabId = tab ? tab->id() : QString();
    // Taken before the message is appended, so the command is not part of the history that the
    // draft receives.
    const QList<AiHistoryTurn> history = conversation_.tabHistorySnapshot(tabId);
    AiConversationMessage message = userMessage(text);
    message.draftHistoryText = rest; // the draft is never told of the command itself
    conversation_.appendMessage(std::move(message), tabId);
    // Uses the active tab and not tabId, which is empty when the active tab holds no draft, while
    // the text was still typed beside that tab.
    clearSentText(text, tabs_.activeTabId());

    if (tab && tab->resumePreviousDraft()) {
        // A bare command only asks what to change. With a rest such as "ширина 1500" that part
        // runs as a turn, not echoed because the message already stands in the conversation.
        if (rest.isEmpty())
            conversation_.postDraftText(tabId, u"Продолжаем прежний черновик. Что хотите изменить?"_s);
        else
            co_await tab->runProductDraftTurn(rest, {.isEchoed = false, .history = history});
        co_return;
    }
    // Reached both without a draft tab and when the tab has nothing to resume.
    conversation_.appendMessage(
        unavailableMessage(u"product_resume_unavailable"_s, u"Черновик для продолжения недоступен"_s,
            u"Предыдущий черновик отсутствует, истёк или относится к другому производству. Начните новое изделие "
            u"явно."_s),
        tabId);
}

void AiAssistantController::openAssistantOrderRoute(const QString& route)
{
    const QUrl url(route, QUrl::StrictMode);
    const QStringList parts = url.path(QUrl::FullyEncoded).split(u'/');
    // "/orders/42" splits into an empty part, "orders" and "42". "orders/42" has too few parts and
    // "/orders/42/edit" too many. The encoded path keeps "%2F" as it is, so it does not count as a
    // separator.
    const bool isOrder = parts.size() == 3 && parts[0].isEmpty() && parts[1] == "orders"_L1 && !parts[2].isEmpty();
    // "//host/orders/42" has a fitting path but names a host, so it is refused here.
    if (url.isValid() && url.scheme().isEmpty() && url.authority().isEmpty() && isOrder)
        emit orderWanted(route);
}
