#pragma once

#include "api/api_client.h"

// One save of a position, with everything that it needs: it runs to its end although the page has gone.
struct PositionWrite {
    QString orderId;
    QString itemId; // empty: a new position
    QJsonObject body;
    std::optional<int> revision; // of the order, as the page loaded it
};

Task<QJsonObject> writePosition(ApiClient& api, PositionWrite write);
