#pragma once

#include "api/api_client.h"
#include "order_data/order_status.h"

// The company's stages and substatuses.

Task<OrderStatusCatalog> fetchOrderStatusCatalog(ApiClient& api);
Task<> putSystemOrderStatuses(ApiClient& api, QList<OrderSystemStatus> statuses); // in the order to be shown
Task<> createOrderSubstatus(ApiClient& api, OrderSubstatus substatus);
Task<> patchOrderSubstatus(ApiClient& api, OrderSubstatus substatus);
Task<> deleteOrderSubstatus(ApiClient& api, QString id);
