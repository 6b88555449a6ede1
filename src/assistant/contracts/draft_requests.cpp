#include "assistant/contracts/draft_requests.h"

#include "assistant/contracts/contract_table.h"

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

namespace {

// All of them ask for the newest draft; an older server answers with the one it knows.
AiRequest draftRequest(const QString& operation, const QString& version, const AiDraftScope& scope, QJsonObject members,
    std::chrono::seconds limit)
{
    QJsonObject body = scopeJson(scope);
    body.insert("contract_version"_L1, version);
    body.insert("response_contract_version"_L1, u"4"_s);
    for (auto member = members.constBegin(); member != members.constEnd(); ++member)
        body.insert(member.key(), *member);
    return {.path = u"/api/ai/product-drafts/"_s + operation, .body = body, .limit = limit, .mayFallBack = true};
}

} // namespace

template <> QList<Field<AiResolveContextResponse>> Contract<AiResolveContextResponse>::fields()
{
    using R = AiResolveContextResponse;
    return {
        constantText<R>("contract_version"_L1, u"2"_s), field("draft"_L1, &R::draft), field("origin"_L1, &R::origin)};
}

template <> bool Contract<AiResolveContextResponse>::isConsistent(const AiResolveContextResponse& answer)
{
    return answer.origin.state && answer.origin.state->draftId == answer.draft.draftId;
}

QJsonObject scopeJson(const AiDraftScope& scope)
{
    return {{u"conversation_id"_s, scope.conversationId}, {u"request_id"_s, scope.requestId},
        {u"production_id"_s, scope.productionId}, {u"draft_id"_s, textOrNull(scope.draftId)}};
}

Task<AiProductTurnResponse> postProductDraftTurn(ApiClient& api, AiProductTurnQuestion question)
{
    const QJsonObject members{{u"text"_s, question.text}, {u"history"_s, writeContracts(question.history)},
        {u"current_intent"_s,
            question.currentIntent ? QJsonValue(writeContract(*question.currentIntent)) : QJsonValue()},
        {u"selections"_s, writeContracts(question.selections)},
        {u"artifact_context"_s, writeContract(question.context)}};
    co_return co_await askAi<AiProductTurnResponse>(api, draftRequest(u"turn"_s, u"2"_s, question.scope, members, 45s));
}

Task<AiProductCalculationCard> postProductDraftCalculate(
    ApiClient& api, AiDraftScope scope, AiProductIntent intent, QList<AiDraftSelection> selections)
{
    const QJsonObject members{{u"intent"_s, writeContract(intent)}, {u"selections"_s, writeContracts(selections)}};
    co_return co_await askAi<AiProductCalculationCard>(api, draftRequest(u"calculate"_s, u"1"_s, scope, members, 25s));
}

Task<AiProductDraft> postProductDraftResolve(ApiClient& api, AiDraftScope scope, AiProductIntent intent)
{
    const QJsonObject members{{u"intent"_s, writeContract(intent)}, {u"selections"_s, QJsonArray()}};
    co_return co_await askAi<AiProductDraft>(api, draftRequest(u"resolve"_s, u"1"_s, scope, members, 20s));
}

Task<AiResolveContextResponse> postProductDraftResolveContext(ApiClient& api, AiDraftScope scope,
    AiProductIntent intent, QList<AiDraftSelection> selections, AiDraftArtifactContext context)
{
    const QJsonObject members{{u"intent"_s, writeContract(intent)}, {u"selections"_s, writeContracts(selections)},
        {u"artifact_context"_s, writeContract(context)}};
    co_return co_await askAi<AiResolveContextResponse>(
        api, draftRequest(u"resolve-context"_s, u"2"_s, scope, members, 20s));
}
