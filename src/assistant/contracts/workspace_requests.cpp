#include "assistant/contracts/workspace_requests.h"

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

Task<AiWorkspaceReplaceResponse> postWorkspaceReplace(ApiClient& api, AiDraftScope scope,
    AiDraftArtifactContext context, QString baseFingerprint, AiWorkspaceConfiguration replacement)
{
    QJsonObject body = scopeJson(scope);
    body.insert("contract_version"_L1, u"1"_s);
    body.insert("artifact_context"_L1, writeContract(context));
    body.insert("base_fingerprint"_L1, baseFingerprint);
    body.insert("replacement"_L1, writeContract(replacement));
    const auto answer = co_await askAi<AiWorkspaceReplaceResponse>(api,
        {.path = u"/api/ai/product-drafts/workspace/replace"_s, .body = body, .limit = 30s, .storesNothing = false});
    if (answer.appliedReceipt.baseFingerprint != baseFingerprint)
        throw FormatError(u"The answer is that to another construction"_s);
    co_return answer;
}

Task<AiWorkspaceReadResponse> postWorkspaceRead(ApiClient& api, AiWorkspaceQuestion question)
{
    QJsonObject body = scopeJson(question.scope);
    body.insert("contract_version"_L1, u"2"_s);
    body.insert("artifact_context"_L1, writeContract(question.context));
    body.insert("base_fingerprint"_L1, question.baseFingerprint);
    body.insert("candidate_fingerprint"_L1, question.candidateFingerprint);
    body.insert("replacement"_L1, writeContract(question.candidate));
    body.insert("question_text"_L1, question.text);
    const auto answer = co_await askAi<AiWorkspaceReadResponse>(
        api, {.path = u"/api/ai/product-drafts/workspace/read"_s, .body = body, .limit = 30s});
    if (answer.origin.state->stateFingerprint != question.baseFingerprint
        || answer.provenance.candidateFingerprint != question.candidateFingerprint)
        throw FormatError(u"The answer is that to another construction"_s);
    co_return answer;
}
