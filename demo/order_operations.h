#pragma once

#include "demo/orders.h"

// The pieces that the orders of the demo service are put together from.

DemoOrder* orderFor(DemoService& service, const DemoRequest& request); // that the member may see, or nothing

void prepareStatuses(DemoOrders& orders);

void addOrderReading(DemoService& service);
void addProductionOperations(DemoService& service);
void addOrderStatusesOperations(DemoService& service);
