#include "assistant/assistant_controller.h"

#include "assistant/conversation/local_id.h"

using namespace Qt::StringLiterals;

// One question to the chat, and what its answer starts.

Task<> AiAssistantController::sendSupervisorChat(QString text, QString subjectOrderId)
{
    AiChatQuestion question{.conversationId = conversation_.id(),
        .requestId = makeLocalId(u"request"),
        .text = text,
        .history = conversation_.supervisorChatHistory(),
        .subjectOrderId = subjectOrderId};
    if (const AiProductDraftTab* tab = activeProductDraftTab())
        if (const AiDraftArtifactContext context = tab->artifactContext();
            context.activeState && tab->hasUnexpiredDraft())
            question.context = context;
    if (const AiCommercialArtifactTab* tab = activeArtifactTab())
        question.context = tab->artifact().context;

    AiConversationMessage message = userMessage(text);
    const ChatExchange exchange{
        .tabId = tabs_.activeTabId(), .messageId = message.id, .text = text, .isRemembered = !activeArtifactTab()};
    exchanges_ << exchange;
    conversation_.appendChatMessage(std::move(message), exchange.isRemembered);
    clearSentText(text, exchange.tabId);

    std::optional<AiChatResponse> answer;
    {
        const BusyGuard asking(this, [this, id = exchange.messageId] {
            exchanges_.removeIf([&id](const ChatExchange& one) { return one.messageId == id; });
            touch();
        });
        try {
            answer = co_await postSupervisorChat(api_, std::move(question));
        } catch (const std::exception&) { // told below
        }
    }
    if (answer)
        co_await takeChatAnswer(*answer, exchange);
    else
        postChatFailure(exchange);
}

Task<> AiAssistantController::takeChatAnswer(AiChatResponse answer, ChatExchange exchange)
{
    const auto* context = std::get_if<AiCommercialArtifactContext>(&answer.origin);
    if (auto* offer = qobject_cast<AiCommercialArtifactTab*>(tabs_.tab(exchange.tabId)); offer && context)
        offer->takeContext(*context);
    const auto* route = answer.first<AiWorkspaceRouteBlock>();
    if (route && route->transition == AiWorkspaceTransition::editCurrent) {
        const AiProductDraftTab* draft = draftTab(exchange.tabId);
        if (draft && draft->hasLiveDraft())
            co_await editCurrentDraft(exchange);
        else if (!exchange.tabId.isEmpty() && !tabs_.tab(exchange.tabId))
            conversation_.removeMessage(exchange.messageId); // it was meant for a draft that has been closed since
        else
            postChatFailure(exchange);
    } else if (route || answer.first<AiWorkspaceRequestBlock>()) {
        co_await describeInNewDraft(exchange);
    } else {
        postChatReply(answer, exchange);
        if (const auto* offer = answer.first<AiCommercialArtifactOpenBlock>())
            openArtifactTab(offer->artifact, exchange.tabId == tabs_.activeTabId());
    }
}

Task<> AiAssistantController::editCurrentDraft(ChatExchange exchange)
{
    AiProductDraftTab* tab = draftTab(exchange.tabId);
    const QList<AiHistoryTurn> history = conversation_.tabHistorySnapshot(tab->id());
    conversation_.moveToDraft(exchange.messageId, tab->id());
    co_await tab->runProductDraftTurn(exchange.text, {.isEchoed = false, .history = history});
}

Task<> AiAssistantController::describeInNewDraft(ChatExchange exchange)
{
    conversation_.leaveOutOfChatHistory(exchange.messageId);
    const QString opened = co_await openDraftTab(exchange.tabId);
    if (opened.isEmpty()) {
        if (keepUnanswered(exchange.text, exchange.tabId))
            conversation_.removeMessage(exchange.messageId); // it is said again from there
        co_return;
    }
    conversation_.moveToDraft(exchange.messageId, opened);
    co_await draftTab(opened)->runProductDraftTurn(
        exchange.text, {.isEchoed = false, .history = QList<AiHistoryTurn>()});
}

void AiAssistantController::postChatReply(const AiChatResponse& answer, const ChatExchange& exchange)
{
    AiConversationMessage reply{.id = answer.messageId,
        .role = AiConversationRole::assistant,
        .created = answer.createdAt,
        .blocks = answer.blocks};
    if (reply.blocks.isEmpty())
        reply.blocks = {makeBlock(AiUnavailableBlock{
            u"empty_response"_s, u"Supervisor сейчас недоступен"_s, u"Повторите сообщение позже."_s})};
    const bool isAboutOffer = std::holds_alternative<AiCommercialArtifactContext>(answer.origin)
        || answer.first<AiCommercialArtifactOpenBlock>() || answer.first<AiCommercialCoreRouteBlock>();
    if (isAboutOffer)
        conversation_.leaveOutOfChatHistory(exchange.messageId);
    conversation_.appendChatMessage(std::move(reply), exchange.isRemembered && !isAboutOffer);
}

void AiAssistantController::postChatFailure(const ChatExchange& exchange)
{
    conversation_.appendChatMessage(
        unavailableMessage(u"request_failed"_s, u"Supervisor сейчас недоступен"_s, u"Повторите сообщение позже."_s),
        exchange.isRemembered);
}
