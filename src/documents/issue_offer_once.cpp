#include "documents/issue_offer_once.h"

#include "order_data/commercial_state.h"
#include "order_data/order_requests.h"

static Task<std::optional<QJsonObject>> findIssued(ApiClient& api, OfferToIssue offer)
{
    const QJsonObject order = co_await fetchOrderFull(api, offer.orderId);
    if (!orderHasIssuedOffer(order) || offerStateOf(order).version == offer.versionBefore)
        co_return std::nullopt;
    // Further on a colleague has saved as well, and the member has yet to see what.
    if (const std::optional<int> now = readRevision(order); offer.revision && now == *offer.revision + 1)
        api.revisions().noteOwnWrite(offer.orderId, offer.revision, now);
    co_return commercialStateOf(order);
}

Task<QJsonObject> issueOfferOnce(ApiClient& api, OfferIssuing earlier, OfferToIssue offer)
{
    return answerOrFound<QJsonObject>(
        api, earlier,
        [&api, offer] { return postIssueCommercialOffer(api, offer.orderId, offer.issue, offer.revision); },
        [&api, offer] { return findIssued(api, offer); });
}
