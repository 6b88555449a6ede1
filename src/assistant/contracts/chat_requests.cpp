#include "assistant/contracts/chat_requests.h"

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

namespace {

QJsonValue contextJson(const AiChatQuestion& question)
{
    if (const auto* draft = std::get_if<AiDraftArtifactContext>(&question.context))
        return writeContract(*draft);
    if (const auto* offer = std::get_if<AiCommercialArtifactContext>(&question.context))
        return writeContract(*offer);
    return {};
}

} // namespace

Task<AiChatResponse> postSupervisorChat(ApiClient& api, AiChatQuestion question)
{
    const QJsonValue context = contextJson(question);
    QJsonObject body{{u"contract_version"_s, u"3"_s}, {u"conversation_id"_s, question.conversationId},
        {u"request_id"_s, question.requestId}, {u"text"_s, question.text},
        {u"history"_s, writeContracts(question.history)}, {u"active_artifact_context"_s, context}};
    insertIfSet(body, u"subject_order_id", question.subjectOrderId);
    const QJsonObject json = co_await sendToAi(api, {.path = u"/api/ai/chat"_s, .body = body, .limit = 40s});
    const auto answer = readContract<AiChatResponse>(json);
    // An offer that opens is itself the origin; anything else speaks of what was open.
    if (answer.contractVersion >= 2 && !answer.first<AiCommercialArtifactOpenBlock>()) {
        const QJsonObject origin = objectOf(json, u"origin");
        if (context.isObject() ? !originMatchesContext(origin, context.toObject()) : answer.origin.index() != 0)
            throw FormatError(u"The answer speaks of something that is not open"_s);
    }
    co_return answer;
}
