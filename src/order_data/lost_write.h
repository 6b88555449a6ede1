#pragma once

#include "api/api_client.h"

#include <functional>

// Whether the server may have done a write that failed like this: no answer came, or only that of a gateway which gave
// up on it. Whoever looks before he repeats makes one position with one click.
//
//     if (mayHaveArrived(failure))
//         fate = co_await lookForLostWrite(api, orderId, revision, [=](const QJsonObject& order) {
//             return storedItemQuantity(order, itemId) == quantity;
//         });
bool mayHaveArrived(const std::exception& failure);

enum class LostWrite {
    arrived, // counts as answered: the order's next write names the revision that it made
    notArrived,
    unknown // the server does not answer now either
};

// `sentUnder`: the revision that the write named. `isThere`: whether the full order holds what was written.
Task<LostWrite> lookForLostWrite(ApiClient& api, QString orderId, std::optional<int> sentUnder,
    std::function<bool(const QJsonObject& order)> isThere);
