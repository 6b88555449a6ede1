#pragma once

#include "order_data/order_recalculation.h"
#include "orders/open_order/order_page_state.h"

// Asks the server to price the whole order again and shows the answer. Where an offer has been issued it is a preview
// only. While something else holds the order nothing happens.
Task<> recalculateOrder(OrderPageState& state, bool showMessages = true);
