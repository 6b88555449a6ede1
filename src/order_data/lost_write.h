#pragma once

#include "api/api_client.h"

#include <functional>

// A write inside an order.
struct OrderWrite {
    std::function<Task<QJsonObject>(std::optional<int> revision)> send;
    // Whether the full order holds it. This and the next one may be asked when the page has long gone.
    std::function<bool(const QJsonObject& order)> isThere = [](const QJsonObject&) { return false; };
    std::function<void()> arrivedLate = {}; // it was told as failed, because nobody could know better then
};

// The server's answer, or the full order when that alone tells that the write has arrived. What the order owes an
// earlier answer is looked for first, whatever that was: else a copy would be made twice, and one's own late write
// would pass for a colleague's. `shown`: the revision of what the member sees; nothing: the highest one that is known.
// Ends with `owner`.
Task<QJsonObject> writeOnce(
    QObject& owner, ApiClient& api, QString orderId, std::optional<int> shown, OrderWrite write);

enum class LostWrite {
    arrived, // counts as answered: the order's next write names the revision that it made
    notArrived,
    unknown // the server does not answer now either
};

// The look alone, for whoever sends by himself. `sentUnder`: the revision that the write named.
//
//     if (mayHaveArrived(failure))
//         fate = co_await lookForLostWrite(api, orderId, revision, [=](const QJsonObject& order) {
//             return storedItemQuantity(order, itemId) == quantity;
//         });
Task<LostWrite> lookForLostWrite(ApiClient& api, QString orderId, std::optional<int> sentUnder,
    std::function<bool(const QJsonObject& order)> isThere);
