#pragma once

#include "orders/open_order/order_page_state.h"

// "Ценообразование": the terms of the order in their dialog, and the order with its new prices after a save.
Task<> changeOrderPricing(OrderPageState& state, QWidget& page);
