#pragma once

#include "api/api_client.h"

#include <functional>

enum class LostWrite {
    arrived, // counts as answered: the order's next write names the revision that it made
    notArrived,
    unknown // the server does not answer now either
};

// `sentUnder`: the revision that the write named. `isThere`: whether the full order holds what was written.
//
//     if (mayHaveArrived(failure))
//         fate = co_await lookForLostWrite(api, orderId, revision, [=](const QJsonObject& order) {
//             return storedItemQuantity(order, itemId) == quantity;
//         });
Task<LostWrite> lookForLostWrite(ApiClient& api, QString orderId, std::optional<int> sentUnder,
    std::function<bool(const QJsonObject& order)> isThere);
