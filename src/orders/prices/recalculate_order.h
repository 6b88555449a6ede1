#pragma once

#include "order_data/order_recalculation.h"
#include "orders/open_order/order_page_state.h"

// Asks the server to price the whole order again and shows the answer. Where an offer has been issued it is a preview
// only. Answers the results by position; those of the last time when something else holds the order.
Task<PricingResults> recalculateOrder(OrderPageState& state, bool showMessages = true);
