#include "positions/position_writes.h"

#include "order_data/order_item_requests.h"
#include "order_data/order_requests.h"

using namespace Qt::StringLiterals;

Task<QJsonObject> writePosition(ApiClient& api, PositionWrite write)
{
    if (write.itemId.isEmpty())
        co_return co_await api.write(
            "POST", orderPath(write.orderId, u"/items/"_s), {write.orderId, write.revision}, write.body);
    co_return co_await updateOrderItem(api, write.orderId, write.itemId, write.body, write.revision);
}
