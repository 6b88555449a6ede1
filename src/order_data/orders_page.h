#pragma once

#include "api/api_client.h"

#include <QHash>

constexpr int ordersPageSize = 50;

// One page of the orders list or of the archive, in the server's order.
struct OrdersPage {
    QList<QJsonObject> items; // order summaries
    int total = 0; // over all pages
    int skip = 0; // orders before this page
    QHash<QString, int> statusCounts; // by stage code; only shown
};

OrdersPage parseOrdersPage(const QJsonObject& answer); // throws FormatError when one of the orders is no object

struct OrdersQuery {
    QString search = {};
    int skip = 0;
    QString status = {}; // a stage code; empty: all
    bool isArchived = false;
    bool isMineOnly = false;

    bool operator==(const OrdersQuery&) const = default;
};

// Remembers the revision of every order on the page.
Task<OrdersPage> fetchOrdersPage(ApiClient& api, OrdersQuery query);

// Where the last page begins, for a page that was asked for past the end.
constexpr int lastOrdersPageStart(int total)
{
    return total > 0 ? (total - 1) / ordersPageSize * ordersPageSize : 0;
}
