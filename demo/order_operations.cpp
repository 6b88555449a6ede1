#include "demo/order_operations.h"

void addOrderOperations(DemoService& service)
{
    addOrderReading(service);
    addOrderStatusesOperations(service);
    addProductionOperations(service);
}
