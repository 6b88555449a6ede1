#include "assistant/contracts/order_action_requests.h"

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

namespace {

QJsonObject bodyOf(const AiWorkspaceActionRequest& request, const QString& requestId)
{
    if (!Contract<AiWorkspaceActionRequest>::isConsistent(request))
        throw std::logic_error("Workspace order input discriminator mismatch");
    QJsonObject body = writeContract(request);
    body.insert("request_id"_L1, requestId);
    return body;
}

QJsonObject bodyOf(const AiCreateOrderRequest& request, const QString& requestId)
{
    QJsonObject body = writeContract(request);
    body.insert("request_id"_L1, requestId);
    if (request.intent.contractVersion == 2)
        body.insert("response_contract_version"_L1, u"4"_s);
    return body;
}

AiRequest confirmation(const QString& path, QJsonObject body, const QString& token, std::chrono::seconds limit)
{
    body.insert("confirmation_token"_L1, token);
    return {.path = path, .body = body, .limit = limit, .storesNothing = false, .isMembersWork = true};
}

} // namespace

Task<AiWorkspaceActionPreparation> postWorkspaceActionPrepare(
    ApiClient& api, AiWorkspaceActionRequest request, QString requestId)
{
    co_return co_await askAi<AiWorkspaceActionPreparation>(api,
        {.path = u"/api/ai/product-drafts/workspace/actions/prepare"_s,
            .body = bodyOf(request, requestId),
            .limit = 30s});
}

Task<AiWorkspaceActionResult> postWorkspaceActionConfirm(
    ApiClient& api, AiWorkspaceActionRequest request, QString requestId, QString confirmationToken)
{
    const auto result = co_await askAi<AiWorkspaceActionResult>(api,
        confirmation(
            u"/api/ai/product-drafts/workspace/actions/confirm"_s, bodyOf(request, requestId), confirmationToken, 30s));
    api.revisions().remember(result.orderId, result.orderRevision);
    co_return result;
}

Task<AiEligibleOrdersPage> fetchEligibleOrders(
    ApiClient& api, QString productionId, QString search, int skip, int limit)
{
    QUrlQuery query{{u"production_id"_s, productionId}};
    if (const QString words = search.trimmed(); !words.isEmpty())
        query.addQueryItem(u"search"_s, encodeUriComponent(words));
    query.addQueryItem(u"skip"_s, QString::number(skip));
    query.addQueryItem(u"limit"_s, QString::number(limit));
    const ApiReply reply = co_await api.send({.path = u"/api/ai/product-drafts/workspace/actions/eligible-orders"_s,
        .query = query,
        .headers = api.sessionHeaders(),
        .timeout = 30s,
        .isMembersWork = false});
    api.checkApiResponse(reply);
    co_return readContract<AiEligibleOrdersPage>(responseObject(reply));
}

Task<AiCreateOrderPreparation> postCreateOrderPrepare(ApiClient& api, AiCreateOrderRequest request, QString requestId)
{
    co_return co_await askAi<AiCreateOrderPreparation>(api,
        {.path = u"/api/ai/product-drafts/create-order/prepare"_s, .body = bodyOf(request, requestId), .limit = 30s});
}

Task<AiCreateOrderResult> postCreateOrderConfirm(
    ApiClient& api, AiCreateOrderRequest request, QString requestId, QString confirmationToken)
{
    co_return co_await askAi<AiCreateOrderResult>(api,
        confirmation(
            u"/api/ai/product-drafts/create-order/confirm"_s, bodyOf(request, requestId), confirmationToken, 40s));
}
