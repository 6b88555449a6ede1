#include "order_data/lost_write.h"

#include "order_data/order_requests.h"

Task<LostWrite> lookForLostWrite(ApiClient& api, QString orderId, std::optional<int> sentUnder,
    std::function<bool(const QJsonObject& order)> isThere)
{
    QJsonObject order;
    try {
        order = co_await fetchOrderFull(api, orderId);
    } catch (const std::exception& failure) {
        // Only an order that has gone holds nothing. A session that has ended, say, tells nothing of the write.
        const auto* refusal = dynamic_cast<const ApiException*>(&failure);
        const bool hasGone = refusal && (refusal->statusCode == 403 || refusal->statusCode == 404);
        co_return hasGone ? LostWrite::notArrived : LostWrite::unknown;
    }
    if (!isThere(order))
        co_return LostWrite::notArrived;
    // Further on a colleague has saved as well, and the member has yet to see what.
    if (const std::optional<int> revision = readRevision(order); sentUnder && revision == *sentUnder + 1)
        api.revisions().noteOwnWrite(orderId, sentUnder, revision);
    co_return LostWrite::arrived;
}
