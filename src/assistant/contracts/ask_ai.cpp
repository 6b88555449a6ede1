#include "assistant/contracts/ask_ai.h"

using namespace Qt::StringLiterals;

namespace {

constexpr auto answerVersion = "response_contract_version"_L1;

// The reason may stand at any depth of what the server explains.
bool rejectsAnswerVersion(const QJsonValue& reason)
{
    for (const QJsonValue& part : reason.toArray())
        if (rejectsAnswerVersion(part))
            return true;
    const QJsonObject json = reason.toObject();
    for (const QJsonValue& part : json)
        if (rejectsAnswerVersion(part))
            return true;
    const QJsonArray place = listOf(json, u"loc");
    return !place.isEmpty() && place.last() == answerVersion && json.value("type"_L1) == "literal_error"_L1
        && textOf(json, u"input") == "4"_L1;
}

// The older version of an answer cannot hold what such an intent says.
bool needsNewAnswer(const QJsonObject& body)
{
    const QJsonObject intent = firstOf(body, {"current_intent"_L1, "intent"_L1}).toObject();
    return textOf(intent, u"contract_version") == "2"_L1;
}

Task<ApiReply> postToAi(ApiClient& api, AiRequest request)
{
    co_return co_await api.send({.method = "POST",
        .path = request.path,
        .headers = api.sessionHeaders(),
        .body = encodeJson(request.body),
        .timeout = request.limit,
        .storesNothing = request.storesNothing,
        .isMembersWork = request.isMembersWork});
}

// What an answer names of the question has to be what was asked.
void checkEcho(const QJsonObject& question, const QJsonObject& answer)
{
    // A draft that is the whole answer may be a new one.
    const bool isEcho = answer.contains("request_id"_L1);
    for (const auto key : {"conversation_id"_L1, "request_id"_L1, "production_id"_L1, "draft_id"_L1}) {
        const QJsonValue sent = question.value(key);
        const QJsonValue echoed = answer.value(key);
        if (sent.isString() && !echoed.isUndefined() && (isEcho || key != "draft_id"_L1)
            && textOf(echoed).trimmed() != sent.toString())
            throw FormatError(u"The answer is that to another "_s + key);
    }
    const QJsonValue context = question.value("artifact_context"_L1);
    const QJsonValue origin = answer.value("origin"_L1);
    if (context.isObject() && origin.isObject() && !originMatchesContext(origin.toObject(), context.toObject()))
        throw FormatError(u"The answer is that to another tab, or to its past"_s);
}

QString conversationOf(const QJsonObject& context)
{
    const QJsonObject state = firstOf(context, {"state"_L1, "active_state"_L1}).toObject();
    return textOf(state.isEmpty() ? context : state, u"conversation_id");
}

} // namespace

Task<QJsonObject> sendToAi(ApiClient& api, AiRequest request)
{
    ApiReply reply = co_await postToAi(api, request);
    if (isResponseContractRejected(reply)) {
        api.ensureCurrentAuthContext(reply); // another member's session must not ask again
        api.adoptRotatedToken(reply);
        if (needsNewAnswer(request.body))
            throw ApiException(
                409, u"Версия сервера Rivton изменилась. Обновите страницу; текущий черновик не был изменён."_s, {});
        if (request.mayFallBack) {
            request.body.insert(answerVersion, u"3"_s);
            reply = co_await postToAi(api, request);
        }
    }
    api.checkApiResponse(reply);
    const QJsonObject answer = responseObject(reply);
    checkEcho(request.body, answer);
    co_return answer;
}

bool originMatchesContext(const QJsonObject& origin, const QJsonObject& context)
{
    const QJsonObject from = objectOf(origin, u"correlation");
    const QJsonObject to = objectOf(context, u"correlation");
    const QString conversation = conversationOf(origin);
    const QString ours = conversationOf(context);
    return origin.value("kind"_L1) == context.value("kind"_L1) && from.value("tab_id"_L1) == to.value("tab_id"_L1)
        && from.value("workspace_generation"_L1) == to.value("workspace_generation"_L1)
        && (conversation.isEmpty() || ours.isEmpty() || conversation == ours);
}

bool isResponseContractRejected(const ApiReply& reply)
{
    if (reply.status != 422)
        return false;
    try {
        return rejectsAnswerVersion(responseJson(reply));
    } catch (const FormatError&) {
        return false;
    }
}
