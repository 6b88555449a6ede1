#include "documents/issue_offer_once.h"

#include "order_data/commercial_state.h"
#include "order_data/order_requests.h"

static Task<IssuedOffer> issueOffer(ApiClient& api, OfferToIssue offer)
{
    const QJsonObject request = buildIssueOfferBody(offer.issue);
    co_return IssuedOffer{.request = request,
        .answer = co_await postIssueCommercialOffer(api, offer.orderId, offer.issue, offer.revision)};
}

static Task<std::optional<IssuedOffer>> findIssued(ApiClient& api, OfferToIssue offer)
{
    const QJsonObject order = co_await fetchOrderFull(api, offer.orderId);
    if (!orderHasIssuedOffer(order) || offerStateOf(order).version == offer.versionBefore)
        co_return std::nullopt;
    // Further on a colleague has saved as well, and the member has yet to see what.
    if (const std::optional<int> now = readRevision(order); offer.revision && now == *offer.revision + 1)
        api.revisions().noteOwnWrite(offer.orderId, offer.revision, now);
    co_return IssuedOffer{.request = buildIssueOfferBody(offer.issue), .answer = commercialStateOf(order)};
}

Task<QJsonObject> issueOfferOnce(ApiClient& api, OfferIssuing earlier, OfferToIssue offer)
{
    const IssuedOffer issued = co_await answerOrFound<IssuedOffer>(
        api, earlier, [&api, offer] { return issueOffer(api, offer); },
        [&api, offer] { return findIssued(api, offer); });
    if (issued.request == buildIssueOfferBody(offer.issue))
        co_return issued.answer;
    // An earlier attempt has arrived, without what the member has changed since: say, the discount.
    offer.versionBefore = textOf(issued.answer, u"version");
    offer.revision = api.revisions().afterOwnWrites(offer.orderId, offer.revision);
    co_return co_await issueOfferOnce(api, earlier, offer);
}
