#pragma once

#include "orders/open_order/order_page_state.h"

// Asks the questions over the page and issues an offer for the whole order.
Task<> issueCommercialOffer(OrderPageState& state, QWidget& page);
