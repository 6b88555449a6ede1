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
        .place = here(), .messageId = message.id, .text = text, .isRemembered = !activeArtifactTab()};
    exchange_ = exchange;
    conversation_.appendChatMessage(std::move(message), exchange.isRemembered);
    clearSentText(text, exchange.place.tabId);

    std::optional<AiChatResponse> answer;
    try {
        answer = co_await postSupervisorChat(api_, std::move(question));
    } catch (const std::exception&) { // told below
    }
    const bool isNewest = exchange_ && exchange_->messageId == exchange.messageId;
    if (isNewest)
        exchange_.reset(); // also when nobody waits for it: coming back to its place would find it under way for ever
    touch();
    if (!isNewest || exchange.place != here())
        co_return;
    if (answer)
        co_await takeChatAnswer(*answer, exchange);
    else
        postChatFailure(exchange);
}

Task<> AiAssistantController::takeChatAnswer(AiChatResponse answer, ChatExchange exchange)
{
    const auto* context = std::get_if<AiCommercialArtifactContext>(&answer.origin);
    if (AiCommercialArtifactTab* tab = activeArtifactTab(); tab && context)
        tab->takeContext(*context);
    const auto* route = answer.first<AiWorkspaceRouteBlock>();
    if (route && route->transition == AiWorkspaceTransition::editCurrent) {
        if (hasLiveDraft())
            co_await editCurrentDraft(exchange);
        else
            postChatFailure(exchange);
    } else if (route || answer.first<AiWorkspaceRequestBlock>()) {
        co_await describeInNewDraft(exchange);
    } else {
        postChatReply(answer, exchange);
        if (const auto* offer = answer.first<AiCommercialArtifactOpenBlock>())
            openArtifactTab(offer->artifact);
    }
}

Task<> AiAssistantController::editCurrentDraft(ChatExchange exchange)
{
    AiProductDraftTab* tab = activeProductDraftTab();
    const QList<AiHistoryTurn> history = conversation_.tabHistorySnapshot(tab->id());
    conversation_.moveToDraft(exchange.messageId, tab->id());
    co_await tab->runProductDraftTurn(exchange.text, {.isEchoed = false, .history = history});
}

Task<> AiAssistantController::describeInNewDraft(ChatExchange exchange)
{
    conversation_.leaveOutOfChatHistory(exchange.messageId);
    if (!co_await openNewDraftTab()) {
        if (keepUnanswered(exchange.text))
            conversation_.removeMessage(exchange.messageId); // it is said again from there
        co_return;
    }
    AiProductDraftTab* tab = activeProductDraftTab();
    conversation_.moveToDraft(exchange.messageId, tab->id());
    co_await tab->runProductDraftTurn(exchange.text, {.isEchoed = false, .history = QList<AiHistoryTurn>()});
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
